/*
 * Shows an invitation to another game over a picture. getInstance reads the layout, which binds
 * the members, and only then fills in the texts and sets the popup up. A tap leads through
 * btnInstallPressed to the configured address, while the cross closes the popup and lets the HUD
 * check for its multiplier offer.
 */
#include "PLAdGamePopUp.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameRestartManager.h"
#include "PLText.h"
#include "VGGameConfig.h"
#include "WTUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

LAYOUT_CLASS(PLAdGamePopUp);

PLAdGamePopUp* PLAdGamePopUp::create() { return createObject<PLAdGamePopUp>(); }
PLAdGamePopUp::PLAdGamePopUp() = default;
PLAdGamePopUp::~PLAdGamePopUp() = default;

PLAdGamePopUp* PLAdGamePopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLAdGamePopUp>("PLAdGamePopUp.ccbi");
    // The labels below are used unchecked, so the layout must contain the names listed in
    // assignMember.
    if (!popUp) return nullptr;
    popUp->title_->setString(text("AD_GAME_TITLE"));
    popUp->invitation_->setString(text("AD_GAME_INVITATION"));
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

// A drag does not count, nor does a touch that hasSeen denies for this popup.
void PLAdGamePopUp::ccTouchEnded(Touch* touch, Event*) {
    if (touch->isTap() && touch->hasSeen(this)) btnInstallPressed();
}

void PLAdGamePopUp::btnInstallPressed() {
    // Closes even when no address is configured. Nothing after this line uses a member, as closing
    // may remove the popup from its parent.
    closeByButton();
    const std::string address = VGGameConfig::sharedInstance()->getPromotedGameUrl();
    if (address.empty()) return;
    // Told before the address is opened, since that can send the game to the background.
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
    WTUtil::openURL(address);
}

// Closed first: the offer may open a popup of its own.
void PLAdGamePopUp::closeButtonPressed() {
    closeByCross();
    hud()->checkAndShowMultiplierOffer(false);
}

bool PLAdGamePopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"btnsMenu", menu_}, {"spBackground", background_}, {"crossButton", cross_}, {"titleLabel", title_},
        {"invitationLabel", invitation_}});
}

// Only the cross has a handler here; the install tap arrives through ccTouchEnded.
MenuHandler PLAdGamePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeButtonPressed)}});
}
