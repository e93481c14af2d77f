/*
 * Turns the waiting reward into a map and back under the keys cid, xp and coins, and accepts a
 * record only if it has a client id.
 */
#include "PLOrdersTruckModel.h"

#include "WTMap.h"

bool PLOrdersTruckModel::populate(const WTMap* map) {
    clientId_ = WTMap::getStringValueForKey(map, "cid", "");
    xps_ = WTMap::getIntValueForKey(map, "xp", 0);
    coins_ = WTMap::getIntValueForKey(map, "coins", 0);
    return !clientId_.empty();
}

WTMap* PLOrdersTruckModel::getMapR() const {
    auto* map = new WTMap();
    map->setString("cid", clientId_);
    map->setInt("xp", xps_);
    map->setInt("coins", coins_);
    return map;
}
