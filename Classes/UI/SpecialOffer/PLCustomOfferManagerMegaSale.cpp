// The mega sale: its record begins on the own farm and is part of the saved game.
#include "Game.h"
#include "PLCustomOfferManager.h"

#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLPackManager.h"
#include "PLPopUpManager.h"
#include "PLSavePause.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

namespace {

// The status lives in the device's settings and not in the record. UNDECIDED is also what a
// missing value reads as.
constexpr int UNDECIDED = 0, BOUGHT = 1, EXPIRED = 2, OF_EACH_ITEM = 10;

// Every kind other than MEGA_SALE shares the second key.
const char* statusOf(int kind) { return kind == PLMegaSaleMeta::MEGA_SALE ? "megasale_status" : "winter_status"; }

}

bool PLCustomOfferManager::checkAndPersistSalePackModel() {
    // A record blocks a new sale for as long as it exists, even when it has expired or was bought.
    if (megaSale_ || !isAtHome()) return false;
    PLMegaSaleMeta terms;
    terms.populate(PLGameConstants::sharedGameConstants(true)->getMegaSalePackMap());
    if (!terms.isEnable()) return false;
    // The terms are copied into a map and the start time is added, then the record is read from
    // that map. A sale that begins thus passes through the same populate as one from the saved
    // game, and is refused here if it would not load there.
    const Ref<WTMap> begun = makeRef<WTMap>();
    terms.write(begun);
    begun->setLong("offer_starts", now());
    const Ref<PLMegaSaleModel> sale = makeRef<PLMegaSaleModel>();
    if (!sale->populate(begun)) return false;
    megaSale_ = sale;
    putMegaSalePackInDelta();
    return true;
}

void PLCustomOfferManager::loadModelFromServer(const WTMap* saved) {
    // An empty map leaves the present record as it is, whereas null removes it.
    if (saved && saved->count() == 0) return;
    megaSale_ = saved ? makeRef<PLMegaSaleModel>() : nullptr;
    if (!saved || megaSale_->populate(saved)) return;
    WTLog::log("\n LOG: the saved mega sale is not complete and begins anew");
    // With no record left, checkAndPersistSalePackModel is free to begin a new sale.
    megaSale_ = nullptr;
}

void PLCustomOfferManager::putMegaSalePackInDelta() {
    if (megaSale_) PLDeltaManager::sharedDeltaManager(true)->addObject(megaSale_, kObjectMegaSale);
}

void PLCustomOfferManager::limitMegaSale() {
    // Queued for saving only when limitStart answers true.
    if (megaSale_ && megaSale_->limitStart()) putMegaSalePackInDelta();
}

int PLCustomOfferManager::getMegaSaleStatus() const {
    return megaSale_ ? WTUserDefaults::sharedInstance()->getIntForKey(statusOf(megaSale_->getTerms()->getOfferType()), UNDECIDED)
                     : UNDECIDED;
}

void PLCustomOfferManager::setMegaSaleStatus(int kind, int status) {
    WTUserDefaults::sharedInstance()->setKeyValue(statusOf(kind), status);
}

std::int64_t PLCustomOfferManager::getPackageRemainingTime() {
    if (!megaSale_) return 0;
    const std::int64_t left = PLUtil::getRemainingTime(megaSale_->getPackageStartTime(), megaSale_->getTerms()->getPackageExpireAfter());
    // Exactly 0 seconds left is returned as 0 without a mark. From -1 on the sale is marked as
    // EXPIRED, and the caller still gets 0, never a negative time.
    if (left >= 0) return left;
    setMegaSaleStatus(megaSale_->getTerms()->getOfferType(), EXPIRED);
    return 0;
}

bool PLCustomOfferManager::shoulShowdSaleOfferPack() {
    // The status is asked before the time, because getPackageRemainingTime may write EXPIRED. For
    // a sale that was bought the && stops before that, and the mark BOUGHT stays.
    return megaSale_ && getMegaSaleStatus() == UNDECIDED && getPackageRemainingTime() > 0;
}

void PLCustomOfferManager::addMegaSaleItemToUserState() {
    if (!megaSale_) return;
    // Held until the function returns, so the currency and the items fall within one pause.
    const PLSavePause pause = PLSavePause::begin("the mega sale is being given");
    const PLMegaSaleMeta* terms = megaSale_->getTerms();
    PLPackManager::giveBoughtCurrency(terms->getNumberCoins(), terms->getNumberGems());
    // Each key gives OF_EACH_ITEM pieces, whatever the item: three keys make 30 pieces.
    for (const std::string& key : terms->getItemKeys())
        PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(key, OF_EACH_ITEM, {}, false, 1);
}

void PLCustomOfferManager::megaSalePurchased() {
    if (!megaSale_) return;
    // The contents are given before the sale is marked as bought and the mark is persisted. The
    // record itself stays; it is the status that keeps shoulShowdSaleOfferPack from offering it
    // again.
    addMegaSaleItemToUserState();
    setMegaSaleStatus(megaSale_->getTerms()->getOfferType(), BOUGHT);
    WTUserDefaults::sharedInstance()->persist();
    game()->getPopUpManager()->removeAllPopUps();
    PLInAppOverlay::sharedInstance(true)->setDelegateNil(this);
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
}

void PLCustomOfferManager::deleteMegaSalePackFromUserState() {
    if (!megaSale_) return;
    // The status key depends on the kind in the record's terms, so it is written while the record
    // still exists. removeObject needs the record too, which is why the reference is dropped last.
    setMegaSaleStatus(megaSale_->getTerms()->getOfferType(), BOUGHT);
    WTUserDefaults::sharedInstance()->persist();
    PLDeltaManager::sharedDeltaManager(true)->removeObject(megaSale_, kObjectMegaSale);
    megaSale_ = nullptr;
}
