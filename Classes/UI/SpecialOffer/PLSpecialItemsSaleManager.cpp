#include "PLSpecialItemsSaleManager.h"

#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLItemSaleMeta.h"
#include "PLMailBoxManager.h"
#include "PLSavePause.h"
#include "PLUser.h"
#include "VGGameLoader.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTUtil.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

namespace {

std::int64_t now() { return VGGameLoader::sharedInstance()->getServerTime(); }

}

void PLSpecialItemsSaleManager::loadModelFromServer(WTArray* sales) {
    records_.clear();
    for (std::size_t i = 0; sales && i < sales->count(); ++i) {
        const auto* map = sales->getValueAtIndex<WTMap>(i);
        if (!map) continue;
        const Ref<PLItemSaleModel> record = makeRef<PLItemSaleModel>();
        record->populate(map);
        records_[record->getCid()] = record;
    }
    const auto own = records_.find(std::to_string(WTUtil::getDevicePlatform()));
    current_ = own == records_.end() ? nullptr : own->second;
}

PLItemSaleModel* PLSpecialItemsSaleManager::checkAndGetActiveSaleItemData(bool peek) {
    if (!current_) current_ = makeRef<PLItemSaleModel>();
    if (peek) return current_;
    const bool seen = current_->getLastSeenAt() != PLItemSaleModel::NOT_SEEN;
    if (seen ? current_->getOfferRemainingTime() < 1 : current_->isForgotten()) checkIfSpecialItemSaleAvailable();
    scheduleEnd();
    return current_;
}

// The blinking mailbox calls for a sale that is still there.
void PLSpecialItemsSaleManager::scheduleEnd() {
    const std::int64_t left = current_->getOfferRemainingTime();
    if (left > 0) Director::shared()->scheduler()->scheduleOnce(BIND(this, removeNotificationFeomMailBox), static_cast<float>(left));
}

void PLSpecialItemsSaleManager::removeNotificationFeomMailBox() {
    if (PLMailBoxManager* mailBox = PLGameState::sharedGameState(true)->getNewsPaperManager()) mailBox->hideBlinkingSprite();
}

void PLSpecialItemsSaleManager::unscheduleAllSchedulers() { Director::shared()->scheduler()->unscheduleAll(this); }

// New sales

bool PLSpecialItemsSaleManager::checkIfSpecialItemSaleAvailable() {
    if (!current_) current_ = makeRef<PLItemSaleModel>();
    if (current_->getLastSeenAt() + current_->getOfferDuration() >= now()) return true;
    const PLGameState* state = PLGameState::sharedGameState(true);
    if (state->getGameMode() == kModeVisiting) return false;          // the player's own records are not loaded there
    const WTMap* configuration = PLGameConstants::sharedGameConstants(true)->getSpecialItemSaleMap();
    const Ref<PLItemSaleMeta> meta = makeRef<PLItemSaleMeta>(configuration);
    if (!configuration || state->getUser()->getLevel() < meta->getMinLevel() || !meta->isOpenAt(now())) return false;
    return meta->getEndTime() != current_->getMasterExpireTime() && calculateSpecialItemSale(*meta);
}

bool PLSpecialItemsSaleManager::calculateSpecialItemSale(const PLItemSaleMeta& meta) {
    if (!meta.createsSale()) return false;
    if (meta.getPlatforms().empty()) return true;
    const PLSavePause pause = PLSavePause::begin("a sale is being made");
    records_.clear();
    for (const int platform : meta.getPlatforms()) {
        const std::string cid = std::to_string(platform);
        const Ref<PLItemSaleModel> record = platform == WTUtil::getDevicePlatform() ? current_ : makeRef<PLItemSaleModel>();
        record->updateOfferValues(meta.getEndTime(), meta.getOfferDuration(), meta.getMetaId(), meta.getCount(), meta.getDiscount(), cid);
        records_[cid] = record;
    }
    return true;
}

// The sale that is on

void PLSpecialItemsSaleManager::checkAndStartCurrentOffer() {
    if (!current_ || !current_->isActive() || current_->getLastSeenAt() != PLItemSaleModel::NOT_SEEN) return;
    current_->startOfferTime();
    scheduleEnd();
}

void PLSpecialItemsSaleManager::expireCorrespondingOffers() {
    if (!current_) return;
    const PLSavePause pause = PLSavePause::begin("a sale has been used");
    for (const auto& [platform, record] : records_)
        if (record != current_ && record->getMasterExpireTime() == current_->getMasterExpireTime()) record->acceptOffer();
    current_->acceptOffer();                          // also when a newer configuration leaves its platform out
}
