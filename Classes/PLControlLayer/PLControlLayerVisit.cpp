// The HUD on a neighbour's farm, and the social panel.
#include "Game.h"
#include "PLControlLayer.h"

#include "PLFarmStatsPopup.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLHudElements.h"
#include "PLMainController.h"
#include "PLNeighborActionManager.h"
#include "PLNeighborVisitManager.h"
#include "PLPopUpManager.h"
#include "PLProfileImageManager.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLSocialScene.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"
#include "engine/Timeline.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace {

// Turns the HUD from the player's farm to a neighbour's and back, and runs the social panel. Both
// switches pass through leaveFarm, after which goTo chooses the rows of the HUD table for that
// farm and the labels are filled in. The panel's state lies in socialOpen_ and socialPanel_:
// socialClicked opens it and covers the FRIENDS rows, closeSocialUiIfOpen sends it away, and
// showShopOrHomeButton uncovers the rows once it has gone. A click on the social button stops the
// regular count of unread messages, and closing the panel starts it again.
constexpr int PANEL_TAG = 10022, PANEL_Z = -1, BEHIND_PANEL_Z = -2;
constexpr float MESSAGES_EVERY = 60;
constexpr Size PORTRAIT{64, 64}, NAME{112, 56};
constexpr float BUTTON = 56;                          // from one to the next

// A tick on the button: this neighbour is liked, or followed, already.
void showDone(MenuItem* button, bool done) { if (Node* tick = button->getChildByTag(1)) tick->setVisible(done); }

}

// Whose farm it is

// What flew to the barn there never lands.
void PLControlLayer::leaveFarm() {
    closeSocialUiIfOpen();
    siloFlights_ = barnFlights_ = 0;
    for (PLHudElements::Place* target : {&hud_->barnSprite, &hud_->siloSprite, &hud_->trainTrophieSprite}) target->show(false);
}

void PLControlLayer::switchToNeighborLayout() {
    leaveFarm();
    hud_->goTo(PLHudTable::VISIT);
    const PLUser* neighbour = game()->getNeighborUser();
    // The layout has changed by now even if no neighbour is there; only the labels then keep their
    // former text.
    if (!neighbour) return;
    hud_->neighborNameLabel->setString(neighbour->getFarmName().empty() ? neighbour->getUserName() : neighbour->getFarmName());
    hud_->neighborLevelLabel->setString(std::to_string(neighbour->getLevel()));
}

void PLControlLayer::switchToHomeLayout() {
    leaveFarm();
    hud_->goTo(PLHudTable::HOME);
    checkAndShowLeaderBoardButton();
    checkAndShowTicketsButton();
    // Back from BEHIND_PANEL_Z, where socialClicked put the bubble.
    hud_->countBubbleIcon->setZOrder(0);
    showNotificationIcons();
}

// The friends' panel, which lay over it, is gone.
void PLControlLayer::showShopOrHomeButton() {
    hud_->uncover(PLHudTable::FRIENDS);
    hud_->countBubbleIcon->setZOrder(0);
}

// The neighbour

void PLControlLayer::followNeighborPressed() {
    const PLUser* neighbour = game()->getNeighborUser();
    PLSocialManagerTwo* social = PLSocialManagerTwo::getSharedInstance(true);
    if (!neighbour) return;
    const bool following = game()->getIsFollowing() == 1;
    // The limit bars only a new follow. With a limit of 50 and 50 already followed the click
    // brings the message, while unfollowing still goes through.
    if (!following && social->getFolloweCount() >= PLGameConstants::sharedGameConstants(true)->getSocialFollowLimit()) {
        const Size window = Director::shared()->getWindowSize();
        if (PLMainController* controller = PLMainController::getMainController())
            controller->addBubbleLabel(
                text("CANNOT_FOLLOW_MORE"), {window.width / 2, window.height / 2}, 0, 150, true, {255, 255, 255}, false);
        return;
    }
    tapSound();
    if (following) social->unFollowUser();
    else social->followUser();
}

// The name has its place while it is away.
void PLControlLayer::showFollowButton(bool show) {
    hud_->neighborFollowButton.show(show);
    // Without the follow button the like button moves onto its place, and the name gains the 56
    // set free: it is 112 wide with the button and 168 without.
    hud_->neighborLikeButton->setPositionX(hud_->neighborFollowButton->getPositionX() - (show ? BUTTON : 0));
    hud_->neighborNameLabel->setDimensions({NAME.width + (show ? 0 : BUTTON), NAME.height});
}

void PLControlLayer::setSelectedFollowButton(bool following, bool visible) {
    if (following) hud_->neighborFollowButton->selected();
    else hud_->neighborFollowButton->unselected();
    showDone(hud_->neighborFollowButton, following);
    // Whether the button is marked and whether it is seen are separate matters, so a hidden button
    // still has the right mark when it comes back.
    showFollowButton(visible);
    const PLUser* neighbour = game()->getNeighborUser();
    if (!neighbour) return;
    // The first match decides: a bot gets the picture named after its id, anyone else with a
    // Facebook id the picture from there, and the rest the default.
    if (PLUtil::isBotUser(neighbour->getUserId()))
        PLUtil::setPictureWithin(hud_->neighborDPIcon, "bot" + neighbour->getUserId() + ".png", PORTRAIT);
    else if (!neighbour->getFacebookId().empty()) setFacebookIcon(neighbour->getFacebookId());
    else updateImageTextureForId("", "", nullptr);
}

void PLControlLayer::setFacebookIcon(const std::string& socialId) {
    PLProfileImageManager* pictures = PLProfileImageManager::getSharedInstance(true);
    // The tag comes from registering this layer as delegate, and the request for the texture needs
    // it, so this goes first. If there is no texture yet, null is passed on and the default
    // picture stands in.
    const int tag = pictures->setDelegateAndGetTag(this, socialId);
    updateImageTextureForId(socialId, "", pictures->getTextureForId(socialId, tag));
}

void PLControlLayer::updateImageTextureForId(const std::string&, const std::string&, Texture* texture) {
    if (texture) PLUtil::setPictureWithin(hud_->neighborDPIcon, texture, PORTRAIT);
    else PLUtil::setPictureWithin(hud_->neighborDPIcon, "userDefaultDP.png", PORTRAIT);
}

void PLControlLayer::setNeighborLiked(bool liked) {
    // Once liked, the button is disabled, and the tick shows why.
    hud_->neighborLikeButton.enable(!liked);
    showDone(hud_->neighborLikeButton, liked);
}
void PLControlLayer::hideFollowButton() { showFollowButton(false); }
void PLControlLayer::showLikeNotificationSprite(float) { hud_->likeNotificationSp.show(true); }

void PLControlLayer::starButtonPressed() {
    if (!game()->getPopUpManager()->canAdd()) return;
    // Noted before the sprite is hidden, because its visibility is the only sign of new hearts
    // here and the popup has to be told. On a neighbour's farm the sign is left for the return
    // home.
    const bool newHearts = !isVisiting() && hud_->likeNotificationSp->isVisible();
    if (newHearts) hud_->likeNotificationSp.show(false);
    tapSound();
    game()->getPopUpManager()->open(PLFarmStatsPopup::getInstance(newHearts), kPopUpNoTag);
}

// The social panel

void PLControlLayer::socialClicked() {
    // Help actions are applied and a held object is put down on every click, even if the click is
    // then ignored because the panel is still moving.
    game()->getNeighborActionManager()->applyHelpActions();
    if (PLMainController* controller = PLMainController::getMainController()) controller->putDownMovingObject();
    // Looked up by its tag and not through socialPanel_, which closeSocialUiIfOpen has already
    // emptied while the panel may still be a child of this layer.
    if (const auto* panel = getChildByTag<PLSocialScene>(PANEL_TAG); panel && !panel->getIsClickable()) return; // it may still slide out
    closeShopIfOpen(false);
    tapSound();
    hud_->socialCountBubbleIcon.show(false);
    unschedule("showSocialUnreadMessageCount");
    if (socialOpen_) return closeSocialUiIfOpen();
    socialPanel_ = PLSocialScene::getInstance();
    if (!socialPanel_) return;
    // Set only when there is a panel. If none could be made, the next click tries again instead of
    // closing.
    socialOpen_ = true;
    hud_->newFollowerNoti.show(false);
    hud_->cover(PLHudTable::FRIENDS);
    addChild(socialPanel_, PANEL_Z, PANEL_TAG);
    // The bubble goes to -2, behind the panel at -1; left at 0 it would be drawn over it.
    hud_->countBubbleIcon->setZOrder(BEHIND_PANEL_Z);
    if (PLMainController* controller = PLMainController::getMainController()) controller->removeAttributeWindow(true);
    playAnimation("socialButtonOpenAnimat");
}

void PLControlLayer::closeSocialUiIfOpen() {
    // The flag is cleared in the same step as it is tested, so a second call, even one made while
    // the panel is being removed, returns at once.
    if (!std::exchange(socialOpen_, false)) return;
    if (const Ref<PLSocialScene> panel = std::exchange(socialPanel_, nullptr)) panel->removeSocialPanel();
    // Takes back the shift that completedAnimationSequenceNamed may have given the button.
    hud_->socialButton->setPosition(socialButtonPosition_);
    playAnimation("socialButtonCloseAnimat");
    countMessagesRegularly();
}

void PLControlLayer::countMessagesRegularly() { schedule(BIND(this, showSocialUnreadMessageCount), MESSAGES_EVERY); }

// The open panel tells it on its cards and tabs.
void PLControlLayer::showSocialUnreadMessageCount() {
    if (socialPanel_) return socialPanel_->showNews();
    const int unread = PLSocialMessageManager::getSharedInstance(true)->getUnreadMessageCount();
    hud_->socialCountBubbleIcon.show(unread > 0);
    if (unread > 0) {
        hud_->unreadMsgCountLabel->setString(std::to_string(unread));
        if (unread > 99) hud_->unreadMsgCountLabel->setFontSize(17);
    }
    hud_->newFollowerNoti.show(PLSocialManagerTwo::getSharedInstance(true)->getNewFollowerCount() != 0);
}

// Tablets show the panel lower: the button makes room, as far as it stays on the screen.
void PLControlLayer::completedAnimationSequenceNamed(const char* name) {
    // The string_view makes this a comparison of the text; two plain char pointers would be
    // compared by address.
    if (std::string_view(name) != "socialButtonOpenAnimat") return;
    const float width = Director::shared()->getFrameSize().width;
    const float down = width == 1024 ? 30 : width == 2048 ? 60 : 0;
    // The room between the button's lower edge and the bottom of the screen, with the position
    // taken as its centre. If 30 are wanted and only 18 are free, the button moves by 18; if the
    // room is negative, it does not move.
    const float room = socialButtonPosition_.y - hud_->socialButton->getContentSize().height * PLUtil::getScaleFactor() / 2;
    if (down > 0) hud_->socialButton->setPosition(socialButtonPosition_ - Point{0, std::clamp(room, 0.0f, down)});
}
