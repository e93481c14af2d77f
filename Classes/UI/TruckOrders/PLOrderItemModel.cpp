/*
 * Holds one good of an order and its count, read from a map and written back under the same keys,
 * or under others for the log; the caller owns the maps it gets.
 */
#include "PLOrderItemModel.h"

#include "Game.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLUtil.h"
#include "PLVGBarnProduct.h"
#include "WTMap.h"

#include <limits>

bool PLOrderItemModel::populate(const WTMap* map) {
    metaId_ = WTMap::getStringValueForKey(map, "meta_id", "");
    const int count = WTMap::getIntValueForKey(map, "count", 1);
    // Tested before the cast: 40000 would not fit into 16 bits. An absent count is taken as 1,
    // while 0 is refused.
    if (metaId_.empty() || count < 1 || count > std::numeric_limits<std::int16_t>::max()) return false;
    count_ = static_cast<std::int16_t>(count);
    return true;
}

WTMap* PLOrderItemModel::getMapR() const {
    auto* map = new WTMap();
    map->setString("meta_id", metaId_);
    map->setInt("count", count_);
    return map;
}

WTMap* PLOrderItemModel::getLogMapR() const {
    auto* map = new WTMap();
    map->setString("product_id", metaId_);
    map->setInt("product_num", count_);
    return map;
}

// Only a 3_1 product whose maker is of kind 1_6 can be impossible, namely when the farm has no
// such maker or there is no current farm.
bool PLOrderItemModel::isOrderItemImpossible() const {
    if (PLUtil::getChoppedStringByString(metaId_, "_") != "3_1") return false;
    const auto* product = VGObject::get<PLVGBarnProduct>(metaId_);
    const std::string maker = product ? product->getParentKey() : "";
    if (PLUtil::getChoppedStringByString(maker, "_") != "1_6") return false;
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    return !farm || farm->getStoreItemCount(maker, kObjectMaker) <= 0;
}
