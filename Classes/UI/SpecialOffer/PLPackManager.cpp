/*
 * Holds what the packs share: one record, a status in the user defaults, the purchase and the
 * popup. A record comes from the saved game through load() or from the configured terms through
 * begin(), and each change to it goes to the delta manager. The status is stored apart from the
 * record, so subclasses check both. Expiry is noticed only when someone asks for the remaining
 * time, and ended() then tells the subclass.
 */
#include "PLPackManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

#include <utility>

PLPackManager::~PLPackManager() = default;

// The record

void PLPackManager::load(const WTMap* saved) {
    // An empty map leaves the present record alone, while an incomplete one below clears it.
    if (!saved || saved->count() == 0) return;
    record_ = makeRecord();
    if (record_->populate(saved)) return;
    WTLog::log("\n LOG: the saved %s is not complete and not offered", rules_.status);
    record_ = nullptr;
}

// Needs terms(), so callers check that first. The terms are copied into a new map, so the stamps
// for start and client id do not reach the configuration.
Ref<PLPackModel> PLPackManager::newRecord() const {
    const Ref<WTMap> map = makeRef<WTMap>();
    for (const auto& [key, value] : *terms()) map->setKeyValue(key, value);
    map->setLong(rules_.start, now());
    map->setString("cid", rules_.cid + std::to_string(now()));
    const Ref<PLPackModel> record = makeRecord();
    return record->populate(map) ? record : nullptr;
}

bool PLPackManager::begin() {
    // A record that exists is never replaced here, so its start time cannot be renewed by asking
    // again.
    if (record_ || !isAtHome()) return false;
    if (!terms() || !WTMap::getBoolValueForKey(terms(), rules_.enabled, false)) return false;
    record_ = newRecord();
    if (record_) record();
    return record_;
}

void PLPackManager::record(bool gone) {
    PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    // With gone set, the record is taken out of the saved game instead of being written to it.
    if (record_) gone ? recorder->removeObject(record_, rules_.kind) : recorder->addObject(record_, rules_.kind);
}

// Buying

void PLPackManager::buy(PLInAppOverlayDelegate* buyer) {
    // The record's map travels with the purchase. adopt() takes over the reference that getMapR()
    // hands out.
    if (record_)
        PLInAppOverlay::sharedInstance(true)->buyItem(record_->getPackageBundleId(), buyer, false, Ref<WTMap>::adopt(record_->getMapR()));
}

// Two kinds of packs have the same terms: the client id tells whose it is.
Ref<PLPackModel> PLPackManager::getPackBought(const std::string& productId) const {
    const Ref<const WTMap> bought = PLInAppOverlay::getContentsOfProduct(productId);
    const Ref<PLPackModel> pack = makeRecord();
    // The prefix "offer_pack_" accepts "offer_pack_1000", and an empty prefix accepts any id.
    return pack->populate(bought) && WTMap::getStringValueForKey(bought, "cid", "").starts_with(rules_.cid) ? pack : nullptr;
}

Ref<PLPackModel> PLPackManager::getPackOfProduct(const std::string& productId) const {
    if (productId.empty()) return nullptr;
    // The terms that went with the purchase come first, then the current record, and last a new
    // record from the configuration, whose terms may have changed since.
    if (Ref<PLPackModel> bought = getPackBought(productId)) return bought;
    if (record_ && record_->getPackageBundleId() == productId) return record_;
    return terms() && WTMap::getStringValueForKey(terms(), rules_.product, "") == productId ? newRecord() : nullptr;
}

// Its time and its end

std::int64_t PLPackManager::getPackageRemainingTime() {
    if (!record_) return 0;
    // Exactly 0 seconds left is returned without ending the pack; only a negative time goes on to
    // the steps below.
    if (const std::int64_t left = record_->getTimeLeft(); left >= 0) return left;
    if (getStatus() != rules_.expired) WTUserDefaults::sharedInstance()->setKeyValue(rules_.status, rules_.expired);
    // Runs at each call after the expiry, so an override must bear being repeated.
    ended();
    return 0;
}

void PLPackManager::limitStart() {
    // Recorded only when the start was really changed.
    if (record_ && record_->limitStart()) record();
}

int PLPackManager::getStatus() const { return WTUserDefaults::sharedInstance()->getIntForKey(rules_.status, UNDECIDED); }

void PLPackManager::setStatus(int status) {
    WTUserDefaults::sharedInstance()->setKeyValue(rules_.status, status);
    // Written out at once, so that a bought pack is not offered again after a sudden exit.
    WTUserDefaults::sharedInstance()->persist();
}

void PLPackManager::giveBoughtCurrency(int coins, int gems) {
    // An amount of 0 or less is skipped, so it neither touches the balance nor the statistics.
    if (coins > 0) {
        game()->getUserStats()->updateMaxPurchasedCoins(coins);
        farm()->updateAndLogCurrency(coins, kOperationAdd, kPremiumCoins, "INAPPCOINS");
        game()->getUser()->updatePurchasedCoins(kOperationAdd, coins);
    }
    if (gems > 0) {
        game()->getUserStats()->updateMaxPurchasedGems(gems);
        farm()->updateAndLogCurrency(gems, kOperationAdd, kPremiumGems, "INAPPGEMS");
        game()->getUser()->updatePurchasedBucks(kOperationAdd, gems);
        game()->getUser()->setLastGemPurchased(now());
    }
    // Counts the purchase once, whether it held coins, gems or both.
    game()->getUserStats()->incrementInappCount();
    hud()->updatePlayerHud(0);
}

// The popup

void PLPackManager::open(PLBasePopUp* popUp, const char* screen) {
    if (!popUp) return;
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName(screen);
    popUp_ = popUp;
    popUps()->addAndShowPopUp(popUp);
}

void PLPackManager::close() {
    // popUp_ is cleared before the popup closes, so a call that comes back here finds nothing to
    // close again. The local reference keeps the popup alive until closePopUp() returns.
    if (const Ref<PLBasePopUp> shown = std::exchange(popUp_, nullptr)) popUps()->closePopUp(shown);
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
}
