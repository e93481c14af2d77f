#include "PLSpecialItemsSaleManager.h"

#include "PLSavePause.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTUtil.h"
#include "engine/NotBuiltYet.h"

void PLSpecialItemsSaleManager::loadModelFromServer(WTArray* sales) {
    records_.clear();
    current_ = nullptr;
    const std::string platform = std::to_string(WTUtil::getDevicePlatform());
    for (std::size_t i = 0; sales && i < sales->count(); ++i) {
        const auto* map = sales->getValueAtIndex<WTMap>(i);
        if (!map) continue;
        const Ref<PLItemSaleModel> record = records_.emplace_back(makeRef<PLItemSaleModel>());
        record->populate(map);
        if (record->getCid() == platform) current_ = record;
    }
}

PLItemSaleModel* PLSpecialItemsSaleManager::checkAndGetActiveSaleItemData(bool peek) {
    if (!peek && (!current_ || !current_->isActive())) checkIfSpecialItemSaleAvailable();
    if (!current_) current_ = makeRef<PLItemSaleModel>();
    return current_;
}

void PLSpecialItemsSaleManager::checkIfSpecialItemSaleAvailable() { NOT_BUILT_YET(); }

void PLSpecialItemsSaleManager::checkAndStartCurrentOffer() {
    if (current_ && current_->isActive() && current_->getLastSeenAt() == PLItemSaleModel::NOT_SEEN) current_->startOfferTime();
}

void PLSpecialItemsSaleManager::expireCorrespondingOffers() {
    if (!current_) return;
    const PLSavePause pause = PLSavePause::begin("a sale has been used");
    for (const Ref<PLItemSaleModel>& record : records_)
        if (record->getMasterExpireTime() == current_->getMasterExpireTime()) record->acceptOffer();
}
