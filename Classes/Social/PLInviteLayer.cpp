/*
 * Shows a page with a main menu and, over it, a panel with the ways an invitation can go: the
 * social network, a text message or a mail. getInstance builds it from its layout with the panel
 * hidden, and inviteNewClicked brings the panel up. Each way closes the panel first and then hands
 * over to the wrapper that does the sending. The layout reader fills the fields through
 * assignMember and finds the button handlers through resolveMenu.
 */
#include "PLInviteLayer.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLLabelStyle.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "VXNSocialWrapper.h"
#include "WTEmailWrapper.h"
#include "WTLog.h"
#include "WTUtil.h"
#include "engine/MenuItem.h"

LAYOUT_CLASS(PLInviteLayer);

namespace {

constexpr const char* SUBJECT = "Invite to SUNDEW";

// Text message and mail carry the same string: for a link L and a player 42 it is "L,42".
std::string linkAndPlayer() { return WTUtil::getAppStoreLink() + "," + game()->getUser()->getUserId(); }

}

PLInviteLayer* PLInviteLayer::create() { return createObject<PLInviteLayer>(); }
PLInviteLayer::PLInviteLayer() = default;
PLInviteLayer::~PLInviteLayer() = default;

PLInviteLayer* PLInviteLayer::getInstance() {
    auto* layer = LayoutReader().read<PLInviteLayer>("PLInviteLayer.ccbi");
    if (!layer) return nullptr;
    layer->title_->setText(text("INVITE_TITLE"));
    layer->showWays(false);
    layer->setUp(layer->background_, {layer->menu_, layer->waysMenu_});
    return layer;
}

bool PLInviteLayer::hiddCreateAccountButton() { return PLUtil::isGuestLogin(); }

// The panel and the main menu take turns: while the panel shows, the menu below it is disabled.
void PLInviteLayer::showWays(bool show) {
    ways_->setVisible(show);
    menu_->setEnabled(!show);
}

void PLInviteLayer::closeControlLayerClicked() {
    SoundManager::sharedSoundManager()->playCancelEffect();
    showWays(false);
}

void PLInviteLayer::inviteViaFb() {
    showWays(false);
    tapSound();
    VXNSocialWrapper::sharedInstance()->inviteViaFBWithDelegate(this);
}

void PLInviteLayer::sendViaSms() {
    showWays(false);
    WTEmailWrapper::openInviteSmsDialog(SUBJECT, "", linkAndPlayer());
    tapSound();
}

void PLInviteLayer::sendViaEmail() {
    showWays(false);
    WTEmailWrapper::openInviteEmailDialog(SUBJECT, "", linkAndPlayer());
    tapSound();
}

// The restart manager has to be told here, at the start, as socialProcessEnded does no more than
// log.
void PLInviteLayer::socialProcessStarted() {
    WTLog::log("\n LOG: PLInviteLayer: the social network's page is open");
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
}

void PLInviteLayer::socialProcessEnded() { WTLog::log("\n LOG: PLInviteLayer: the social network's page is closed"); }

// Left are the layout's names, right the fields. A name that no longer matches leaves its field
// null, and getInstance uses title_, ways_ and menu_ unchecked.
bool PLInviteLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"buttonsMenu", menu_}, {"controlLayer_", ways_}, {"controlMenu_", waysMenu_}, {"backgroundSp_", background_},
        {"acceptButton_", accept_}, {"titleTextLabel", title_}, {"inviteNewButton_", invite_}, {"sendViaMailBtn_", mail_},
        {"sendViaSmsBtn_", sms_}});
}

MenuHandler PLInviteLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"inviteNewClicked:", BIND(this, inviteNewClicked)}, {"closeControlLayerClicked:", BIND(this, closeControlLayerClicked)},
        {"closePopUpClicked:", BIND(this, closeByCross)}, {"inviteViaFb:", BIND(this, inviteViaFb)},
        {"sendViaSms:", BIND(this, sendViaSms)}, {"sendViaEmail:", BIND(this, sendViaEmail)},
        {"acceptClicked:", BIND(this, acceptClicked)}});
}
