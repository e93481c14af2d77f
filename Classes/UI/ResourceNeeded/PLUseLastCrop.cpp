/*
 * Asks the player to confirm something and passes the outcome to the delegate. delegate_ also
 * marks that an answer is still due: whoever answers takes it out first, so that a removal
 * afterwards finds null and stays silent. Cancelling merely closes the popup, and removePopUp()
 * makes a no of it. getQuestion() builds on getInstance(), but gives no requirements, so that
 * agreeing is enough, and moves the panel away from the place that was tapped.
 */
#include "PLUseLastCrop.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLLayer.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLResourceNeededInfo.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTLocaleManager.h"
#include "WTMap.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <utility>

LAYOUT_CLASS(PLUseLastCrop);

static constexpr float HALF_A_CROP = 92;

PLUseLastCrop::PLUseLastCrop() = default;
PLUseLastCrop::~PLUseLastCrop() = default;
PLUseLastCrop* PLUseLastCrop::create() { return createObject<PLUseLastCrop>(); }

PLUseLastCrop* PLUseLastCrop::getInstance(const WTArray* crops, PLLayer* delegate, const WTMap* requirements, const std::string& message) {
    auto* popUp = LayoutReader().read<PLUseLastCrop>("PLUseLastCrop.ccbi");
    if (!popUp) return nullptr;
    popUp->delegate_ = delegate;
    popUp->requirements_ = requirements;
    popUp->setUp(popUp->backgroundSprite_, {popUp->buttonsMenu_});
    popUp->renderImages(crops);
    popUp->setTexts(message);
    return popUp;
}

PLUseLastCrop* PLUseLastCrop::getQuestion(
    const std::string& thing, PLLayer* delegate, const std::string& question, const Node* askedAt) {
    // Wrapped as a list of one, the thing goes through the same drawing as crops do and lands in
    // the middle place.
    const auto shown = makeRef<PLResourceNeededInfo>();
    shown->setRequireItemKey(thing);
    const auto pictures = makeRef<WTArray>();
    pictures->addValue(shown);
    PLUseLastCrop* popUp = getInstance(pictures, delegate, nullptr, question);
    // The size of the node is turned into a rectangle in world coordinates. askedAt is not
    // checked, so it must not be null.
    if (popUp) popUp->keepTickFrom(askedAt->nodeToWorld().apply(Rect({}, askedAt->getContentSize())));
    return popUp;
}

// The question opens lower than other popups, or higher where the place itself lies low.
void PLUseLastCrop::keepTickFrom(const Rect& place) {
    constexpr float ASIDE = 100, NEAR = 20;           // no two taps hit the same point
    const float scale = PLUtil::getScaleFactor();     // the panel still grows in
    const Size panel = backgroundSprite_->getContentSize(), tick = confirmButton_->getContentSize();
    const Point home = backgroundSprite_->getPosition(), margin{NEAR, NEAR};
    // The lower left corner of the tick with its margin, measured from the middle of the panel and
    // not yet scaled. On a panel 600 wide, a tick 100 wide at x = 500 gives 500 - 350 - 20 = 130.
    const Point corner = confirmButton_->getPosition() - Point{panel.width + tick.width, panel.height + tick.height} * 0.5f - margin;
    // Each try starts from home, so the second does not add to the first. When the tick would meet
    // the place both times, the panel stays at the higher position.
    for (const float way : {-ASIDE, ASIDE}) {
        const Point moved = home + Point{0, way} * scale;
        backgroundSprite_->setPosition(moved);
        if (!Rect{moved + corner * scale, {(tick.width + 2 * NEAR) * scale, (tick.height + 2 * NEAR) * scale}}.intersects(place)) return;
    }
}

void PLUseLastCrop::setTexts(const std::string& message) {
    const WTLocaleManager* texts = WTLocaleManager::sharedInstance();
    // The default message only stands for a text that is looked up in the player's language; any
    // other is shown as it was given.
    descLabel_->setString(message == PLResourceChecker::DEFAULT_MESSAGE ? texts->getValueForKey("MESSAGE_USE_LAST_CROP") : message);
    titleLabel_->setString(texts->getValueForKey("WARNING_LABEL"));
}

// One in the middle; a second goes to its left, a third to its right. Two stand half a place further right.
void PLUseLastCrop::renderImages(const WTArray* crops) {
    // Lists of one, two or three are shown whole, and min() keeps an empty or null one at zero.
    // The number exceeds neither the list nor the three pictures, so both can be indexed without a
    // further check.
    const std::size_t count = crops ? crops->count() : 0, shown = count % 3 == 0 ? std::min<std::size_t>(count, 3) : count % 3;
    for (std::size_t i = 0; i < shown; ++i) {
        if (const auto* crop = crops->getValueAtIndex<PLResourceNeededInfo>(i))
            pictures_[i]->setPicture(PLUtil::getThumnailImagePath(crop->getRequireItemKey()));
        pictures_[i]->setVisible(true);
        if (shown == 2) pictures_[i]->setPositionX(pictures_[i]->getPositionX() + HALF_A_CROP);
    }
}

// Answers

void PLUseLastCrop::answer(bool done) {
    // The member is emptied before the call, so that a callback which closes this popup finds
    // nobody left to answer and cannot cause a second one.
    if (const Ref<PLLayer> delegate = std::exchange(delegate_, nullptr)) delegate->resourceNeededCallback(done, 0);
}

void PLUseLastCrop::cancelButtonPressed() { game()->getPopUpManager()->closePopUp(this); }

// By its button, by the back key, or with all others.
void PLUseLastCrop::removePopUp() {
    // answer() uses a member after the removal, which can drop the last other reference.
    const Ref<PLUseLastCrop> alive(this);
    removeFromParent();
    answer(false);
}

void PLUseLastCrop::confirmButtonPressed() {
    // requirements_ is still read after the popup has closed.
    const Ref<PLUseLastCrop> alive(this);
    const Ref<PLLayer> delegate = std::exchange(delegate_, nullptr);  // closing is no answer here
    game()->getPopUpManager()->closePopUp(this);
    // Without a delegate there is nobody to go on for, and nothing is checked.
    if (!delegate) return;
    farm()->setWindowShown(true);                     // what else is missing is offered
    // Null and empty requirements alike are answered with yes at once. Otherwise the stock is
    // checked again, as it may have changed while the question was open, and yes follows only if
    // that check passes.
    const bool nothingToCheck = !requirements_ || requirements_->count() == 0;
    if (nothingToCheck || PLResourceChecker(delegate).checkResourcesAvailablity(requirements_, PLResourceChecker::DEFAULT_MESSAGE, true))
        delegate->resourceNeededCallback(true, 0);
}

// Layout

bool PLUseLastCrop::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"descLabel", descLabel_}, {"titleLabel", titleLabel_}, {"useItemImg1", pictures_[0]}, {"useItemImg2", pictures_[1]},
            {"useItemImg3", pictures_[2]}, {"buttonsMenu_", buttonsMenu_}, {"backgroundSprite_", backgroundSprite_},
            {"confirmButton", confirmButton_}});
}

MenuHandler PLUseLastCrop::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"confirmButtonPressed:", deliberate(BIND(this, confirmButtonPressed))},
            {"cancelButtonPressed:", BIND(this, cancelButtonPressed)}});
}
