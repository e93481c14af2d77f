/*
 * Keeps one record of a timed discount and passes it on for saving when set(), begin(), end() or a
 * corrected start changes it. The start and the duration tell whether the offer runs; the end of
 * the window tells whether a configured window is a new one. populate() and getMapR() use the same
 * five keys and have to change together.
 */
#include "PLPlatformOffer.h"

#include "Game.h"
#include "PLDeltaManager.h"
#include "PLUtil.h"
#include "PLWaitLimits.h"
#include "WTConversion.h"
#include "WTMap.h"

#include <algorithm>

static constexpr int LONG_OVER = 10;                  // seconds by which an offer that was used lies in the past

void PLPlatformOffer::populate(const WTMap* map) {
    cid_ = WTMap::getStringValueForKey(map, "cid", "");
    const std::int64_t discount = WTMap::getLongValueForKey(map, "discount", 0);
    discount_ = WTConversion::saturated(discount, 0);
    // A record without this entry gets the start its derived class chose, which may differ from
    // that of a new record.
    lastSeenAt_ = WTMap::getLongLongValueForKey(map, "last_seen_at", begunIfMissing_);
    duration_ = WTMap::getIntValueForKey(map, "offer_duration", 0);
    windowEnd_ = WTMap::getLongLongValueForKey(map, "master_expire_time", 0);
}

WTMap* PLPlatformOffer::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setString("cid", cid_);
    map->setInt("discount", discount_);
    map->setLong("last_seen_at", lastSeenAt_);
    map->setInt("offer_duration", duration_);
    map->setLong("master_expire_time", windowEnd_);
    return map.detach();
}

// Its time

std::int64_t PLPlatformOffer::getOfferRemainingTime() const {
    return std::max<std::int64_t>(0, PLUtil::getRemainingTime(lastSeenAt_, duration_));
}

// Strictly below 0: in the second when nothing is left, the remaining time is 0 but the offer does
// not count as expired yet.
bool PLPlatformOffer::isOfferExpired() const { return PLUtil::getRemainingTime(lastSeenAt_, duration_) < 0; }

bool PLPlatformOffer::isRenewedBy(std::int64_t windowStart, std::int64_t windowEnd) const {
    // Both ends belong to the window. A new record holds 0 as its window end, so it differs from
    // any window with another end.
    return windowStart <= now() && now() <= windowEnd && windowEnd != windowEnd_;
}

// Changes

void PLPlatformOffer::record() { PLDeltaManager::sharedDeltaManager(true)->addObject(this, kind_); }

void PLPlatformOffer::set(const std::string& platform, std::int64_t begun, std::int64_t windowEnd, int duration,
                          int discount) {
    cid_ = platform;
    lastSeenAt_ = begun;
    windowEnd_ = windowEnd;
    duration_ = duration;
    discount_ = discount;
    record();
}

void PLPlatformOffer::begin() {
    lastSeenAt_ = now();
    record();
}

void PLPlatformOffer::limitStart() {
    const std::int64_t right = PLWaitLimits::getRightStart(lastSeenAt_);
    if (right == lastSeenAt_) return;
    lastSeenAt_ = right;
    record();
}

void PLPlatformOffer::end() {
    // With a duration of 3600 the start is put 3610 seconds back, so the offer ended 10 seconds
    // ago. The window end stays as it was, which keeps the same window from renewing it.
    lastSeenAt_ = now() - duration_ - LONG_OVER;
    record();
}
