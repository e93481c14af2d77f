/*
 * Lets the player choose how much dynamite goes into the mine and starts the digging. getInstance
 * reads the layout, which hands its nodes and buttons over through assignMember and resolveMenu,
 * and then fills in the texts. Plus and minus change count_ and call fillValues, which redraws
 * what depends on it. Confirming leads to start, directly or through resourceNeededCallback.
 */
#include "PLMoleMinePopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLMoleMineManager.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLText.h"
#include "PLToolClaim.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLMoleMinePopUp);

namespace {

constexpr Size PICTURE{120, 110};
constexpr Color3 SHORT{255, 0, 0}, ENOUGH{102, 53, 0};

PLMoleMineManager* mine() { return game()->getMoleMineManager(); }
std::string dynamite() { return PLGameConstants::sharedGameConstants(true)->getTGDynamiteKey(); }

}

PLMoleMinePopUp* PLMoleMinePopUp::create() { return createObject<PLMoleMinePopUp>(); }
PLMoleMinePopUp::PLMoleMinePopUp() = default;
PLMoleMinePopUp::~PLMoleMinePopUp() = default;

PLMoleMinePopUp* PLMoleMinePopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLMoleMinePopUp>("PLMoleMinePopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("MINE_POPUP_TITLE"));
    popUp->description_->setString(text("MINE_POPUP_DESC"));
    popUp->confirmText_->setString(text("MINE_POPUP_CONFIRM_LABEL"));
    PLUtil::setPictureWithin(popUp->picture_, PLUtil::getThumnailImagePath(dynamite()), PICTURE);
    popUp->fillValues();
    // Has to follow fillValues, which would switch minus on for a minimum above 1. The window
    // opens at the minimum.
    popUp->minus_->setEnabled(false);
    popUp->setUp(popUp->background_, {popUp->menu_});
    tapSound();
    PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId("MINEUIOPEN");
    return popUp;
}

void PLMoleMinePopUp::fillValues() {
    // A limit of -1, where the catalogue is silent, keeps plus switched off.
    most_ = mine()->getMaxDynamiteUseLimit();
    // A count below 1 means that nothing is chosen yet, as when the window opens.
    if (count_ < 1) count_ = mine()->getMinDynamiteUseLimit();
    time_->setString(PLUtil::getFormattedTime(mine()->getWaitTime(count_)));
    countText_->setString("x" + std::to_string(count_));
    // Compares with the free dynamite, not the stored: with 5 stored and 3 of them claimed, a
    // count of 3 turns red.
    countText_->setColor(PLToolClaim::getFree(dynamite()) < count_ ? SHORT : ENOUGH);
    plus_->setEnabled(count_ < most_);
    minus_->setEnabled(count_ > 1);
}

void PLMoleMinePopUp::plusButtonPressed() {
    tapSound();
    if (count_ >= most_) return;
    ++count_;
    fillValues();
}

void PLMoleMinePopUp::minusButtonPressed() {
    tapSound();
    if (count_ < 1) return;
    --count_;
    fillValues();
}

void PLMoleMinePopUp::confirmButtonPressed() {
    // start closes this window, so the reference keeps it alive until the method is through.
    const Ref<PLMoleMinePopUp> alive(this);
    tapSound();
    // The check looks at the whole storage, so claimed pieces are added to the demand: 3 wanted
    // and 2 claimed ask for 5. If it fails, nothing starts here; resourceNeededCallback may still
    // do it.
    farm()->setWindowShown(true);
    // What a running explosion has claimed is still in the storage, but no longer free.
    if (PLResourceChecker(this).checkResourcesAvailablity(
            dynamite(), count_ + PLToolClaim::getClaimed(dynamite()), text("MESSAGE_NOT_ENOUGH_TOOL_DYNAMITE")))
        start();
}

void PLMoleMinePopUp::resourceNeededCallback(bool done, int) {
    const Ref<PLMoleMinePopUp> alive(this);
    // The window may have left the screen before the answer came; then no dynamite is used.
    if (done && getParent()) start();
    else game()->getPopUpManager()->closePopUp(this);
}

void PLMoleMinePopUp::start() {
    // The event is logged only if the digging began, but the window closes either way.
    if (mine()->startProcessing(dynamite(), count_))
        PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId("MINEGIVEDYNAMITE");
    game()->getPopUpManager()->closePopUp(this);
}

bool PLMoleMinePopUp::assignMember(Object* target, const char* name, Node* node) {
    // The names on the left are those of the layout file, odd spelling included; they must match
    // it letter by letter.
    return bindMembers(this, target, name, node, {
        {"titleLable_", title_}, {"descLabel_", description_}, {"itemIcon_", picture_}, {"itemCount_", countText_}, {"timeLabel_", time_},
        {"plusButton_", plus_}, {"minusButton_", minus_}, {"confirmButtonLabel_", confirmText_}, {"buttonsMenu_", menu_},
        {"backgroundSp_", background_}});
}

MenuHandler PLMoleMinePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"plusButtonPressed:", BIND(this, plusButtonPressed)}, {"minusButtonPressed:", BIND(this, minusButtonPressed)},
            {"confirmButtonPressed:", deliberate(BIND(this, confirmButtonPressed))}, {"closeButtonPressed:", BIND(this, closeByCross)}});
}
