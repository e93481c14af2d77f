// The HUD on a neighbour's farm, and the social panel.
#include "Game.h"
#include "PLControlLayer.h"

#include "PLFarmStatsPopup.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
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
#include "SoundManager.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"
#include "engine/Timeline.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace {

constexpr int PANEL_TAG = 10022, PANEL_Z = -1, BEHIND_PANEL_Z = -2;
constexpr float MESSAGES_EVERY = 60;
constexpr Size PORTRAIT{64, 64};

void showAll(std::initializer_list<Node*> nodes, bool visible) { for (Node* node : nodes) node->setVisible(visible); }
// A tick on the button: this neighbour is liked, or followed, already.
void showDone(MenuItem* button, bool done) { if (Node* tick = button->getChildByTag(1)) tick->setVisible(done); }

}

// Whose farm it is

void PLControlLayer::switchToNeighborLayout() {
    siloFlights_ = barnFlights_ = 0;
    closeSocialUiIfOpen();
    showAll({starImage_, shopButton_, barnSprite_, siloSprite_, newsPanelBtn_, settingsButton_, customOfferNotiSp_, newsNotifcationSp_, countBubbleIcon_, healthBackground_,
          trainTrophieSprite_, ticketButton_, ticketsButtonSp_, ticketAddButtonSp_}, false);
    hideLeaderBoardButton();
    hideEventTimer();
    showAll({homeButton_, neighborHudBG_}, true);
    const PLUser* neighbour = game()->getNeighborUser();
    if (!neighbour) return;
    neighborNameLabel_->setString(neighbour->getFarmName().empty() ? neighbour->getUserName() : neighbour->getFarmName());
    PLUtil::adjustLabelFontSize(neighborNameLabel_, 15, 28);
    neighborLevelLabel_->setString(std::to_string(neighbour->getLevel()));
}

void PLControlLayer::switchToHomeLayout() {
    closeSocialUiIfOpen();
    showAll({starImage_, shopButton_, newsPanelBtn_, settingsButton_, healthBackground_}, true);
    showAll({homeButton_, neighborHudBG_, barnSprite_, siloSprite_, trainTrophieSprite_}, false);
    checkAndShowLeaderBoardButton();
    checkAndShowTicketsButton();
    countBubbleIcon_->setZOrder(0);
    countBubbleIcon_->setVisible(shopBubble_);
    showNotificationIcons();
    siloFlights_ = barnFlights_ = 0;
}

void PLControlLayer::showShopOrHomeButton() {
    const bool visiting = isVisiting();
    homeButton_->setVisible(visiting);
    shopButton_->setVisible(!visiting);
    if (!visiting) countBubbleIcon_->setVisible(shopBubble_);
    countBubbleIcon_->setZOrder(0);
}

// The neighbour

void PLControlLayer::homeButtonPressed() {
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    game()->getNeighborManager()->loadHome();
}

void PLControlLayer::likeNeighborPressed() { game()->getNeighborManager()->likeNeighborFarm(); }

void PLControlLayer::followNeighborPressed() {
    const PLUser* neighbour = game()->getNeighborUser();
    PLSocialManagerTwo* social = PLSocialManagerTwo::getSharedInstance(true);
    if (!neighbour) return;
    const bool following = game()->getIsFollowing() == 1;
    if (!following && social->getFolloweCount() >= PLGameConstants::sharedGameConstants(true)->getSocialFollowLimit()) {
        const Size window = Director::shared()->getWindowSize();
        if (PLMainController* controller = PLMainController::getMainController())
            controller->addBubbleLabel(text("CANNOT_FOLLOW_MORE"), {window.width / 2, window.height / 2}, 0, 150, true, {255, 255, 255}, false);
        return;
    }
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    if (following) social->unFollowUser();
    else social->followUser();
}

void PLControlLayer::setSelectedFollowButton(bool following, bool visible) {
    if (following) neighborFollowButton_->selected();
    else neighborFollowButton_->unselected();
    showDone(neighborFollowButton_, following);
    neighborFollowButton_->setVisible(visible);
    const PLUser* neighbour = game()->getNeighborUser();
    if (!neighbour) return;
    if (PLUtil::isBotUser(neighbour->getUserId())) PLUtil::setPictureWithin(neighborDPIcon_, "bot" + neighbour->getUserId() + ".png", PORTRAIT);
    else if (!neighbour->getFacebookId().empty()) setFacebookIcon(neighbour->getFacebookId());
    else updateImageTextureForId("", "", nullptr);
}

void PLControlLayer::setFacebookIcon(const std::string& socialId) {
    PLProfileImageManager* pictures = PLProfileImageManager::getSharedInstance(true);
    const int tag = pictures->setDelegateAndGetTag(this, socialId);
    updateImageTextureForId(socialId, "", pictures->getTextureForId(socialId, tag));
}

void PLControlLayer::updateImageTextureForId(const std::string&, const std::string&, Texture* texture) {
    if (texture) PLUtil::setPictureWithin(neighborDPIcon_, texture, PORTRAIT);
    else PLUtil::setPictureWithin(neighborDPIcon_, "userDefaultDP.png", PORTRAIT);
}

void PLControlLayer::setNeighborLiked(bool liked) {
    neighborLikeButton_->setEnabled(!liked);
    showDone(neighborLikeButton_, liked);
}
void PLControlLayer::hideFollowButton() { neighborFollowButton_->setVisible(false); }
void PLControlLayer::showLikeNotificationSprite(float) { likeNotificationSp_->setVisible(true); }

void PLControlLayer::starButtonPressed() {
    if (!game()->getPopUpManager()->canAdd()) return;
    const bool newHearts = !isVisiting() && likeNotificationSp_->isVisible();
    if (newHearts) likeNotificationSp_->setVisible(false);
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    game()->getPopUpManager()->open(PLFarmStatsPopup::getInstance(newHearts), kPopUpNoTag);
}

// The social panel

void PLControlLayer::socialClicked() {
    game()->getNeighborActionManager()->applyHelpActions();
    if (PLMainController* controller = PLMainController::getMainController()) controller->putDownMovingObject();
    if (const auto* panel = getChildByTag<PLSocialScene>(PANEL_TAG); panel && !panel->getIsClickable()) return;      // it may still slide out
    closeShopIfOpen(false);
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    socialCountBubbleIcon_->setVisible(false);
    unschedule("showSocialUnreadMessageCount");
    if (socialOpen_) return closeSocialUiIfOpen();
    socialPanel_ = PLSocialScene::getInstance();
    if (!socialPanel_) return;
    socialOpen_ = true;
    showAll({shopButton_, homeButton_, newFollowerNoti_, countBubbleIcon_}, false);
    addChild(socialPanel_, PANEL_Z, PANEL_TAG);
    countBubbleIcon_->setZOrder(BEHIND_PANEL_Z);
    if (PLMainController* controller = PLMainController::getMainController()) controller->removeAttributeWindow(true);
    if (getAnimationManager()) getAnimationManager()->run("socialButtonOpenAnimat");
}

void PLControlLayer::closeSocialUiIfOpen() {
    if (!std::exchange(socialOpen_, false)) return;
    if (const Ref<PLSocialScene> panel = std::exchange(socialPanel_, nullptr)) panel->removeSocialPanel();
    if (getAnimationManager()) getAnimationManager()->run("socialButtonCloseAnimat");
    countMessagesRegularly();
}

void PLControlLayer::countMessagesRegularly() { schedule(BIND(this, showSocialUnreadMessageCount), MESSAGES_EVERY); }

void PLControlLayer::showSocialUnreadMessageCount() {
    const int unread = PLSocialMessageManager::getSharedInstance(true)->getUnreadMessageCount();
    socialCountBubbleIcon_->setVisible(unread > 0);
    if (unread > 0) {
        unreadMsgCountLabel_->setString(std::to_string(unread));
        if (unread > 99) unreadMsgCountLabel_->setFontSize(17);
    }
    if (PLSocialManagerTwo::getSharedInstance(true)->getNewFollowerCount() != 0) newFollowerNoti_->setVisible(true);
}

// Tablets show the panel lower: the button makes room, as far as it stays on the screen.
void PLControlLayer::completedAnimationSequenceNamed(const char* name) {
    if (std::string_view(name) != "socialButtonOpenAnimat") return;
    const float width = Director::shared()->getFrameSize().width;
    const float down = width == 1024 ? 30 : width == 2048 ? 60 : 0;
    const float room = socialButtonPosition_.y - socialButton_->getContentSize().height / 2;
    if (down > 0) socialButton_->setPosition(socialButtonPosition_ - Point{0, std::clamp(room, 0.0f, down)});
}
