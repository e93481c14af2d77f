/*
 * Fills a leaderboard row from a server entry and keeps points within 32 bits.
 */
#include "PLPlayerRankModel.h"

#include "WTMap.h"

#include <algorithm>
#include <limits>

// Clamped before the cast, which would wrap: -5 gives 0, and 5000000000 gives 4294967295.
std::uint32_t PLPlayerRankModel::limited(std::int64_t points) {
    return static_cast<std::uint32_t>(std::clamp<std::int64_t>(points, 0, std::numeric_limits<std::uint32_t>::max()));
}

// Event rank and event points keep their values.
void PLPlayerRankModel::populatePlayerRankModel(const WTMap* row) {
    rank_ = WTMap::getIntValueForKey(row, "rank", 0);
    level_ = WTMap::getIntValueForKey(row, "level", 0);
    id_ = WTMap::getStringValueForKey(row, "cid", "");
    name_ = WTMap::getStringValueForKey(row, "user_name", "");
    setTrainPoints(WTMap::getLongValueForKey(row, "points", 0));
    lastUpdated_ = WTMap::getStringValueForKey(row, "last_updated", "");
}
