/*
 * Turns a truck order into a saved map and back, and answers what the board asks about it.
 * populate reads what getMapR writes under the same keys, so a key changed in one must change in
 * the other. The lines of an order are PLOrderItemModel objects in items_, and saving, logging and
 * the test for impossible orders pass through them one by one. Whether an order is still waited
 * for is not stored but follows from publishTime_ and the clock.
 */
#include "PLOrdersModel.h"

#include "Game.h"
#include "PLOrderItemModel.h"
#include "VGObject.h"
#include "WTMap.h"

#include <algorithm>

// The fallbacks are values that the check below refuses, so a missing key fails the whole order. A
// speed-up cost of 0 and a time of 0 pass, but a position must be at least 1. After false the
// fields are already overwritten and items_ may hold part of the lines, so the object is not fit
// for use.
bool PLOrdersModel::populate(const WTMap* map) {
    clientId_ = WTMap::getStringValueForKey(map, "cid", "");
    clientMetaId_ = WTMap::getStringValueForKey(map, "meta_id", "");
    publishTime_ = WTMap::getLongLongValueForKey(map, "time", -1);
    coins_ = WTMap::getIntValueForKey(map, "coins", 0);
    xps_ = WTMap::getIntValueForKey(map, "xp", 0);
    speedUpCost_ = WTMap::getIntValueForKey(map, "speedup_cost", -1);
    position_ = WTMap::getIntValueForKey(map, "position", -1);
    name_ = WTMap::getStringValueForKey(map, "order_name", "");
    const auto* items = map ? map->getValueForKey<WTArray>("order_items") : nullptr;
    if (clientId_.empty() || publishTime_ < 0 || coins_ <= 0 || xps_ <= 0 || speedUpCost_ < 0 || position_ < 1 || name_.empty() || !items)
        return false;
    items_ = makeRef<WTArray>();
    for (const auto& entry : *items) {
        const Ref<PLOrderItemModel> item = makeRef<PLOrderItemModel>();
        if (!item->populate(dynamic_cast<const WTMap*>(entry.get()))) return false;
        items_->addValue(item);
    }
    return true;
}

// The caller owns the returned map. template_id is derived from position_ and is not read back by
// populate.
WTMap* PLOrdersModel::getMapR() const {
    auto* map = new WTMap();
    map->setString("template_id", getTemplateNumber());
    map->setString("cid", clientId_);
    map->setLong("time", publishTime_);
    map->setInt("coins", coins_);
    map->setInt("xp", xps_);
    map->setInt("position", position_);
    map->setInt("speedup_cost", speedUpCost_);
    map->setString("order_name", name_);
    map->setString("meta_id", clientMetaId_);
    const Ref<WTArray> items = makeRef<WTArray>();
    for (const auto& item : *items_) items->addValue(Ref<WTMap>::adopt(static_cast<const PLOrderItemModel*>(item.get())->getMapR()));
    map->setKeyValue("order_items", items);
    return map;
}

// Here order_id carries the client id and client_id the saved name, not the catalogue's name, so
// the log does not change with the player's language. The caller owns the map.
WTMap* PLOrdersModel::getLogMapR() const {
    auto* map = new WTMap();
    map->setInt("coins_reward", coins_);
    map->setInt("xp_reward", xps_);
    map->setString("order_id", clientId_);
    map->setString("client_id", name_);
    const Ref<WTArray> items = makeRef<WTArray>();
    for (const auto& item : *items_) items->addValue(Ref<WTMap>::adopt(static_cast<const PLOrderItemModel*>(item.get())->getLogMapR()));
    map->setKeyValue("order_items", items);
    return map;
}

// The saved name stands in when there is no catalogue key or the catalogue does not know it.
std::string PLOrdersModel::getOrderName() const {
    const VGObject* client = clientMetaId_.empty() ? nullptr : VGObject::getObjectForKey(clientMetaId_);
    return client ? client->getName() : name_;
}

// One impossible line is enough; an order without lines is not impossible.
bool PLOrdersModel::isOrderImpossible() const {
    return std::ranges::any_of(
        *items_, [](const auto& item) { return static_cast<const PLOrderItemModel*>(item.get())->isOrderItemImpossible(); });
}

// With a publish time of 1000 and a clock at 940 this gives 60 and the order counts as deleted;
// from 1000 on it is 0 or less and the order is live.
std::int64_t PLOrdersModel::getOrderRemainingTime() const { return publishTime_ - now(); }
