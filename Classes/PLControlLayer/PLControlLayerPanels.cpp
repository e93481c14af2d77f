// What the HUD's buttons open: the build shop, pages and popups, and the information box.
#include "Game.h"
#include "PLControlLayer.h"

#include "PLAdGamePopUp.h"
#include "PLAnalyticsManager.h"
#include "PLCustomOfferLayer.h"
#include "PLCustomOfferManager.h"
#include "PLGameState.h"
#include "PLHudElements.h"
#include "PLInAppPopUp.h"
#include "PLInformationBox.h"
#include "PLJsonManager.h"
#include "PLMainController.h"
#include "PLNeighborVisitManager.h"
#include "PLNewsPanelManager.h"
#include "PLPopUpManager.h"
#include "PLSettingLayer.h"
#include "PLShopScene.h"
#include "PLStorageFullPopUpLayer.h"
#include "PLStoragePopUp.h"
#include "PLTicketsPopUp.h"
#include "PLTutorialManager.h"
#include "PLUIObject.h"
#include "SoundManager.h"
#include "WTLocaleManager.h"
#include "WTUserDefaults.h"
#include "engine/Action.h"
#include "engine/Director.h"

#include <algorithm>
#include <charconv>
#include <functional>

namespace {

// Opens what the HUD's buttons lead to. resolveMenu ties the handler names to methods or short
// lambdas. Popups go through the popup manager, whereas the build shop and the information box are
// children of this layer, held in shop_ and informationBox_ and used again until they are
// destroyed. shopOpen_ is kept apart from shop_, because a closed shop may stay hidden in memory
// for its next opening. Opening the shop hides the top of the HUD and closing it brings that back,
// so both should go through showShop and closeShopIfOpen.
constexpr int SHOP_Z = -1, INFORMATION_Z = 9;
constexpr float SLIDE = 0.06f;
constexpr int FIRST_TAB = kShopContainers;
constexpr int BARN = 1;

void closeActionWindow() {
    if (PLMainController* controller = PLMainController::getMainController()) controller->removeAttributeWindow(true);
}

bool open(PLBasePopUp* popup, PLPopUpTag tag) { return game()->getPopUpManager()->open(popup, tag); }

void loadNews() {
    PLJsonManager* news = PLJsonManager::sharedPLJsonManager();
    if (!news->isDataPopulated()) news->loadDataFromJson();
}

void openSettings() {
    hud()->closeSocialUiIfOpen();
    loadNews();
    if (popUps()->canAdd()) open(PLSettingLayer::getInstance(), kPopUpSettings);
    tapSound();
    closeActionWindow();
}

// An object still in the hand gets its place before a panel covers the farm.
void settleMovedObject() {
    PLMainController* controller = PLMainController::getMainController();
    // No controller gives no moved object, so the one test below covers both.
    PLUIObject* moved = controller ? controller->getMovingObject() : nullptr;
    if (!moved) return;
    // An animal is confirmed through the call for additions, at the place where it is now;
    // everything else ends as an ordinary move.
    if (moved->getObjectType() == kObjectAnimal) controller->confirmAnimalAddition(moved->getObjectLocation());
    else controller->confirmMove();
}

}

// The build shop

void PLControlLayer::showShop(int tab, bool refresh) {
    // Set before the panel is shown, and taken back below if no shop could be made. In that case
    // the top of the HUD stays as it is.
    shopOpen_ = true;
    // A shop that was kept either refreshes the tab it has or, without refresh, changes to the tab
    // asked for. With refresh the parameter tab therefore matters only when a new shop is built.
    if (shop_) {
        if (refresh) shop_->refreshTab();
        shop_->showShopPanel(true, true, refresh);
        if (!refresh) shop_->setTabSelected(tab, false);
    } else if ((shop_ = PLShopScene::getInstance(tab))) {
        addChild(shop_, SHOP_Z, kPopUpBuildShop);
    } else {
        shopOpen_ = false;
        if (PLMainController* controller = PLMainController::getMainController()) controller->addComingSoonLabel();
        return;
    }
    hideTopHud(false);
}

void PLControlLayer::shopClicked() {
    closeSocialUiIfOpen();
    if (shopOpen_) {
        PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
        tapSound();
        // The button destroys the shop, so the next click builds it anew on FIRST_TAB.
        return closeShopIfOpen(true);
    }
    // If the shop was merely hidden, for instance to place an object, it comes back on the tab it
    // had, and FIRST_TAB is not used.
    showShop(FIRST_TAB, true);
    settleMovedObject();
    closeActionWindow();
}

void PLControlLayer::openShop(int tab, const std::string& itemKey) {
    closeSocialUiIfOpen();
    // kShopCurrent stands for the tab selected last. Only an existing shop can tell it, so without
    // one nothing is opened.
    if (tab == kShopCurrent) {
        if (!shop_) return;
        tab = shop_->getSelectedTab();
    }
    if (shopOpen_ && shop_) shop_->setTabSelected(tab, true);
    else showShop(tab, false);
    // Tested again, because showShop may have failed to make a shop.
    if (shop_ && !itemKey.empty()) shop_->scrollToSpecificItem(itemKey);
}

void PLControlLayer::closeShopIfOpen(bool destroy) {
    // Callers need not ask first whether the shop is open. It also means that a shop already
    // hidden with destroy false is not destroyed by a later call with true.
    if (!shopOpen_) return;
    shopOpen_ = false;
    if (shop_) {
        shop_->hideAllShopTabCountForTab();
        shop_->showShopPanel(false, destroy, true);
        // Forgotten here, so that showShop builds a new one instead of reaching for the destroyed
        // panel.
        if (destroy) shop_ = nullptr;
    }
    showTopHud();
    hud_->countBubbleIcon.show(false);
}

bool PLControlLayer::isShopAt(Point finger) const {
    return (shop_ && shop_->isDrawnAt(finger)) || (hud_->shopButton->isShown() && hud_->shopButton->isDrawnAt(finger));
}

void PLControlLayer::createGridObjectWithItemType(VGObject* item, pl_kObjectType type, Touch* touch) {
    // The shop is hidden but kept, so it can come back as it was once the object has been dealt
    // with.
    closeShopIfOpen(false);
    if (PLMainController* controller = PLMainController::getMainController()) controller->createAndProposeUIObject(item, type, touch);
}

void PLControlLayer::showCountBubbleOnShop(int count, bool isNew) {
    // A count goes before isNew. With neither, the bubble is hidden and the label keeps its old
    // text.
    if (count >= 1) hud_->countBubbleLabel->setString(std::to_string(count));
    else if (isNew) hud_->countBubbleLabel->setString("New");
    hud_->countBubbleIcon.show(count >= 1 || isNew);
}

void PLControlLayer::reduceCountBubbleOnShopBy(int count) {
    // The label's text is the only place here that holds the count, so it is read back from there.
    // If it shows 5 and 2 are taken, 3 is written; if it shows 2 and 5 are taken, min holds the
    // rest at 0 and the bubble goes.
    const std::string& shown = hud_->countBubbleLabel->getString();
    int left = 0;
    if (count <= 0 || std::from_chars(shown.data(), shown.data() + shown.size(), left).ec != std::errc()) return;    // "New" stays
    left -= std::min(count, left);
    if (left > 0) return hud_->countBubbleLabel->setString(std::to_string(left));
    hud_->countBubbleIcon.show(false);
}

// The next opening builds it in the new language.
void PLControlLayer::performLanguageChangeTasks() {
    // shop_ is emptied before the panel is told to go, and the local Ref holds on to the shop
    // until that call has returned. This reaches a hidden shop too, which closeShopIfOpen would
    // pass over.
    if (const Ref<PLShopScene> shop = std::exchange(shop_, nullptr)) shop->showShopPanel(false, true, true);
    updatePlayerHud(0);                               // numbers are written otherwise
}

// The information box

void PLControlLayer::showInformationBox(const std::string& key, int view, int boost) {
    // This key opens nothing, and a box that is already down stays as it is.
    if (key == "0_0_0") return;
    // The box is made once and then filled anew in place, until hideInformationBox drops it with
    // remove.
    if (informationBox_) {
        informationBox_->refreshView(key, view, boost);
    } else {
        informationBox_ = PLInformationBox::getInstance(key, view, boost);
        if (!informationBox_) return;
        addChild(informationBox_, INFORMATION_Z);
    }
    // Ends a slide under way and also the wait begun by leaveInformationBox, which would otherwise
    // take the box away again while the new text is being read.
    informationBox_->stopAllActions();
    // The origin is the place where the box is put away, and it comes down by its own height: a
    // box 200 high moves to y = -200. The height is asked for after the refresh, as new content
    // may change it.
    informationBox_->runAction(Act::moveTo(SLIDE, {0, -informationBox_->getBoxHeight()}));
    // Not the box's own action: a quick tap counts too, although it ends before the box is down.
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (tutorial && !tutorial->isDone(kStepInformationBox))
        runAction(Act::sequence({Act::delay(SLIDE), Act::call(BIND(tutorial, informationBoxShown))}));
    SoundManager::sharedSoundManager()->playGrabEffect();
}

void PLControlLayer::hideInformationBox(bool remove) {
    if (!informationBox_) return;
    informationBox_->stopAllActions();
    // Without remove the box slides back and stays a child of the layer, ready for the next key.
    // With remove it goes at once, without a slide.
    if (!remove) {
        informationBox_->runAction(Act::moveTo(SLIDE, {}));
        return;
    }
    informationBox_->removeFromParent();
    informationBox_ = nullptr;
}

void PLControlLayer::leaveInformationBox() {
    constexpr float READING = 1.2f;
    // Wait and slide run as an action of the box itself, so that showing or hiding it in the
    // meantime cancels them through stopAllActions.
    if (informationBox_) informationBox_->runAction(Act::sequence({Act::delay(READING), Act::moveTo(SLIDE, {})}));
}

// What the buttons do

// One more button needs an entry here and no method, unless others call it too.
MenuHandler PLControlLayer::resolveMenu(Object* target, const char* name) {
    // Lets a function without parameters serve as a handler: the sender and the number that come
    // with the click are dropped.
    const auto does = [this](std::function<void()> what) {
        return MenuHandler{this, "", [what](Object*, unsigned) { what(); }};
    };
    // The names on the left are looked up as text, so odd spellings such as staterPackPressed:
    // have to match whoever asks for them. Renaming the method alone does no harm, renaming the
    // text does.
    return bindHandlers(this, target, name, {
        {"shopClicked:", single(BIND(this, shopClicked))},
        {"socialClicked:", single(BIND(this, socialClicked))},
        {"settingBtnClicked:", does(openSettings)},
        {"newsPanelBtnClicked:", BIND(this, newsPanelBtnClicked)},
        {"coinPurchasePressed:", does([this] { openStore(kPremiumCoins); })},
        {"gemPurchasePressed:", does([this] { openStore(kPremiumGems); })},
        {"ticketsButtonPressed:", does([] { if (popUps()->canAdd()) open(PLTicketsPopUp::getInstance(), kPopUpNoTag); })},
        {"adGameBtnClick:", BIND(this, adGameBtnClick)},
        {"starButtonPressed:", BIND(this, starButtonPressed)},
        {"leaderBoardButtonClicked:", BIND(this, leaderBoardButtonClicked)},
        {"staterPackPressed:", BIND(this, staterPackPressed)},
        {"offerPackPressed:", BIND(this, offerPackPressed)},
        {"muliplierPackPressed:", BIND(this, muliplierPackPressed)},
        {"specialOfferBannerClicked:", BIND(this, specialOfferBannerClicked)},
        {"homeButtonPressed:", deliberate(does([] { tapSound(); game()->getNeighborManager()->loadHome(); }))},
        {"likeNeighborPressed:", does([] { game()->getNeighborManager()->likeNeighborFarm(); })},
        {"followNeighborPressed:", single(BIND(this, followNeighborPressed))}});
}

// On the button of the news
void PLControlLayer::showNotificationIcons() {
    hud_->newsNotifcationSp.show(game()->getNewsPanelmanager()->shouldShowNewsNotification());
    hud_->customOfferNotiSp.show(game()->getCustomOfferManager()->shouldShowOfferNotification());
}

// Its row says where.
void PLControlLayer::checkAndShowNewsPanelBtn() { hud_->newsPanelBtn.show(true); }

void PLControlLayer::newsPanelBtnClicked() {
    closeShopIfOpen(false);
    loadNews();
    // If no popup can be added now, the tap still sounds and the action window still closes.
    if (game()->getPopUpManager()->canAdd()) open(PLCustomOfferLayer::getInstance(), kPopUpNoTag);
    tapSound();
    closeActionWindow();
}

void PLControlLayer::openStore(kGPremiumItemType currency) {
    // Nothing is bought on a neighbour's farm: a message in the middle of the window takes the
    // place of the store, and the shop is left alone.
    if (isVisiting()) {
        const Size window = Director::shared()->getWindowSize();
        const std::string text = WTLocaleManager::sharedInstance()->getValueForKey("CURRENCY_PURCHASE_MESSAGE");
        if (PLMainController* controller = PLMainController::getMainController())
            controller->addBubbleLabel(text, {window.width / 2, window.height / 2}, 0, 150, true, WHITE, false);
        return;
    }
    closeShopIfOpen(false);
    if (game()->getPopUpManager()->canAdd()) open(PLInAppPopUp::getInstance(currency), kPopUpStore);
    tapSound();
    closeActionWindow();
}

void PLControlLayer::adGameBtnClick() {
    tapSound();
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    // Written on the first click only; later clicks find at least 1 and spare themselves the
    // saving.
    if (settings->getIntForKey("moatBloom", 0) < 1) {
        settings->setKeyValue("moatBloom", 1);
        settings->persist();
    }
    if (popUps()->canAdd()) open(PLAdGamePopUp::getInstance(), kPopUpNoTag);
}

void PLControlLayer::openStoragePanel(int storageType, bool playSound) {
    // canAdd is asked before the popup is made. The log entry and the lesson follow only if it
    // really opened.
    if (!game()->getPopUpManager()->canAdd() || !open(PLStoragePopUp::getInstance(storageType, playSound), kPopUpStorage)) return;
    // Every type other than BARN is logged as the silo.
    PLAnalyticsManager::sharedPLAnalyticsManager()->logUIOpenEventId(storageType == BARN ? "BARNUIOPEN" : "SILOUIOPEN");
    if (PLTutorialManager* tutorial = game()->getTutorialManager(); tutorial && !tutorial->isDone(kStepStorageSale))
        tutorial->playTutorial(kStepStorageSale);
}

// Unlike the other panels this one does not ask canAdd first; whether it opens is left to the
// popup manager.
void PLControlLayer::openStorageFullPanel(int storageType) { open(PLStorageFullPopUpLayer::getInstance(storageType), kPopUpStorageFull); }
