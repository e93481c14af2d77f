/*
 * Turns an inventory entry into a map or JSON under the names cid and count, and reads it back
 * from a map.
 */
#include "PLInventoryItemModel.h"

#include "WTJsonUtil.h"
#include "WTMap.h"

bool PLInventoryItemModel::populate(const WTMap* map) {
    key_ = WTMap::getStringValueForKey(map, "cid", "");
    // The default of -1 makes an absent count fail below, while a saved 0 passes.
    count_ = WTMap::getIntValueForKey(map, "count", -1);
    return !key_.empty() && count_ >= 0;
}

WTMap* PLInventoryItemModel::getMapR() const {
    auto* map = new WTMap();
    map->setString("cid", key_);
    map->setInt("count", count_);
    return map;
}

std::string PLInventoryItemModel::getAsJSON() const {
    return "{\"cid\":" + WTJsonUtil::quoted(key_) + ",\"count\":" + std::to_string(count_) + "}";
}
