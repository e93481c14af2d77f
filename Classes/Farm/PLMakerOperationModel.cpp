#include "PLMakerOperationModel.h"

#include "WTMap.h"

#include <algorithm>

bool PLMakerOperationModel::populate(const WTMap* map) {
    cid_ = WTMap::getStringValueForKey(map, "cid", "");
    order_ = WTMap::getIntValueForKey(map, "order_id", -1);
    makerId_ = WTMap::getStringValueForKey(map, "maker_id", "");
    metaId_ = WTMap::getStringValueForKey(map, "meta_id", "");
    boostFactor_ = std::max(1, WTMap::getIntValueForKey(map, "boostUpFactor", 1));
    return !cid_.empty() && order_ != -1 && !makerId_.empty() && !metaId_.empty();
}

WTMap* PLMakerOperationModel::getMapR() const {
    auto* map = new WTMap();
    map->setString("cid", cid_);
    map->setInt("order_id", order_);
    map->setString("maker_id", makerId_);
    map->setString("meta_id", metaId_);
    map->setInt("boostUpFactor", boostFactor_);
    return map;
}
