/*
 * Reads the peddler's record from the saved map and writes it back under the same keys, so a new
 * field needs a line in both populate and getMapR. A missing price, quantity or item is read as -1
 * or an empty text, which isOfferValid takes for no offer.
 */
#include "PLPeddlerModel.h"

#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/Clock.h"

#include <algorithm>

// He is no thing of the catalogue, so his record has no key there, and his cell is always the same.
bool PLPeddlerModel::populate(const WTMap* map) {
    PLObject::populate(map);
    cid_ = WTMap::getStringValueForKey(map, "cid", "1");
    location_ = PLACE;
    itemId_ = WTMap::getStringValueForKey(map, "item_meta_id", "");
    price_ = WTMap::getIntValueForKey(map, "coins", -1);
    quantity_ = WTMap::getIntValueForKey(map, "quantity", -1);
    // A saved time below -1 becomes -1 and one past Clock::LATEST is cut to it; -50, for example,
    // is read as -1.
    arrivalTime_ = std::clamp<std::int64_t>(WTMap::getLongLongValueForKey(map, "arrival_time", -1), -1, Clock::LATEST);
    special_ = WTMap::getBoolValueForKey(map, "is_special_order", false);
    freeOrdersUsed_ = WTMap::getIntValueForKey(map, "free_special_order_consumed", 0);
    secondLastItem_ = WTMap::getStringValueForKey(map, "second_last_item", "");
    lastItem_ = WTMap::getStringValueForKey(map, "last_item", "");
    return true;
}

WTMap* PLPeddlerModel::getMapR() const {
    WTMap* map = PLObject::getMapR();
    map->setString("item_meta_id", itemId_);
    map->setInt("coins", price_);
    map->setInt("quantity", quantity_);
    map->setLong("arrival_time", arrivalTime_);
    // Goes out as 0 or 1 and comes back through getBoolValueForKey.
    map->setInt("is_special_order", special_);
    map->setInt("free_special_order_consumed", freeOrdersUsed_);
    map->setString("second_last_item", secondLastItem_);
    map->setString("last_item", lastItem_);
    return map;
}

std::string PLPeddlerModel::getAsJSON() const {
    return "{\"item_meta_id\":" + WTJsonUtil::quoted(itemId_) + ",\"coins\":\"" + std::to_string(price_) +
           "\",\"quantity\":" + std::to_string(quantity_);
}
