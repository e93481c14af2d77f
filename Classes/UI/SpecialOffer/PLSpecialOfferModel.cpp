#include "PLSpecialOfferModel.h"

#include "Game.h"
#include "PLDeltaManager.h"
#include "PLTypes.h"
#include "WTMap.h"

namespace {

constexpr int LONG_OVER = 10;                         // seconds by which an offer that was used lies in the past

}

void PLSpecialOfferModel::populate(const WTMap* map) {
    cid_ = WTMap::getStringValueForKey(map, "cid", "");
    discount_ = WTMap::getIntValueForKey(map, "discount", 0);
    product_ = WTMap::getStringValueForKey(map, "bundle_id", "");
    lastSeenAt_ = WTMap::getLongLongValueForKey(map, "last_seen_at", 0);
    duration_ = WTMap::getIntValueForKey(map, "offer_duration", 0);
    windowEnd_ = WTMap::getLongLongValueForKey(map, "master_expire_time", 0);
}

WTMap* PLSpecialOfferModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setString("cid", cid_);
    map->setInt("discount", discount_);
    map->setString("bundle_id", product_);
    map->setLong("last_seen_at", lastSeenAt_);
    map->setInt("offer_duration", duration_);
    map->setLong("master_expire_time", windowEnd_);
    return map.detach();
}

bool PLSpecialOfferModel::isOfferExpired() const { return lastSeenAt_ + duration_ < now(); }
void PLSpecialOfferModel::record() { PLDeltaManager::sharedDeltaManager(true)->addObject(this, kObjectSpecialOffer); }

void PLSpecialOfferModel::forceExpireOffer() {
    lastSeenAt_ = now() - duration_ - LONG_OVER;
    record();
}

void PLSpecialOfferModel::updateOfferValues(std::int64_t lastSeen, std::int64_t windowEnd, int duration, const std::string& product, int discount, const std::string& platform) {
    lastSeenAt_ = lastSeen;
    windowEnd_ = windowEnd;
    duration_ = duration;
    product_ = product;
    discount_ = discount;
    cid_ = platform;
    record();
}
