/*
 * Turns one shop place into a map for the saved game and the network, and back. The map version of
 * populate and getMapR share their keys, so a key must be changed in both or saved sales become
 * unreadable. A new sale is built by the constructor, while the other populate copies a known sale
 * onto an existing place, as when a purchase is undone.
 */
#include "PLShopSlotModel.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLRoadSideShopManager.h"
#include "PLRoadsideShop.h"
#include "PLUser.h"
#include "VGProduct.h"
#include "WTMap.h"

#include <utility>

PLShopSlotModel::PLShopSlotModel(std::string cid, std::string metaId, int position, int quantity, int price, pl_kShopSlotStatus status,
                                 std::int64_t createdAt, std::string facebookId)
    : metaId_(std::move(metaId)), cid_(std::move(cid)), facebookId_(std::move(facebookId)), createdAt_(createdAt),
      price_(static_cast<std::uint32_t>(price)), position_(static_cast<std::uint16_t>(position)),
      quantity_(static_cast<std::uint16_t>(quantity)), status_(status) {
    // Without a good there is nothing to look up, and the level stays 0; the same holds for a good
    // that the catalogue doesn't know.
    if (metaId_.empty()) return;
    if (const auto* product = VGObject::get<VGProduct>(metaId_)) itemLevel_ = static_cast<std::uint16_t>(product->getVisibleFromLevel());
}

bool PLShopSlotModel::populate(const WTMap* map) {
    const auto number = [map](const char* key) { return WTMap::getIntValueForKey(map, key, -1); };
    metaId_ = WTMap::getStringValueForKey(map, "meta_id", "");
    if (metaId_.empty()) return false;
    position_ = static_cast<std::uint16_t>(number("position"));
    const int price = number("price");
    // Tested while still signed: once cast to the unsigned field, -1 would be 4294967295 and no
    // longer stand out as missing. The level below is handled in the same way.
    if (price == -1) return false;
    price_ = static_cast<std::uint32_t>(price);
    cid_ = WTMap::getStringValueForKey(map, "cid", "");
    if (cid_.empty()) return false;
    facebookId_ = WTMap::getStringValueForKey(map, "facebook_id", "");
    const int level = number("unlock_level");
    if (level == -1) return false;
    itemLevel_ = static_cast<std::uint16_t>(level);
    quantity_ = static_cast<std::uint16_t>(number("quantity"));
    createdAt_ = WTMap::getLongLongValueForKey(map, "created_at", -1);
    // A missing time doesn't spoil the sale; it is read as 0.
    if (createdAt_ == -1) createdAt_ = 0;
    status_ = static_cast<pl_kShopSlotStatus>(WTMap::getIntValueForKey(map, "status", 0));
    // Status 4, on sale, ends here with true; a missing status was read as 0 and gives false. Only
    // status 3, sold, goes on to the buyer, whose id is required while the names may be empty.
    if (status_ != kShopSlotSold) return status_ != 0;
    buyerId_ = WTMap::getStringValueForKey(map, "buyer_id", "");
    if (buyerId_.empty()) return false;
    buyerName_ = WTMap::getStringValueForKey(map, "buyer_name", "");
    buyerFacebookId_ = WTMap::getStringValueForKey(map, "buyer_facebook_id", "");
    return true;
}

bool PLShopSlotModel::populate(const PLShopSlotModel* sale) {
    price_ = sale->price_;
    metaId_ = sale->metaId_;
    status_ = sale->status_;
    // The position is copied, too, so the caller must choose the place with that same index, as
    // undo does.
    position_ = sale->position_;
    quantity_ = sale->quantity_;
    cid_ = sale->cid_;
    itemLevel_ = sale->itemLevel_;
    createdAt_ = sale->createdAt_;
    return true;
}

WTMap* PLShopSlotModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    // Shop and user name come from the current game and not from the sale, so the map must be made
    // while the right farm is loaded.
    const PLRoadsideShop* shop = PLRoadSideShopManager::getRoadSideShopModel();
    map->setString("meta_id", metaId_);
    map->setInt("price", static_cast<int>(price_));
    map->setString("cid", cid_);
    map->setInt("position", position_);
    map->setInt("unlock_level", itemLevel_);
    map->setInt("quantity", quantity_);
    map->setInt("status", status_);
    map->setLong("created_at", createdAt_);
    // Goes through the getter: a sale that names no seller is written with the player's own id and
    // carries it when read back.
    map->setString("facebook_id", getFacebookId());
    map->setString("shop_id", shop ? shop->getClientId() : "");
    map->setString("user_name", game()->getUser()->getUserName());
    if (status_ == kShopSlotSold) {                   // without its buyer a sold place could not be read again
        map->setString("buyer_id", buyerId_);
        map->setString("buyer_name", buyerName_);
        map->setString("buyer_facebook_id", buyerFacebookId_);
    }
    // The caller receives the reference and must release or adopt it.
    return map.detach();
}

std::string PLShopSlotModel::getFacebookId() const {
    return facebookId_.empty() ? game()->getUser()->getFacebookId() : facebookId_;
}
