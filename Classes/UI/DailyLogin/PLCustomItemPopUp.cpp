/*
 * Offers either a free item for watching a video or a doubled daily bonus for money, both from one
 * layout. getInstance stores the kind and the item, and setTexts then shows the nodes of one kind,
 * hides those of the other and moves the buttons. The main button hands over to the delegate in
 * both cases, so it is the delegate that decides what follows.
 */
#include "PLCustomItemPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLCustomOfferDelegate.h"
#include "PLDailyLoginManager.h"
#include "PLGameState.h"
#include "PLText.h"
#include "PLUtil.h"
#include "VGObject.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLCustomItemPopUp);

namespace {

// The bounds for fitting the button captions, smallest size first.
constexpr int SMALLEST = 16, CAPTION = 26;
constexpr float FILM_ASIDE = 20;

}

PLCustomItemPopUp* PLCustomItemPopUp::create() { return createObject<PLCustomItemPopUp>(); }
PLCustomItemPopUp::PLCustomItemPopUp() = default;
PLCustomItemPopUp::~PLCustomItemPopUp() = default;

PLCustomItemPopUp* PLCustomItemPopUp::getInstance(kCustomItemPopUpType kind, PLCustomOfferDelegate* delegate, const std::string& itemKey) {
    // An item for a video must exist, as setTexts asks it for its name without a check. For the
    // double offer the key is not looked up.
    const bool gone = kind == kCustomItemForVideo && !VGObject::getObjectForKey(itemKey);         // from the catalogue
    auto* popUp = gone ? nullptr : LayoutReader().read<PLCustomItemPopUp>("PLCustomItemPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->kind_ = kind;
    popUp->delegate_ = delegate;
    popUp->item_ = itemKey;
    popUp->setZOrder(4);
    // Reads kind_ and item_, so both must be set before it.
    popUp->setTexts();
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

// Meant to run once for each popup: the group is moved from where it stands, so a second run for a
// video would shift it by another 20.
void PLCustomItemPopUp::setTexts() {
    const bool film = kind_ == kCustomItemForVideo;
    if (film) {
        // Only the background turns invisible; it stays in place and still goes to setUp.
        background_->setOpacity(0);
        Node* group = free_->getParent();             // its buttons stand around another middle
        group->setPositionX(group->getPositionX() + FILM_ASIDE);
    }
    // The two lists are opposites: what one kind shows, the other hides. The okay button is in
    // neither, as both kinds use it.
    for (Node* node : std::initializer_list<Node*>{title_, cross_, double_}) node->setVisible(!film);
    for (Node* node : std::initializer_list<Node*>{free_, skip_, skipText_}) node->setVisible(film);
    // For a video it stands at x 200 and the skip button at 600, even about 400; for the double
    // offer it stands alone at 420. Each caption is placed with its button and has to move with
    // it.
    okay_->setPosition(film ? Point{200, -60} : Point{420, 20});
    okayText_->setPosition(film ? Point{200, -55} : Point{420, 25});
    skip_->setPosition({600, -60});
    skipText_->setPosition({600, -55});
    title_->setString(text("TEXT_CUSTOM_ITEM_TITLE_DOUBLE_OFFER"));
    okayText_->setString(text(film ? "TEXT_WATCH_VIDEO" : "DAILY_LOGIN_BONUS_BUY"));
    skipText_->setString(text("TEXT_NOT_NOW"));
    // Comes after the captions are set, because the size depends on the text.
    for (Label* label : std::initializer_list<Label*>{okayText_, skipText_}) PLUtil::adjustLabelFontSize(label, SMALLEST, CAPTION);
    // Only the double offer costs money. The price comes last, after the caption has been set and
    // fitted.
    if (!film) showStorePrice(okayText_, game()->getDailyLoginManager()->getDoubleOfferPrice());
    freeTitle_->setString(text("TEXT_CUSTOM_ITEM_TITLE_FREE_ITEM"));
    doubleText_->setString(text("TEXT_CUSTOM_ITEM_DETAIL_DOUBLE_OFFER"));
    // The rest needs the item from the catalogue, which getInstance has made sure of only for a
    // video.
    if (!film) return;
    freeText_->setString(WTLocaleManager::sharedInstance()->getValueForKey(
        "TEXT_CUSTOM_ITEM_DETAIL_FREE_ITEM", {VGObject::getObjectForKey(item_)->getName()}));
    picture_->setPicture(PLUtil::getThumnailImagePath(item_));
}

void PLCustomItemPopUp::closeButtonPressed() {
    // Logged before closing, as the player is back at the game from here on.
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
    closeByCross();
}

// Despite its name it also serves the double offer's button. It does not close the popup, and
// without a delegate it does nothing.
void PLCustomItemPopUp::showRewardedVideo() {
    if (delegate_) delegate_->btnBuyOfferPressed();
}

// setTexts uses nodes of both kinds whichever is shown, so the layout must hold them all.
bool PLCustomItemPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"btnsMenu", menu_}, {"btnCross", cross_}, {"lblTitle", title_}, {"btnOkay", okay_}, {"lblBtnOk", okayText_}, {"btnSkipAd", skip_},
        {"lblSkipAd", skipText_}, {"spItemIcon", picture_}, {"nodeFreeItem", free_}, {"lblTitleFreeItem", freeTitle_},
        {"lblDesFreeItem", freeText_}, {"nodeDoubleBonus", double_}, {"lblDesDailyBonus", doubleText_},
        {"spBackground", background_}});
}

// Only two selectors are known, so each button in the layout has to name one of them.
MenuHandler PLCustomItemPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeButtonPressed)}, {"showRewardedVideo:", deliberate(BIND(this, showRewardedVideo))}});
}
