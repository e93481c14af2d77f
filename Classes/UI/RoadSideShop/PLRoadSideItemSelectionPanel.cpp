/*
 * Lets the player pick a stored good, set its count and price and put it into one place of the
 * shop. getInstance fills the panel from its layout and opens the barn tab. select sets a first
 * count and price, and each later change passes through checkPriceBounds, which also enables the
 * buttons. A held button goes on stepping until its bound is reached. confirmSalePressed deals
 * with the last crop, and confirmSale checks everything again before it takes the goods and fills
 * the place.
 */
#include "PLRoadSideItemSelectionPanel.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLBarnManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLRoadSideItemSelectionCell.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLSavePause.h"
#include "PLStorageController.h"
#include "PLStorageManager.h"
#include "PLStoragePopUpInfo.h"
#include "PLText.h"
#include "PLToolClaim.h"
#include "PLTutorialManager.h"
#include "PLUIObject.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "PLVGStorageOperationProduct.h"
#include "engine/Clock.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <utility>

LAYOUT_CLASS(PLRoadSideItemSelectionPanel);

namespace {

constexpr int MOST = PLShopSlotModel::MOST, STEP_GROWS_AFTER = 2;
constexpr Size CHOSEN_PICTURE{110, 90};
constexpr float AD_ALONE = 212, AD_ABOVE_TIME = 232;              // height of the advertisement's text in its box

void teach(kTutorialStep step) {
    if (PLTutorialManager* tutorial = game()->getTutorialManager(); !tutorial->isDone(step)) tutorial->playTutorial(step);
}

}

PLRoadSideItemSelectionPanel* PLRoadSideItemSelectionPanel::create() { return createObject<PLRoadSideItemSelectionPanel>(); }
PLRoadSideItemSelectionPanel::PLRoadSideItemSelectionPanel() = default;
PLRoadSideItemSelectionPanel::~PLRoadSideItemSelectionPanel() {
    // The menu has this panel as its touch delegate and would point at a destroyed object if it
    // lived on. It is empty when the layout never bound it.
    if (steppers_) steppers_->setTouchDelegate(nullptr);
}

PLRoadSideItemSelectionPanel* PLRoadSideItemSelectionPanel::getInstance(PLRoadSideShopLayer* board, int slotIndex) {
    auto* panel = LayoutReader().read<PLRoadSideItemSelectionPanel>("PLRoadSideItemSelectionPanel.ccbi");
    if (!panel) return nullptr;
    panel->board_ = board;
    panel->slot_ = slotIndex;
    panel->title_->setString(text("RSSHOP_ITEM_SELECTION_PANEL_TITLE"));
    panel->confirmLabel_->setString(text("RSSHOP_PUT_ON_SALE"));
    panel->nothing_->setString(text("RSSHOP_NO_ITEM_AVAILABLE"));
    // The first call also creates the table, and its closing select with an empty key disables all
    // steppers and the sale button.
    panel->setTabSelected(kStorageBarn);
    panel->setUp(panel->background_, {panel->menu_, panel->crossMenu_, panel->barnMenu_, panel->siloMenu_, panel->steppers_});
    panel->steppers_->setTouchDelegate(panel);
    panel->steppers_->setShouldAnimate(false);
    panel->setupUIControls();
    panel->schedule(BIND(panel, updateAdTimer), 1);
    teach(kStepShopPrice);
    return panel;
}

// What is sold

void PLRoadSideItemSelectionPanel::setTabSelected(kGStorageType tab) {
    const bool barn = tab == kStorageBarn;
    barnTab_->setEnabled(!barn);
    siloTab_->setEnabled(barn);
    // Replaced before the table is reloaded below, because the table asks this panel for its rows,
    // and these are read from items_.
    items_ = Ref<WTArray>::adopt(
        barn ? PLBarnManager::sharedBarnManager(true)->getAllStorageItemsForStorageIdR(PLCentralStorageWrapper::BARN_ID)
             : PLStorageManager::sharedStorageManager(true)->getAllStorageItemsForStorageIdR(PLCentralStorageWrapper::SILO_ID));
    nothing_->setVisible(!items_ || items_->count() == 0);
    showCapacity(tab);
    if (table_) table_->reloadFromStart();
    else table_ = PLCustomTableView::createInPopUp(this, tableNode_);
    // A good from the other tab must not stay chosen, or it could be sold while its list is no
    // longer shown.
    select("");
}

void PLRoadSideItemSelectionPanel::showCapacity(kGStorageType tab) {
    const PLStorageController* storages = PLStorageController::sharedPLStorageController(true);
    const Ref<PLStoragePopUpInfo> info = makeRef<PLStoragePopUpInfo>();
    storages->populateStorageInfo(info, storages->getStorageUIObject(tab));
    barnCapacityIcon_->setVisible(tab == kStorageBarn);
    siloCapacityIcon_->setVisible(tab == kStorageSilo);
    PLUtil::fillBar(capacityBar_, info->getUsedCap(), info->getStorageCap());
    capacity_->setString(std::to_string(info->getUsedCap()) + " / " + std::to_string(info->getStorageCap()));
}

int PLRoadSideItemSelectionPanel::numberOfCellsInTableView(TableView*) { return PLGoodsPairCell::countRows(items_); }

TableViewCell* PLRoadSideItemSelectionPanel::tableCellAtIndex(TableView* table, int row) {
    return PLGoodsPairCell::getRow<PLRoadSideItemSelectionCell>(table, items_, row, this);
}

const PLVGStorageOperationProduct* PLRoadSideItemSelectionPanel::good() const {
    return key_.empty() ? nullptr : VGObject::get<PLVGStorageOperationProduct>(key_);
}

// Zero while nothing is chosen, because select then sets held_ to 0; this keeps the button for
// more pieces disabled.
int PLRoadSideItemSelectionPanel::mostToSell() const { return std::min(held_, MOST); }

// A good that is chosen already keeps the count and price that the player has set, while he has as many of it.
void PLRoadSideItemSelectionPanel::select(const std::string& key) {
    const bool again = !key.empty() && key == key_;
    key_ = key;
    const PLVGStorageOperationProduct* chosen = good();
    // At least 1 for a chosen good, even when the storage reports none, so that a count of 1 stays
    // within mostToSell. confirmSalePressed compares with the real number.
    const int held = chosen ? std::max(1, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key)) : 0;
    if (std::exchange(held_, held) == held && again) return;
    // Half of what is held is offered, within 1 and MOST: 7 held give 3, while a single one gives
    // 0, which is raised to 1.
    count_ = chosen ? std::clamp(held_ / 2, 1, MOST) : 0;
    price_ = chosen ? count_ * chosen->getDefaultSellPrice() : 0;
    picture_->setVisible(chosen);
    confirm_->setEnabled(chosen);
    if (chosen) {
        tapSound();
        PLUtil::setPictureWithin(picture_, PLUtil::getThumnailImagePath(key), CHOSEN_PICTURE);
    }
    checkPriceBounds();
}

void PLRoadSideItemSelectionPanel::changeCount(int by) {
    const int before = count_;
    // The lower end drops to 0 when nothing can be sold, so that it never lies above the upper
    // end, as std::clamp requires.
    count_ = std::clamp(count_ + by, std::min(1, mostToSell()), mostToSell());
    // Only pieces really added or removed move the price, so the player's own surcharge is kept: 3
    // pieces for 40 with a default of 12 become 4 for 52. At a limit the difference is 0.
    if (good()) price_ += (count_ - before) * good()->getDefaultSellPrice();
    checkPriceBounds();
}

void PLRoadSideItemSelectionPanel::changePrice(int by) {
    price_ += by;
    checkPriceBounds();
}

void PLRoadSideItemSelectionPanel::checkPriceBounds() {
    const PLVGStorageOperationProduct* chosen = good();
    const int least = chosen ? chosen->getMinSellPrice() : 0;
    const int most = chosen ? chosen->getMaxSellPriceFor(count_) : 0;
    // The upper bound depends on the count, so fewer pieces can pull the price down: 100 against a
    // bound of 80 becomes 80. The lower bound is applied last and wins if the two cross.
    price_ = std::max(std::min(price_, most), least);
    // A button at its bound is disabled here, and stepHeldButton takes that as the sign to stop
    // repeating.
    more_->setEnabled(count_ < mostToSell());
    fewer_->setEnabled(count_ > 1);
    dearer_->setEnabled(price_ < most);
    cheaper_->setEnabled(price_ > least);
    countLabel_->setString("x " + std::to_string(count_));
    priceLabel_->setString(PLUtil::getAmountText(price_));
}

// A button that is held goes on; a price moves faster the longer it is. The good that is held tells about itself.
void PLRoadSideItemSelectionPanel::menuTouchBegan(Touch*, Event*, MenuItem* item) {
    if (!item || !item->isEnabled()) return;
    if (item == good_) {
        if (!key_.empty()) hud()->showInformationBox(key_, kInformationDescription, 1);
        return;
    }
    pressed_ = item;
    step_ = 1;
    stepSince_ = static_cast<std::int64_t>(Clock::now());
    tapSound();
    // The first step is taken at once, so even a short tap changes the value.
    stepHeldButton();
    BubbleAnimatedMenu::repeatWhileHeld(this, BIND(this, stepHeldButton));
}

void PLRoadSideItemSelectionPanel::menuTouchMoved(Touch* touch, Event* event, MenuItem* item) {
    if (!item) menuTouchEnded(touch, event, item);
}

void PLRoadSideItemSelectionPanel::menuTouchEnded(Touch*, Event*, MenuItem*) {
    pressed_ = nullptr;
    unschedule("stepHeldButton");
    hud()->hideInformationBox(false);
}

void PLRoadSideItemSelectionPanel::stepHeldButton() {
    if (!pressed_ || !pressed_->isEnabled()) return unschedule("stepHeldButton");
    // The count moves by one however long the button is held; only the price uses the growing
    // step.
    if (pressed_ == more_ || pressed_ == fewer_) return changeCount(pressed_ == more_ ? 1 : -1);
    changePrice(pressed_ == dearer_ ? step_ : -step_);
    const auto now = static_cast<std::int64_t>(Clock::now());
    if (now - stepSince_ < STEP_GROWS_AFTER) return;
    // The step runs 1, 2, 5, 12, 30, 75, since integer division drops the fraction, as in 5 * 5 /
    // 2 = 12. An overshoot is cut back by checkPriceBounds.
    step_ = step_ < 2 ? step_ + 1 : step_ * 5 / 2;
    stepSince_ = now;
}

// The advertisement

void PLRoadSideItemSelectionPanel::setupUIControls() {
    const bool free = stall()->getIsFreeAdAvaliable();
    advertised_ = free;
    adLabel_->setString(text(free ? "RSS_SALE_FREE_AD_TIME" : "RSS_SALE_FREE_AD"));
    adLabel_->setPositionY(free ? AD_ALONE : AD_ABOVE_TIME);
    putOnAd_->setVisible(free);
    tick_->setVisible(free);
    adTimer_->setVisible(!free);
    buyAd_->setVisible(!free);
    updateAdTimer();
}

void PLRoadSideItemSelectionPanel::updateAdTimer() {
    // Also ends the mutual call: when the advertisement is free, setupUIControls hides this button
    // and then calls back here, where nothing is left to do.
    if (!buyAd_->isVisible()) return;
    if (stall()->getIsFreeAdAvaliable()) return setupUIControls();
    adTimer_->setString(PLUtil::getFormattedTime(stall()->getFreeAdAvaliableDiff()));
    // The amount shown goes through adCost_, from which adPurchaseButtonPressed takes what it
    // charges.
    adCost_.show(stall()->getAdCostNow(), adPrice_, buyAd_);
}

void PLRoadSideItemSelectionPanel::putOnAdButtonPressed() {
    tapSound();
    advertised_ = !advertised_;
    tick_->setVisible(advertised_);
}

void PLRoadSideItemSelectionPanel::adPurchaseButtonPressed() {
    // The wait may have ended since the last tick of the timer; then the amount is 0.
    const int gems = stall()->getIsFreeAdAvaliable() ? 0 : adCost_.get();
    if (!stall()->buyAdvertisement(gems, "ROADSIDEPURCHASE_AD")) return;
    PLAnalyticsManager::sharedPLAnalyticsManager()->logSaleDeletedOrSpeedUp("ROADSIDEADSPEEDUPUSE1", key_, count_, price_, gems);
    setupUIControls();
}

// Selling

void PLRoadSideItemSelectionPanel::confirmSalePressed() {
    if (!good()) return;
    const Ref<PLRoadSideItemSelectionPanel> alive(this);
    tapSound();
    // What the server has taken back meanwhile, with a purchase that came too late, is not offered for gems.
    if (PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key_) < count_)
        return setTabSelected(siloTab_->isEnabled() ? kStorageBarn : kStorageSilo);
    // Reached only while the storage still holds count_ pieces; otherwise the open tab has been
    // loaded again, which also clears the choice.
    farm()->setWindowShown(true);                     // the last crop asks first
    // True lets the sale go on at once. An answer that comes later arrives through
    // resourceNeededCallback, which calls confirmSale itself.
    if (PLResourceChecker(this).checkResourcesAvailablity(key_, count_, text("MESSAGE_USE_LAST_CROP"))) confirmSale();
}

// The question about the last crop may be answered when the panel is gone.
void PLRoadSideItemSelectionPanel::confirmSale() {
    const Ref<PLRoadSideItemSelectionPanel> alive(this);
    const PLShopSlotModel* place = stall()->getSlotAtIndex(slot_);
    // Time may have passed since the button was pressed, so all conditions are tested anew. done_
    // stops a second sale from the same panel, and the place must still be empty.
    if (done_ || !isRunning() || !good() || !place || place->getStatus() != kShopSlotEmpty || !PLToolClaim::checkFree(key_, count_)) return;
    {
        // Lasts to the end of the block, so that taking the goods, filling the place and noting
        // the change belong to one saved step.
        const PLSavePause pause = PLSavePause::begin("goods are being put up for sale");
        // If the goods cannot be taken, the method ends with the place untouched and done_ still
        // false, so the player can try again.
        if (!PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(key_, count_, {})) return;
        done_ = true;
        const std::int64_t now = ::now();
        // The id counts from 1 and the index from 0: the place with index 0 gets the id 1.
        const Ref<PLShopSlotModel> sale = makeRef<PLShopSlotModel>(std::to_string(slot_ + 1), key_, slot_, count_, price_,
            advertised_ ? kShopSlotAdvertised : kShopSlotOnSale, now, game()->getUser()->getFacebookId());
        stall()->updateSlotAtIndex(slot_, sale);
        PLDeltaManager::sharedDeltaManager(true)->addObject(sale, kObjectShopSlot);
        if (advertised_) {
            game()->getQuestManager()->performQuestAction(kQuestSaleAdvertised, kQuestAnyItem, 1);
            game()->getUserStats()->setLastFreeAdUseTime(now);
        }
    }
    PLAnalyticsManager::sharedPLAnalyticsManager()->logRoadSideAddOrCollect("ROADSIDEADDNEW", key_, count_, price_);
    game()->getPopUpManager()->closePopUp(this);
    board_->reloadTableView();
    teach(kStepShopAd);
}

void PLRoadSideItemSelectionPanel::removePopUp() {
    const Ref<PLRoadSideItemSelectionPanel> alive(this);
    hud()->hideInformationBox(false);
    removeFromParent();
    // Brings back the top display that openPlace of the board hid when it opened this panel.
    hud()->showTopHud();
}

// The strings are the names used in the layout and must match them letter for letter, trailing
// underscores included.
bool PLRoadSideItemSelectionPanel::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"backgroundSprite", background_}, {"titleLabel", title_}, {"tableNode", tableNode_}, {"noItemAvaliableLabel_", nothing_},
        {"barnTabButton", barnTab_}, {"barnTabMenu", barnMenu_}, {"siloTabButton", siloTab_}, {"siloTabMenu", siloMenu_},
        {"itemImageIcon", picture_}, {"itemCountLabel", countLabel_}, {"itemPriceLabel", priceLabel_}, {"adjustCountPriceMenu", steppers_},
        {"increaseCountButton", more_}, {"decreaseCountButton", fewer_}, {"increasePriceButton", dearer_},
        {"decreasePriceButton", cheaper_}, {"putOnAdButton", putOnAd_}, {"tickSp_", tick_}, {"freeAdLabel", adLabel_},
        {"freeAdTimerLabel", adTimer_}, {"freeAdPriceLabel", adPrice_}, {"adPurchaseButton", buyAd_}, {"confirmSaleButton", confirm_},
        {"saleButtonMenu", menu_}, {"saleButtonLabel_", confirmLabel_}, {"itemButton_", good_}, {"middleFiller_", capacityBar_},
        {"capacityStatusLabel_", capacity_}, {"itemSelectionBG", goodsBackground_}, {"barnIcon", barnIcon_}, {"siloIcon", siloIcon_},
        {"barnIconProgressBar_", barnCapacityIcon_}, {"siloIconProgressBar_", siloCapacityIcon_}, {"adPurchaseStripButton", adPriceStrip_},
        {"freeAdGemSp", adGem_}, {"crossMenu", crossMenu_}});
}

// The two handlers that sell goods or pay for the advertisement are wrapped in deliberate; tabs,
// closing and the tick are not.
MenuHandler PLRoadSideItemSelectionPanel::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"barnTabPressed:", BIND(this, barnTabPressed)}, {"siloTabPressed:", BIND(this, siloTabPressed)},
        {"closeButtonPressed:", BIND(this, closeByCross)}, {"confirmSalePressed:", deliberate(BIND(this, confirmSalePressed))},
        {"putOnAdButtonPressed:", BIND(this, putOnAdButtonPressed)},
        {"adPurchaseButtonPressed:", deliberate(BIND(this, adPurchaseButtonPressed))}});
}
