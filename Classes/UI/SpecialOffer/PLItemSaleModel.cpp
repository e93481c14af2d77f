#include "PLItemSaleModel.h"

#include "Game.h"
#include "PLDeltaManager.h"
#include "PLTypes.h"
#include "PLUtil.h"
#include "VGBuyBucket.h"
#include "VGProduct.h"
#include "WTMap.h"

#include <algorithm>
#include <limits>

namespace {

constexpr int SALE_LONG_OVER = 10;                         // seconds by which a sale that was used lies in the past

int wholeCoins(double amount) { return static_cast<int>(std::clamp<double>(amount, 0, std::numeric_limits<int>::max())); }

}

void PLItemSaleModel::populate(const WTMap* map) {
    cid_ = WTMap::getStringValueForKey(map, "cid", "");
    itemId_ = WTMap::getStringValueForKey(map, "item_meta_id", "");
    quantity_ = wholeCoins(WTMap::getDoubleValueForKey(map, "quantity", 0));
    discount_ = wholeCoins(WTMap::getDoubleValueForKey(map, "discount", 0));
    lastSeenAt_ = WTMap::getLongLongValueForKey(map, "last_seen_at", NOT_SEEN);
    duration_ = WTMap::getIntValueForKey(map, "offer_duration", 0);
    windowEnd_ = WTMap::getLongLongValueForKey(map, "master_expire_time", 0);
}

WTMap* PLItemSaleModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setString("cid", cid_);
    map->setString("item_meta_id", itemId_);
    map->setInt("quantity", quantity_);
    map->setInt("discount", discount_);
    map->setLong("last_seen_at", lastSeenAt_);
    map->setInt("offer_duration", duration_);
    map->setLong("master_expire_time", windowEnd_);
    return map.detach();
}

std::int64_t PLItemSaleModel::getOfferRemainingTime() const { return std::max<std::int64_t>(0, lastSeenAt_ + duration_ - now()); }

bool PLItemSaleModel::isForgotten() const { return lastSeenAt_ == NOT_SEEN && windowEnd_ + duration_ < now(); }

// A discount above 100 would pay the player.
bool PLItemSaleModel::isActive() const {
    if (quantity_ <= 0 || discount_ <= 0 || discount_ > 100 || itemId_.empty() || duration_ <= 0 || windowEnd_ <= 0) return false;
    return lastSeenAt_ == NOT_SEEN ? !isForgotten() : getOfferRemainingTime() > 0;
}

void PLItemSaleModel::record() { PLDeltaManager::sharedDeltaManager(true)->addObject(this, kObjectItemSale); }

void PLItemSaleModel::startOfferTime() {
    lastSeenAt_ = now();
    record();
}

void PLItemSaleModel::acceptOffer() {
    lastSeenAt_ = now() - duration_ - SALE_LONG_OVER;
    record();
}

void PLItemSaleModel::updateOfferValues(std::int64_t windowEnd, int duration, const std::string& item, int quantity, int discount, const std::string& platform) {
    windowEnd_ = windowEnd;
    duration_ = duration;
    itemId_ = item;
    quantity_ = quantity;
    discount_ = discount;
    cid_ = platform;
    lastSeenAt_ = NOT_SEEN;
    record();
}

PLItemSaleModel::Price PLItemSaleModel::getPrice() const {
    Price price{VGObject::get<VGProduct>(itemId_)};
    if (!price.product) return price;
    price.currency = PLUtil::getBuyCurrencyType(price.product);
    const VGBuyBucket* bucket = price.product->getBuyBucketForCurrency(price.currency);
    const float unit = bucket ? static_cast<float>(bucket->getAmount()) : 0;
    price.regular = wholeCoins(static_cast<double>(unit) * quantity_);
    price.reduced = wholeCoins(static_cast<float>(quantity_) * PLUtil::getSalePrice(unit, static_cast<float>(discount_)));
    return price;
}
