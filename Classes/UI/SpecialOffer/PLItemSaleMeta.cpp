/*
 * Reads the server's item sale once, on construction, into fields that the getters hand out
 * afterwards.
 */
#include "PLItemSaleMeta.h"

#include "WTArray.h"
#include "WTMap.h"

PLItemSaleMeta::PLItemSaleMeta(const WTMap* configuration) {
    // Without a configuration the fields keep their defaults, and type 0 makes createsSale()
    // false.
    if (!configuration || configuration->count() == 0) return;
    item_ = WTMap::getStringValueForKey(configuration, "meta_id", "");
    count_ = WTMap::getIntValueForKey(configuration, "count", 0);
    discount_ = WTMap::getIntValueForKey(configuration, "discount", 0);
    minLevel_ = WTMap::getIntValueForKey(configuration, "min_level", 0);
    duration_ = WTMap::getIntValueForKey(configuration, "offer_duration", 0);
    start_ = WTMap::getLongLongValueForKey(configuration, "start_time", 0);
    end_ = WTMap::getLongLongValueForKey(configuration, "end_time", 0);
    type_ = WTMap::getLongLongValueForKey(configuration, "type", 0);
    // A missing list leaves platforms_ empty, because the loop tests the pointer before it asks
    // for the count.
    const auto* platforms = configuration->getValueForKey<WTArray>("platform");
    for (std::size_t i = 0; platforms && i < platforms->count(); ++i) platforms_.push_back(platforms->getIntValueAtIndex(i, 0));
}
