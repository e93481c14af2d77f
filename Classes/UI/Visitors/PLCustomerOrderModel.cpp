/*
 * Holds a customer's order and converts it from and to a keyed map. populate and getMapR use the
 * same keys, so a key changed in one must be changed in the other, or the field falls back to its
 * default when read again.
 */
#include "PLCustomerOrderModel.h"

#include "WTMap.h"

#include <utility>

PLCustomerOrderModel::PLCustomerOrderModel(
    std::string clientId, std::string item, std::string message, pl_kCustomerAvatarType avatar, int quantity, int coins, int xps)
    : cid_(std::move(clientId)), itemId_(std::move(item)), message_(std::move(message)), avatar_(avatar), coins_(coins), xps_(xps),
      quantity_(quantity) {}

bool PLCustomerOrderModel::populate(const WTMap* map) {
    cid_ = WTMap::getStringValueForKey(map, "cid", "");
    itemId_ = WTMap::getStringValueForKey(map, "item_meta_id", "");
    // On failure both ids are already overwritten while the other fields keep their old values.
    if (cid_.empty() || itemId_.empty()) return false;
    // The number is not checked against the enum, so users of the avatar must cope with others.
    avatar_ = static_cast<pl_kCustomerAvatarType>(WTMap::getIntValueForKey(map, "avatarType", 0));
    message_ = WTMap::getStringValueForKey(map, "customerMessage", "");
    coins_ = WTMap::getIntValueForKey(map, "coins", 0);
    xps_ = WTMap::getIntValueForKey(map, "xp", 0);
    quantity_ = WTMap::getIntValueForKey(map, "quantity", 0);
    return true;
}

WTMap* PLCustomerOrderModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setInt("xp", xps_);
    map->setInt("coins", coins_);
    map->setInt("quantity", quantity_);
    map->setInt("avatarType", avatar_);
    map->setString("cid", cid_);
    map->setString("item_meta_id", itemId_);
    map->setString("customerMessage", message_);
    return map.detach();
}
