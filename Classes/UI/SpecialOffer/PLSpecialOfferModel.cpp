/*
 * Adds the bundle id of the offered pack to what PLPlatformOffer keeps, and carries it to and from
 * the saved map under one key.
 */
#include "PLSpecialOfferModel.h"

#include "WTMap.h"

void PLSpecialOfferModel::populate(const WTMap* map) {
    PLPlatformOffer::populate(map);
    product_ = WTMap::getStringValueForKey(map, "bundle_id", "");
}

WTMap* PLSpecialOfferModel::getMapR() const {
    WTMap* map = PLPlatformOffer::getMapR();
    map->setString("bundle_id", product_);
    return map;
}

void PLSpecialOfferModel::updateOfferValues(std::int64_t lastSeen, std::int64_t windowEnd, int duration,
                                            const std::string& product, int discount, const std::string& platform) {
    // Set before the base's set(), so the offer already names the new product while the other
    // values change.
    product_ = product;
    set(platform, lastSeen, windowEnd, duration, discount);
}
