// How PLInAppOverlay gives what was paid and saves it.
#include "Game.h"
#include "PLInAppOverlay.h"

#include "KVDiscountManager.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLCustomOfferManager.h"
#include "PLDailyLoginManager.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLInAppOfferModel.h"
#include "PLInAppOffersManager.h"
#include "PLInAppOverlayDelegate.h"
#include "PLMainController.h"
#include "PLMarketingAPIManager.h"
#include "PLMultiplierPkgManager.h"
#include "PLNotEnoughCurrencyPopUp.h"
#include "PLOfferPackManager.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "PLSavePause.h"
#include "PLStarterPackManager.h"
#include "PLStarterPackModel.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "PLVGInAppItem.h"
#include "VGGameConfig.h"
#include "VXNSocialWrapper.h"
#include "WTConversion.h"
#include "WTInAppCTransaction.h"
#include "WTInAppCWrapper.h"
#include "WTLog.h"
#include "WTUserDefaults.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace {

constexpr float UNTIL_THANKS = 2, UNTIL_NEXT_SAVE = 60;       // seconds

void addCurrency(int amount, kGPremiumItemType type, const char* reason) {
    if (amount > 0) farm()->updateAndLogCurrency(amount, kOperationAdd, type, reason);
}

void addBought(int amount, kGPremiumItemType type, const char* reason) {
    if (amount < 1) return;
    addCurrency(amount, type, reason);
    if (type == kPremiumCoins) game()->getUser()->updatePurchasedCoins(kOperationAdd, amount);
    else game()->getUser()->updatePurchasedBucks(kOperationAdd, amount);
}

void noteLargest(int coins, int gems) {
    game()->getUserStats()->updateMaxPurchasedCoins(coins);
    game()->getUserStats()->updateMaxPurchasedGems(gems);
}

void updateHud() {
    if (PLControlLayer* hud = PLControlLayer::sharedControlLayer(false)) hud->updatePlayerHud(0);
}

}

// The reports that bring something

void PLInAppOverlay::productConsumedSuccessfully(WTInAppCTransaction* transaction) {
    askedForPending_ = false;
    receive({.road = Road::Store, .transaction = transaction});
}

void PLInAppOverlay::awardCurrency(WTInAppCTransaction* transaction) { receive({.road = Road::SecondKit, .transaction = transaction}); }

void PLInAppOverlay::awardFreeCurrency(WTInAppCTransaction* transaction) {
    const bool gems = transaction->getCurrencyType().find("Gems") != std::string::npos;
    if (gems)
        PLAnalyticsManager::sharedPLAnalyticsManager()->logMOfferWallGems("MOFFERWALLGEMS", std::to_string(transaction->getCurrency()));
    receive({.road = Road::Free,
        .coins = gems ? 0 : transaction->getCurrency(),
        .gems = gems ? transaction->getCurrency() : 0,
        .transaction = transaction});
}

void PLInAppOverlay::awardFreeCurrency(int coins, int gems, const std::string&) {
    receive({.road = Road::Free, .coins = coins, .gems = gems});
}
bool PLInAppOverlay::canAwardFreeCurrency() const { return canCredit({.road = Road::Free}); }
void PLInAppOverlay::onAddGems(int count) { if (count > 0) receive({.road = Road::Added, .gems = count}); }
void PLInAppOverlay::onAddCoins(int count) { if (count > 0) receive({.road = Road::Added, .coins = count}); }

// Before a report's call-back returns the award is in the player's record, where there is one that can take it.
void PLInAppOverlay::receive(Award award) {
    if (award.transaction) {
        award.product = award.transaction->getProductIdentifier();
        award.order =
            award.transaction->getOrderId().empty() ? award.transaction->getTransactionIdentifier() : award.transaction->getOrderId();
    }
    const bool bought = award.road == Road::Store || award.road == Road::SecondKit;
    if (bought && delegate_ && award.product == productId_) award.buyer = std::exchange(delegate_, nullptr);
    if (bought && award.product == productId_) purchaseEnded();
    waiting_.push_back(std::move(award));
    creditWaiting();
}

// Crediting

bool PLInAppOverlay::canCredit(const Award& award) const {
    if (!PLMainController::getMainController() || WTInAppCWrapper::sharedInstance()->isHoldingAwards()) return false;
    const bool bought = award.road == Road::Store || award.road == Road::SecondKit;
    const PLVGInAppItem* item = getItemToGive(award.product);
    const bool needsRecord = bought && (isPack(award.product) || (item && item->getPremiumItemType() == kPremiumStarterPack));
    return !needsRecord || isAtHome();
}

void PLInAppOverlay::creditWaiting() {
    Awards later;
    for (Award& award : std::exchange(waiting_, {})) {
        if (!canCredit(award)) {
            later.push_back(std::move(award));
            continue;
        }
        unsaved_.push_back(std::move(award));
        credit(unsaved_.back());
    }
    std::ranges::move(later, std::back_inserter(waiting_));
    if (!waiting_.empty()) timers()->scheduleOnce(BIND(this, creditWaiting), UNTIL_HOME);
    if (!unsaved_.empty()) timers()->scheduleOnce(BIND(this, forcePostGameState), 0);
}

void PLInAppOverlay::credit(Award& award) {
    const PLSavePause pause = PLSavePause::begin("a purchase is being credited");
    PLUserState* stats = game()->getUserStats();
    PLInAppOverlayDelegate* buyer = award.buyer;
    if (stats->isOrderAwarded(award.order)) {             // saved by an earlier run, which the store did not hear of
        WTLog::log("\n LOG: an order of %s is in the saved game already", award.product.c_str());
        award.ended = true;
        award.buyer = nullptr;
        if (buyer) buyer->inAppFailedForIdentifier();     // this was not what he bought
        return;
    }
    const PLUser* player = game()->getUser();
    const int coins = player->getCoins(), gems = player->getBucks();
    switch (award.road) {
    case Road::Store:
    case Road::SecondKit: creditPurchase(award); break;
    case Road::Added:
        noteLargest(award.coins, award.gems);
        addBought(award.coins, kPremiumCoins, "INAPPCOINS");
        addBought(award.gems, kPremiumGems, "INAPPGEMS");
        award.coins = award.gems = 0;                     // nobody is thanked for it
        break;
    case Road::Free:                                      // one currency only: the gems, if there are any
        if (award.gems > 0) award.coins = 0;
        addCurrency(award.gems, kPremiumGems, "INAPPGEMS");
        addCurrency(award.coins, kPremiumCoins, "INAPPCOINS");
        break;
    }
    if (award.road == Road::Free) award.order.clear();    // a gift is known by its note: any number of them may come at once
    stats->noteOrderAwarded(award.order);
    updateHud();
    if (buyer) buyer->inAppSuccessForIdentifierBeforeForcePost();
    WTLog::log("\n LOG: credited %s, order %s: %d coins and %d gems, now %d coins and %d gems",
        award.product.empty() ? "what no product names" : award.product.c_str(), award.order.empty() ? "none" : award.order.c_str(),
        player->getCoins() - coins, player->getBucks() - gems, player->getCoins(), player->getBucks());
    // With the order in the saved game nothing is given any more: that an offer is over has to be on the disk before it.
    if (award.road == Road::Store || award.road == Road::SecondKit) WTUserDefaults::sharedInstance()->flush();
}

// Who has just paid is left in peace, also by a store that lay over the game, and when he left it before this came.
void PLInAppOverlay::creditPurchase(Award& award) {
    PLPromptManager::leaveInPeace();
    PLUserState* stats = game()->getUserStats();
    if (const PLVGInAppItem* item = getItemToGive(award.product)) creditItem(award, item);
    else if (isWheelProduct(award.product)) {
        if (!award.buyer) {                               // the wheel that asked credits its spin itself
            PLDailyLoginManager* wheel = game()->getDailyLoginManager();
            if (award.product == wheel->getDoubleOfferBundleId()) wheel->addDoubleBonus();
            else wheel->addPaidSpin();
        }
    } else {
        thankForPack(award);
        if (!stats->takePackGiven(award.product)) creditPack(award.product);
    }
    stats->incrementInappCount();
}

// The player gets the bonus that he was shown, also when its time ended while he was paying.
int PLInAppOverlay::withBonus(const Award& award, const PLVGInAppItem* item, int amount) {
    if (award.road == Road::Store && award.product.find("_sale_") != std::string::npos) return amount;
    const int rate = std::max(getBonus(item), getPromisedBonus(award.product));
    return rate > 0 ? PLUtil::getInAppBonusAmount(amount, rate) : amount;
}

void PLInAppOverlay::creditItem(Award& award, const PLVGInAppItem* item) {
    const bool store = award.road == Road::Store;
    const int amount = std::max(0, store ? item->getPoints() : award.transaction->getCurrency());
    award.coins = award.gems = 0;
    switch (item->getPremiumItemType()) {
    case kPremiumCoins:
        noteLargest(amount, 0);
        award.coins = amount > 0 ? withBonus(award, item, amount) : 0;
        addBought(award.coins, kPremiumCoins, "INAPPCOINS");
        break;
    case kPremiumGems:
        noteLargest(0, amount);
        award.gems = amount > 0 ? withBonus(award, item, amount) : 0;
        addBought(award.gems, kPremiumGems, "INAPPGEMS");
        if (store) game()->getUser()->setLastGemPurchased(now());
        break;
    case kPremiumStarterPack: creditStarterPack(award); break;
    default: WTLog::log("\n LOG: the store sold %s, which gives nothing", award.product.c_str());
    }
}

void PLInAppOverlay::creditStarterPack(Award& award) {
    PLStarterPackManager* starter = game()->getStarterPackManager();
    const Ref<PLStarterPackModel> pack = starter->getPackToGive(award.product);
    starter->inAppSuccessForIdentifier();
    if (!pack) return;
    thankFor(award, pack);
    pack->give();
}

// Whether it is given now or was given with the payment
void PLInAppOverlay::thankForPack(Award& award) {
    for (const PLPackManager* seller : game()->getPackManagers()) {
        const Ref<PLPackModel> pack = seller->getPackBought(award.product);
        if (const auto* named = dynamic_cast<const PLStarterPackModel*>(pack.get())) thankFor(award, named);
        else if (pack) award.isOffer = true;
    }
}

void PLInAppOverlay::thankFor(Award& award, const PLStarterPackModel* pack) {
    award.coins = pack->getCoins();
    award.gems = pack->getGems();
    award.decoration = pack->getDecoItemKey();
}

// A pack that was paid for, but neither given nor noted before the game ended.
void PLInAppOverlay::creditPack(const std::string& productId) {
    KVDiscountManager* discount = game()->getKVDiscountManager();
    if (discount->isBought(productId)) {
        discount->awardProduct(productId);
        return;
    }
    PLStarterPackManager* starter = game()->getStarterPackManager();
    if (const Ref<PLStarterPackModel> pack = starter->getPackToGive(productId); pack && pack->getPackageBundleId() == productId) {
        pack->give();                                 // the catalogue lost its product
        return starter->inAppSuccessForIdentifier();
    }
    const bool given = game()->getOfferPackManager()->awardProduct(productId) ||
                       game()->getMuliplicationOfferManager()->awardProduct(productId) || discount->awardProduct(productId) ||
                       game()->getCustomOfferManager()->awardProduct(productId);
    if (!given) WTLog::log("\n LOG: nothing is known to give for %s", productId.c_str());
}

// Saving

void PLInAppOverlay::forcePostGameState() {
    PLGameStateHandler* saver = game()->getGameStateHandler();
    if (saver_ && saver_ != saver) {                      // the game was restarted before that one could answer
        saver_->forgetDelegate(this);
        saving_ = 0;
    }
    if (saving_ > 0 || unsaved_.empty() || !canCredit({.road = Road::Free})) return;
    const PLUserState* stats = game()->getUserStats();
    const auto lost = std::ranges::stable_partition(
        unsaved_, [stats](const Award& award) { return award.order.empty() || stats->isOrderAwarded(award.order); });
    if (!lost.empty()) {                                  // another copy of the game was loaded meanwhile
        std::ranges::move(lost, std::back_inserter(waiting_));
        unsaved_.erase(lost.begin(), lost.end());
        return creditWaiting();
    }
    saver_ = saver;
    saving_ = unsaved_.size();
    saver->forcePostGameState(this, true);
}

void PLInAppOverlay::plRequestSucess(VGRequestHandler*) {
    saver_ = nullptr;
    const auto end = unsaved_.begin() + static_cast<std::ptrdiff_t>(std::exchange(saving_, 0));
    saved_.assign(unsaved_.begin(), end);
    // A lost farm that comes back knows nothing of them: they stay at hand, and with the store, until that is settled.
    const bool provisional = PLDeltaManager::sharedDeltaManager(true)->isFarmLost();
    if (!provisional) unsaved_.erase(unsaved_.begin(), end);
    else std::for_each(unsaved_.begin(), end, [](Award& award) {
        award.ended = true;
        award.buyer = nullptr;
    });
    // It speaks for everything that was handed out.
    if (waiting_.empty() && unsaved_.empty()) WTInAppCWrapper::sharedInstance()->finishProductBuy();
    else timers()->scheduleOnce(BIND(this, forcePostGameState), provisional && saved_.size() == unsaved_.size() ? UNTIL_NEXT_SAVE : 0);
    for (Award& award : saved_) conclude(award);
    saved_.clear();
    PLAnalyticsManager::sharedPLAnalyticsManager()->onDeltaPostSuccess();
}

// What was credited stays, and a later save tells the store.
void PLInAppOverlay::plRequestFailed(VGRequestHandler*, unsigned) {
    hideIndicatorDialog();
    saving_ = 0;
    saver_ = nullptr;
    for (std::size_t i = 0; i < unsaved_.size(); ++i) {   // a buyer may bring another one
        unsaved_[i].ended = true;
        if (PLInAppOverlayDelegate* buyer = std::exchange(unsaved_[i].buyer, nullptr)) buyer->inAppFailedForIdentifier();
    }
    if (!unsaved_.empty() && !PLGameState::isSavingSwitchedOff()) timers()->scheduleOnce(BIND(this, forcePostGameState), UNTIL_NEXT_SAVE);
}

void PLInAppOverlay::conclude(Award& award) {
    const bool bought = award.road == Road::Store || award.road == Road::SecondKit;
    const PLVGInAppItem* item = bought ? getItemToGive(award.product) : nullptr;
    if (bought && !PLDeltaManager::sharedDeltaManager(true)->isFarmLost()) keepContents(award.product, nullptr);
    if (award.ended) return;
    if (bought && isWheelProduct(award.product)) award.isOffer = !award.buyer;        // a wheel that still waits for it shows it
    thanks_.coins = WTConversion::saturated(std::int64_t{thanks_.coins} + award.coins);
    thanks_.gems = WTConversion::saturated(std::int64_t{thanks_.gems} + award.gems);
    if (!award.decoration.empty()) thanks_.decoration = award.decoration;
    thanks_.isOffer = thanks_.isOffer || award.isOffer;
    if (thanks_.coins > 0 || thanks_.gems > 0 || thanks_.isOffer) timers()->scheduleOnce(BIND(this, showMessageDialogAlert), UNTIL_THANKS);
    if (item) logPurchase(award, item);
    if (award.buyer) std::exchange(award.buyer, nullptr)->inAppSuccessForIdentifier();
}

void PLInAppOverlay::logPurchase(const Award& award, const PLVGInAppItem* item) const {
    PLAnalyticsManager* analytics = PLAnalyticsManager::sharedPLAnalyticsManager();
    const Ref<PLInAppOfferModel> offer =
        Ref<PLInAppOfferModel>::adopt(PLInAppOffersManager::sharedInstance()->getOfferDataForInAppItemR(item));
    const float price =
        offer && offer->getOfferType() == kInAppOfferSale ? item->getOfferValueForRate(offer->getOfferRate()) : item->getDefaultPrice();
    const int type = item->getPremiumItemType();
    const char* event = type == kPremiumGems ? "INAPPGEMS" : type == kPremiumCoins ? "INAPPCOINS" : "INAPPSTARTERPACK";
    if (VGGameConfig::sharedInstance()->isMatIntegrated())
        PLMarketingAPIManager::measureMATINAPPAction(event, price, award.transaction, VXNSocialWrapper::sharedInstance()->getUser());
    if (type == kPremiumGems)
        analytics->logInApp(dynamic_cast<PLNotEnoughCurrencyPopUp*>(award.buyer) ? "INAPPGEMS2" : event, award.product, false);
    else if (type == kPremiumCoins) analytics->logInApp(event, award.product, true);
    else if (type == kPremiumStarterPack && !award.decoration.empty())
        analytics->logInAppStarterPack(event, award.product, award.coins, award.gems, award.decoration);
}

// Over whatever is open. A farm that is left would take it along.
void PLInAppOverlay::showMessageDialogAlert() {
    hideIndicatorDialog();
    if (!PLPromptManager::mayTell()) return timers()->scheduleOnce(BIND(this, showMessageDialogAlert), UNTIL_TOLD);
    PLPopUpManager* popUps = game()->getPopUpManager();
    const auto number = [](int amount) { return amount > 0 ? PLUtil::getAmountText(amount) : std::string(); };
    if (thanks_.isOffer)
        popUps->addAndShowPopUp(PLAlertLayer::getInstance(text("CONGRATULATION_TEXT"), text("TEXT_SMALL_OFFER_PURCHASED"), this));
    if (thanks_.coins > 0 || thanks_.gems > 0)
        popUps->addAndShowPopUp(PLAlertLayer::getInstance(text("THANK_YOU_TITLE"), text("INAPP_CREDIT_POPUP_MSG"), number(thanks_.gems),
            number(thanks_.coins), thanks_.decoration, this));
    thanks_ = {};
}
