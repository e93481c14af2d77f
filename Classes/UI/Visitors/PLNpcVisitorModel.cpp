/*
 * Moves a visitor between memory and the saved map: populate reads the same keys that getMapR
 * writes, so a key renamed in one must be renamed in the other.
 */
#include "PLNpcVisitorModel.h"

#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/Clock.h"

#include <algorithm>

bool PLNpcVisitorModel::populate(const WTMap* map) {
    PLObject::populate(map);
    itemId_ = WTMap::getStringValueForKey(map, "item_meta_id", "");
    coins_ = WTMap::getIntValueForKey(map, "coins", -1);
    quantity_ = WTMap::getIntValueForKey(map, "quantity", -1);
    // A saved time of -500 becomes -1, and one beyond Clock::LATEST becomes that limit. A negative
    // status below counts as 0, no order drawn.
    arrivalTime_ = std::clamp<std::int64_t>(WTMap::getLongLongValueForKey(map, "arrival_time", -1), -1, Clock::LATEST);
    order_ = static_cast<pl_kNPCVisitorsOrderType>(std::max(0, WTMap::getIntValueForKey(map, "status", 0)));
    return true;
}

WTMap* PLNpcVisitorModel::getMapR() const {
    WTMap* map = PLObject::getMapR();
    map->setString("item_meta_id", itemId_);
    map->setInt("coins", coins_);
    map->setLong("arrival_time", arrivalTime_);
    map->setInt("quantity", quantity_);
    map->setInt("status", order_);
    return map;
}

std::string PLNpcVisitorModel::getAsJSON() const {
    return "{\"item_mId\":" + WTJsonUtil::quoted(itemId_) + ",\"coins\":\"" + std::to_string(coins_) +
           "\",\"quantity\":" + std::to_string(quantity_);
}
