// Creation, members, fitting to the screen and the modes of the HUD.
#include "PLControlLayer.h"

#include "BubbleAnimatedMenu.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLInformationBox.h"
#include "PLJsonManager.h"
#include "PLMainController.h"
#include "PLMarketingAPIManager.h"
#include "PLPopUpManager.h"
#include "PLShopScene.h"
#include "PLSocialScene.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUserMessageMeta.h"
#include "PLUserMessagePopUp.h"
#include "PLUtil.h"
#include "VGGameConfig.h"
#include "WTLocaleManager.h"
#include "WTUserDefaults.h"
#include "marketingSdksX.h"
#include "engine/Application.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Timeline.h"

LAYOUT_CLASS(PLControlLayer);

namespace {

constexpr Size DESIGN{960, 640};
constexpr int MENU_PRIORITY = -130;
constexpr int CONTAINER_Z = 100;
constexpr int UPDATE_ACTION = 10;                     // of a user message: opens the store's page of the game
constexpr float UPDATE_PRIORITY = 4;

// Borrowed: the main scene owns the HUD.
PLControlLayer* theControlLayer = nullptr;

// Keeps its distance to the edge that it is near to, in points of the fitted size.
float along(float place, float design, float window, float scale) {
    if (place < design / 3) return place * scale;
    if (place > design * 2 / 3) return window - (design - place) * scale;
    return window / 2 + (place - design / 2) * scale;
}

// Banners lie over the game's own picture.
void hideBannerAds() {
    PLMarketingAPIManager::hideiAdsBanner();
    if (marketingSdksX::showsAmazonAds()) marketingSdksX::sharedInstance()->removeAmazonAds();
}

void show(std::initializer_list<Node*> nodes, bool visible) { for (Node* node : nodes) node->setVisible(visible); }

}

PLControlLayer* PLControlLayer::create() { return createObject<PLControlLayer>(); }
PLControlLayer::PLControlLayer() = default;
PLControlLayer::~PLControlLayer() { if (theControlLayer == this) theControlLayer = nullptr; }

PLControlLayer* PLControlLayer::sharedControlLayer(bool create) {
    if (!theControlLayer && create) getInstance();
    return theControlLayer;
}

// The new HUD is the shared one before its checks run, for some of them ask for it.
PLControlLayer* PLControlLayer::getInstance() {
    auto* hud = LayoutReader().read<PLControlLayer>("PLControlLayer.ccbi");
    if (!hud) return nullptr;
    theControlLayer = hud;
    hud->setUp();
    return hud;
}

void PLControlLayer::setUp() {
    container_ = Node::create();
    addChild(container_, CONTAINER_Z);
    setAnimationManager(dynamic_cast<TimelinePlayer*>(getUserObject()));
    fitToScreen();
    const float height = getContentSize().height;
    if (VGGameConfig::sharedInstance()->isGooglePlusIntegrated()) {
        settingsButton_->setPositionY(height * 0.83f);
        leaderBoardButton_->setPositionY(height * 0.73f);
    }
    socialButtonPosition_ = socialButton_->getPosition();
    updatePlayerHud(0);
    controlButtonsMenu_->setTouchPriority(MENU_PRIORITY);
    neighborFollowMenu_->setTouchPriority(MENU_PRIORITY);
    if (getAnimationManager()) getAnimationManager()->run("Default");
    checkAndShowTicketsButton();
    checkAndShowLeaderBoardButton();
    checkAndShowUdatePopUp();
    snowNode_->setVisible(getIsSnowEffectOn());
}

// The layout is drawn for 960 x 640. What stands directly on the HUD and each button of its menu is fitted by itself.
void PLControlLayer::fitToScreen() {
    const float scale = PLUtil::getScaleFactor();
    const Size window = getContentSize();
    const auto fit = [&](Node* node) {
        node->setPosition({along(node->getPositionX(), DESIGN.width, window.width, scale), along(node->getPositionY(), DESIGN.height, window.height, scale)});
        PLUtil::exactFitResolution(node);
    };
    for (const Ref<Node>& child : getChildren()) {
        if (child == controlButtonsMenu_) for (const Ref<Node>& item : child->getChildren()) fit(item);
        else if (child == snowNode_) PLUtil::fullScreenResolution(child);
        else if (child != container_) fit(child);
    }
    controlButtonsMenu_->setRestScale(scale);
}

void PLControlLayer::onEnter() {
    Layer::onEnter();
    showNotificationIcons();
    if (!socialOpen_) countMessagesRegularly();
}

// Another farm comes under it. Texts and stars on their way lose their actions: they would hang there for ever, and a text
// that hangs lets no other appear.
void PLControlLayer::cleanup() {
    if (container_) container_->removeAllChildren();
    Layer::cleanup();
}

bool PLControlLayer::isVisiting() const { return PLGameState::sharedGameState(true)->getGameMode() == kModeVisiting; }

// Modes

std::vector<MenuItem*> PLControlLayer::otherButtons() const {
    return {ticketButton_, ticketAddButtonSp_, adGameBtn_, starImage_, homeButton_, socialButton_, gemsAddButton_, coinsAddButton_, newsPanelBtn_,
            settingsButton_, gemsAddBtnSprite_, coinsAddBtnSprite_, neighborFollowButton_};
}

void PLControlLayer::controlMenuSetEnabled(int mode) {
    for (MenuItem* button : otherButtons()) button->setEnabled(mode == kControlMenuAll);
    shopButton_->setEnabled(mode == kControlMenuAll || mode == kControlMenuShopOnly);
    if (mode == kControlMenuAll) {
        showNotificationIcons();
        if (shop_) shop_->tabsMenuSetEnabled(0);
    } else {
        show({newsNotifcationSp_, customOfferNotiSp_}, false);
    }
    checkAndShowLeaderBoardButton();
}

// The buttons on a bar go with it: what is not seen cannot be pressed.
void PLControlLayer::hideTopHud(bool hideBars) {
    hideEventTimer();
    hideLeaderBoardButton();
    show({newsPanelBtn_, settingsButton_, healthBackground_, newsNotifcationSp_, customOfferNotiSp_}, false);
    show({gemStatSprite_, coinStatSprite_, gemsAddButton_, coinsAddButton_, gemsAddBtnSprite_, coinsAddBtnSprite_}, !hideBars);
}

void PLControlLayer::showTopHud() {
    show({gemStatSprite_, coinStatSprite_, gemsAddButton_, coinsAddButton_, gemsAddBtnSprite_, coinsAddBtnSprite_}, true);
    if (isVisiting()) return;
    show({newsPanelBtn_, settingsButton_, healthBackground_}, true);
    checkAndShowLeaderBoardButton();
    showNotificationIcons();
}

void PLControlLayer::checkAndShowTicketsButton() {
    PLTutorialManager* tutorial = PLGameState::sharedGameState(true)->getTutorialManager();
    const bool known = tutorial && tutorial->isDone(kStepTrainIntro);
    show({ticketButton_, ticketsButtonSp_, ticketAddButtonSp_}, known && !isVisiting());
}

void PLControlLayer::checkAndShowAdGameButton() { adGameBtn_->setVisible(false); }

void PLControlLayer::showSnowEffect(bool on) {
    snowNode_->setVisible(on);
    WTUserDefaults::sharedInstance()->setKeyValue("snowEffect", on ? 1 : 0);
    WTUserDefaults::sharedInstance()->persist();
}

bool PLControlLayer::getIsSnowEffectOn() const { return WTUserDefaults::sharedInstance()->getIntForKey("snowEffect", 0) == 1; }

void PLControlLayer::checkAndShowUdatePopUp() {
    const PLGameState* state = PLGameState::sharedGameState(true);
    if (PLJsonManager::sharedPLJsonManager()->getJsonVersion() <= state->getUser()->getJsonVersion()) return;
    const int platform = Application::getTargetPlatform();
    const WTLocaleManager* texts = WTLocaleManager::sharedInstance();
    const std::string store = texts->getValueForKey(platform == 4 || platform == 5 ? "TEXT_APP_STORE" : "TEXT_GOOGLE_PLAY");
    const auto message = makeRef<PLUserMessageMeta>(texts->getValueForKey("NETWORK_ACTION_UPDATE"), texts->getValueForKey("TEXT_NEW_VERSION_AVAILABLE", {store}),
        "default", texts->getValueForKey("UPGRADE_NOW_LABEL"), UPDATE_ACTION, texts->getValueForKey("RATE_LATER"), true);
    state->getPopUpManager()->addStartUpPopUp(PLUserMessagePopUp::getInstance(message, true), UPDATE_PRIORITY);
}

// Leaving the farm

void PLControlLayer::removeAllPopups() {
    closeShopIfOpen(true);
    closeSocialUiIfOpen();
    hideInformationBox(true);
    hideBannerAds();
    if (PLMainController* controller = PLMainController::getMainController()) controller->removeAttributeWindow(true);
    if (PLPopUpManager* popUps = PLGameState::sharedGameState(true)->getPopUpManager()) popUps->abandonPopUps();
    const std::vector<Ref<Node>> children = getChildren();
    for (const Ref<Node>& child : children)
        if (leavesWithTheFarm(child->getTag())) removeChild(child);
    socialButton_->setPosition(socialButtonPosition_);
}

void PLControlLayer::removeChildByTag(int tag, bool cleanup) {
    hideBannerAds();
    Layer::removeChildByTag(tag, cleanup);
}

// Whichever way a popup leaves, the manager hears of it: one that it still took for open would block the game.
void PLControlLayer::removeChild(Node* child, bool cleanup) {
    const Ref<Node> keep(child);
    if (child && child == shop_) shop_ = nullptr;
    const PLGameState* state = PLGameState::sharedGameState(false);
    PLPopUpManager* popUps = state ? state->getPopUpManager() : nullptr;
    if (auto* popup = dynamic_cast<PLBasePopUp*>(child); popup && popUps) popUps->popUpGone(popup);
    Layer::removeChild(child, cleanup);
}

// Binding

bool PLControlLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"coinImage", coinImage_}, {"gemImage", gemImage_}, {"coinStatSprite", coinStatSprite_}, {"gemStatSprite", gemStatSprite_},
        {"coinsCountLabel", coinsCountLabel_}, {"gemsCountLabel", gemsCountLabel_}, {"coinsAddButton", coinsAddButton_}, {"gemsAddButton", gemsAddButton_},
        {"coinsAddBtnSprite", coinsAddBtnSprite_}, {"gemsAddBtnSprite", gemsAddBtnSprite_}, {"starImage_", starImage_}, {"starXtwo", starXtwo_},
        {"levelLabel", levelLabel_}, {"experienceLabel", experienceLabel_}, {"healthBackground", healthBackground_}, {"xpStartFiller_", xpStartFiller_},
        {"xpMiddleFiller_", xpMiddleFiller_}, {"xpEndFiller_", xpEndFiller_}, {"shopButton_", shopButton_}, {"countBubbleIcon", countBubbleIcon_},
        {"countBubbleLabel", countBubbleLabel_}, {"homeButton_", homeButton_}, {"settingsButton", settingsButton_}, {"newsPanelBtn", newsPanelBtn_},
        {"newsNotifcationSp", newsNotifcationSp_}, {"customOfferNotiSp", customOfferNotiSp_}, {"ticketButton_", ticketButton_},
        {"ticketAddButtonSp", ticketAddButtonSp_}, {"ticketsButtonSp", ticketsButtonSp_}, {"siloSprite", siloSprite_}, {"barnSprite", barnSprite_},
        {"trainTrophieSprite_", trainTrophieSprite_}, {"socialButton_", socialButton_}, {"adGameBtn", adGameBtn_}, {"leaderBoardButton_", leaderBoardButton_},
        {"eventTimerBg", eventTimerBg_}, {"eventTimeLbl_", eventTimeLbl_}, {"offerButton", offerButton_}, {"bannerTimeLabel", bannerTimeLabel_},
        {"starterPackMenuItem_", starterPackMenuItem_}, {"starterPackTimeLbl_", starterPackTimeLbl_}, {"offerPackMenuItem_", offerPackMenuItem_},
        {"offerPackTimeLbl_", offerPackTimeLbl_}, {"multiPackMenuItem_", multiPackMenuItem_}, {"multiPackTimeLbl_", multiPackTimeLbl_},
        {"neighborHudBG", neighborHudBG_}, {"neighborDPIcon", neighborDPIcon_}, {"neighborNameLabel", neighborNameLabel_},
        {"neighborLevelLabel_", neighborLevelLabel_}, {"neighborLikeButton_", neighborLikeButton_}, {"neighborFollowButton", neighborFollowButton_},
        {"neighborFollowMenu", neighborFollowMenu_}, {"likeNotificationSp_", likeNotificationSp_}, {"socialCountBubbleIcon", socialCountBubbleIcon_},
        {"unreadMsgCountLabel", unreadMsgCountLabel_}, {"newFollowerNoti", newFollowerNoti_}, {"controlButtonsMenu", controlButtonsMenu_}, {"snowNode", snowNode_}});
}

MenuHandler PLControlLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"shopClicked:", BIND(this, shopClicked)}, {"socialClicked:", BIND(this, socialClicked)}, {"offerPackPressed:", BIND(this, offerPackPressed)},
        {"starButtonPressed:", BIND(this, starButtonPressed)}, {"settingBtnClicked:", BIND(this, settingBtnClicked)},
        {"homeButtonPressed:", BIND(this, homeButtonPressed)}, {"staterPackPressed:", BIND(this, staterPackPressed)},
        {"gemPurchasePressed:", BIND(this, gemPurchasePressed)}, {"likeNeighborPressed:", BIND(this, likeNeighborPressed)},
        {"coinPurchasePressed:", BIND(this, coinPurchasePressed)}, {"newsPanelBtnClicked:", BIND(this, newsPanelBtnClicked)},
        {"muliplierPackPressed:", BIND(this, muliplierPackPressed)}, {"ticketsButtonPressed:", BIND(this, ticketsButtonPressed)},
        {"followNeighborPressed:", BIND(this, followNeighborPressed)}, {"leaderBoardButtonClicked:", BIND(this, leaderBoardButtonClicked)},
        {"specialOfferBannerClicked:", BIND(this, specialOfferBannerClicked)}, {"adGameBtnClick:", BIND(this, adGameBtnClick)}});
}
