/*
 * Loads, saves and measures the two values a ripening object adds to PLObject: its start and its
 * orientation. The map and the JSON text carry them under the same keys, and progress is worked
 * out from the start at each call.
 */
#include "PLHarvestable.h"

#include "PLUtil.h"
#include "WTMap.h"

#include <algorithm>

bool PLHarvestable::populate(const WTMap* map) {
    if (!PLObject::populate(map)) return false;
    // -1 stands for a missing start and makes the load fail at the end; a stored 0 is valid and
    // means no cycle.
    startedAt_ = WTMap::getLongValueForKey(map, "started_at", -1);
    const int orientation = WTMap::getIntValueForKey(map, "orientation", 0);
    // A number out of range falls back to kOrientation0, not to the nearest valid one.
    orientation_ =
        orientation >= kOrientation0 && orientation <= kOrientation3 ? static_cast<pl_kObjectOrientation>(orientation) : kOrientation0;
    return startedAt_ != -1;
}

WTMap* PLHarvestable::getMapR() const {
    WTMap* map = PLObject::getMapR();
    map->setInt("orientation", orientation_);
    map->setLong("started_at", startedAt_);
    return map;
}

std::string PLHarvestable::getAsJSON() const {
    return PLObject::getAsJSON() + ",\"orientation\":" + std::to_string(orientation_) + ",\"started_at\":" + std::to_string(startedAt_);
}

float PLHarvestable::getPercentComplete(std::int64_t duration) const {
    return duration <= 0 ? 100 : std::max(0.0f, PLUtil::getPercentComplete(startedAt_, duration));
}
