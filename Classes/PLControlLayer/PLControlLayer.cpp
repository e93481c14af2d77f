// Creation, members, fitting to the screen and the modes of the HUD.
#include "PLControlLayer.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLHudElements.h"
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
#include "engine/Timeline.h"

LAYOUT_CLASS(PLControlLayer);

namespace {

constexpr Size DESIGN{960, 640};
constexpr int MENU_PRIORITY = -130;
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

}

PLControlLayer* PLControlLayer::create() { return createObject<PLControlLayer>(); }
PLControlLayer::PLControlLayer() : hud_(std::make_unique<PLHudElements>()) {}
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
    takeAnimationManager();
    hud_->arrange();
    fitToScreen();
    const float height = getContentSize().height;
    if (VGGameConfig::sharedInstance()->isGooglePlusIntegrated()) {
        hud_->settingsButton->setPositionY(height * 0.83f);
        hud_->leaderBoardButton->setPositionY(height * 0.73f);
    }
    socialButtonPosition_ = hud_->socialButton->getPosition();
    updatePlayerHud(0);
    hud_->controlButtonsMenu->setTouchPriority(MENU_PRIORITY);
    hud_->neighborFollowMenu->setTouchPriority(MENU_PRIORITY);
    playAnimation("Default");
    checkAndShowTicketsButton();
    checkAndShowLeaderBoardButton();
    checkAndShowUdatePopUp();
    hud_->snowNode.show(getIsSnowEffectOn());
}

// The layout is drawn for 960 x 640. What stands directly on the HUD and each button of its menu is fitted by itself.
void PLControlLayer::fitToScreen() {
    const float scale = PLUtil::getScaleFactor();
    const Size window = getContentSize();
    const auto fit = [&](Node* node) {
        node->setPosition({along(node->getPositionX(), DESIGN.width, window.width, scale),
            along(node->getPositionY(), DESIGN.height, window.height, scale)});
        PLUtil::exactFitResolution(node);
    };
    for (const Ref<Node>& child : getChildren()) {
        if (child == hud_->controlButtonsMenu) for (const Ref<Node>& item : child->getChildren()) fit(item);
        else if (child == hud_->snowNode) PLUtil::fullScreenResolution(child);
        else fit(child);
    }
    hud_->controlButtonsMenu->setRestScale(scale);
}

void PLControlLayer::onEnter() {
    Layer::onEnter();
    showNotificationIcons();
    if (!socialOpen_) countMessagesRegularly();
}

// Another farm comes under it. Texts and stars on their way lose their actions: they would hang there for ever, and a text
// that hangs lets no other appear.
void PLControlLayer::cleanup() {
    // A picture that grows as a reward lands would stay large: each begins anew, at its own size, and goes no further.
    for (Node* target : std::initializer_list<Node*>{
             hud_->coinImage, hud_->gemImage, hud_->starImage, hud_->barnSprite, hud_->siloSprite, hud_->trainTrophieSprite})
        bubble(target, {});
    if (container_) container_->removeAllChildren();
    Layer::cleanup();
}

// Modes

void PLControlLayer::controlMenuSetEnabled(int mode) {
    hud_->enableButtons(mode);
    if (mode == kControlMenuAll) {
        showNotificationIcons();
        if (shop_) shop_->tabsMenuSetEnabled(0);
    }
    checkAndShowLeaderBoardButton();
}

unsigned PLControlLayer::beginRest(int mode) { return hud_->beginRest(mode); }
void PLControlLayer::endRest(unsigned rest) { hud_->endRest(rest); }
bool PLControlLayer::isResting(unsigned rest) const { return hud_->isResting(rest); }

void PLControlLayer::hideTopHud(bool hideBars) { hud_->cover(hideBars ? PLHudTable::PAGE : PLHudTable::SHOP); }

// A page may close over the open shop.
void PLControlLayer::showTopHud() {
    hud_->uncover(shopOpen_ ? PLHudTable::PAGE : PLHudTable::PAGE | PLHudTable::SHOP);
    checkAndShowLeaderBoardButton();
    showNotificationIcons();
}

void PLControlLayer::checkAndShowTicketsButton() {
    const PLTutorialManager* tutorial = game()->getTutorialManager();
    const bool known = tutorial && tutorial->isDone(kStepTrainIntro);
    hud_->ticketButton.show(known);
    hud_->ticketsButtonSp.show(known);
    hud_->ticketAddButtonSp.show(known);
}

void PLControlLayer::checkAndShowAdGameButton() { hud_->adGameBtn.show(false); }

void PLControlLayer::showSnowEffect(bool on) {
    hud_->snowNode.show(on);
    WTUserDefaults::sharedInstance()->setKeyValue("snowEffect", on ? 1 : 0);
    WTUserDefaults::sharedInstance()->persist();
}

bool PLControlLayer::getIsSnowEffectOn() const { return WTUserDefaults::sharedInstance()->getIntForKey("snowEffect", 0) == 1; }

void PLControlLayer::checkAndShowUdatePopUp() {
    if (PLJsonManager::sharedPLJsonManager()->getJsonVersion() <= game()->getUser()->getJsonVersion()) return;
    const int platform = Application::getTargetPlatform();
    const WTLocaleManager* texts = WTLocaleManager::sharedInstance();
    const std::string store = texts->getValueForKey(platform == 4 || platform == 5 ? "TEXT_APP_STORE" : "TEXT_GOOGLE_PLAY");
    const auto message = makeRef<PLUserMessageMeta>(texts->getValueForKey("NETWORK_ACTION_UPDATE"),
        texts->getValueForKey("TEXT_NEW_VERSION_AVAILABLE", {store}), "default", texts->getValueForKey("UPGRADE_NOW_LABEL"), UPDATE_ACTION,
        texts->getValueForKey("RATE_LATER"), true);
    game()->getPopUpManager()->addStartUpPopUp(PLUserMessagePopUp::getInstance(message, true), UPDATE_PRIORITY);
}

// Leaving the farm

void PLControlLayer::removeAllPopups() {
    closeShopIfOpen(true);
    closeSocialUiIfOpen();
    hideInformationBox(true);
    hideBannerAds();
    if (PLMainController* controller = PLMainController::getMainController()) controller->removeAttributeWindow(true);
    if (PLPopUpManager* popUps = game()->getPopUpManager()) popUps->abandonPopUps();
    const std::vector<Ref<Node>> children = getChildren();
    for (const Ref<Node>& child : children)
        if (leavesWithTheFarm(child->getTag())) removeChild(child);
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

bool PLControlLayer::assignMember(Object* target, const char* name, Node* node) { return hud_->bind(this, target, name, node); }
