/*
 * Renews the sale of this device when it is over and a new window is open, starts its time when
 * the player first sees it, and ends it on all platforms of its window once it is bought. Making a
 * sale and starting it are separate steps. While time is left, a scheduled call stops the mailbox
 * from blinking at the end.
 */
#include "PLSpecialItemsSaleManager.h"

#include "Game.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLItemSaleMeta.h"
#include "PLMailBoxManager.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

PLItemSaleModel* PLSpecialItemsSaleManager::checkAndGetActiveSaleItemData(bool peek) {
    PLItemSaleModel* sale = sales_.take();
    if (peek) return sale;
    const bool seen = sale->getLastSeenAt() != PLItemSaleModel::NOT_SEEN;
    // A sale that was seen is judged by the time it has left; one that was not has no running time
    // yet, so isForgotten() decides.
    if (seen ? sale->getOfferRemainingTime() < 1 : sale->isForgotten()) checkIfSpecialItemSaleAvailable();
    scheduleEnd();
    // Still valid after a renewal: make() refills the current record instead of replacing it, and
    // current_ holds it even if the platforms leave this device out.
    return sale;
}

// The blinking mailbox calls for a sale that is still there.
void PLSpecialItemsSaleManager::scheduleEnd() {
    const std::int64_t left = sales_.take()->getOfferRemainingTime();
    if (left > 0) Director::shared()->scheduler()->scheduleOnce(BIND(this, removeNotificationFeomMailBox), static_cast<float>(left));
}

void PLSpecialItemsSaleManager::removeNotificationFeomMailBox() {
    if (PLMailBoxManager* mailBox = game()->getNewsPaperManager()) mailBox->hideBlinkingSprite();
}

void PLSpecialItemsSaleManager::unscheduleAllSchedulers() { Director::shared()->scheduler()->unscheduleAll(this); }

// New sales

bool PLSpecialItemsSaleManager::checkIfSpecialItemSaleAvailable() {
    const PLItemSaleModel* sale = sales_.take();
    if (!sale->isOfferExpired()) return true;
    if (isVisiting()) return false;                   // the player's own records are not loaded there
    const WTMap* configuration = PLGameConstants::sharedGameConstants(true)->getSpecialItemSaleMap();
    const Ref<PLItemSaleMeta> meta = makeRef<PLItemSaleMeta>(configuration);
    if (!configuration || playerLevel() < meta->getMinLevel()) return false;
    // The window end saved in the record is compared, so a window that already brought a sale
    // brings no second one.
    return sale->isRenewedBy(meta->getStartTime(), meta->getEndTime()) && calculateSpecialItemSale(*meta);
}

bool PLSpecialItemsSaleManager::calculateSpecialItemSale(const PLItemSaleMeta& meta) {
    if (!meta.createsSale()) return false;
    if (meta.getPlatforms().empty()) return true;
    sales_.make(meta.getPlatforms(), [&meta](PLItemSaleModel* sale, const std::string& cid) {
        sale->updateOfferValues(meta.getEndTime(), meta.getOfferDuration(), meta.getMetaId(), meta.getCount(), meta.getDiscount(), cid);
    });
    return true;
}

// The sale that is on

void PLSpecialItemsSaleManager::checkAndStartCurrentOffer() {
    PLItemSaleModel* sale = sales_.take();
    // Seeing the sale again must not restart its time, so only the first sight gets past here.
    if (!sale->isActive() || sale->getLastSeenAt() != PLItemSaleModel::NOT_SEEN) return;
    sale->startOfferTime();
    scheduleEnd();
}

void PLSpecialItemsSaleManager::expireCorrespondingOffers() {
    // Finds the records of the other platforms by their equal window end.
    sales_.endWindow([](PLItemSaleModel* sale) { sale->acceptOffer(); });
}
