/*
 * Fills a farm's five records from the map the server sent.
 */
#include "PLFarmStatsModel.h"

#include "WTMap.h"

#include <algorithm>

void PLFarmStatsModel::populate(const WTMap* map) {
    // A null map gives zeros, and a negative number becomes 0, so -3 reads as 0.
    const auto read = [map](const char* key) { return map ? std::max(0, WTMap::getIntValueForKey(map, key, 0)) : 0; };
    truckDeliveries_ = read("most_truck_deliveries");
    playerVisits_ = read("most_player_visits");
    shopRevenue_ = read("max_shop_revenue");
    followers_ = read("follow_count");
    likes_ = read("likes_count");
}
