/*
 * Keeps the discounted sale of one good through its life. updateOfferValues() sets it up as
 * unseen, populate() and getMapR() carry it through the saved game, and isActive() judges it by
 * its window until it is seen and by its own remaining time after that. getPrice() works out the
 * cost from the catalogue on each call.
 */
#include "PLItemSaleModel.h"

#include "PLUtil.h"
#include "VGBuyBucket.h"
#include "VGProduct.h"
#include "WTMap.h"

void PLItemSaleModel::populate(const WTMap* map) {
    PLPlatformOffer::populate(map);
    itemId_ = WTMap::getStringValueForKey(map, "item_meta_id", "");
    quantity_ = PLUtil::getWholeAmount(WTMap::getDoubleValueForKey(map, "quantity", 0));
}

WTMap* PLItemSaleModel::getMapR() const {
    WTMap* map = PLPlatformOffer::getMapR();
    map->setString("item_meta_id", itemId_);
    map->setInt("quantity", quantity_);
    return map;
}

bool PLItemSaleModel::isForgotten() const { return lastSeenAt_ == NOT_SEEN && PLUtil::getRemainingTime(windowEnd_, duration_) < 0; }

// A discount above 100 would pay the player.
bool PLItemSaleModel::isActive() const {
    if (quantity_ <= 0 || discount_ <= 0 || discount_ > 100 || itemId_.empty() || duration_ <= 0 || windowEnd_ <= 0) return false;
    return lastSeenAt_ == NOT_SEEN ? !isForgotten() : getOfferRemainingTime() > 0;
}

void PLItemSaleModel::updateOfferValues(std::int64_t windowEnd, int duration, const std::string& item, int quantity,
                                        int discount, const std::string& platform) {
    // The good and its quantity are assigned before set(), so that set() already finds the new
    // values in the record.
    itemId_ = item;
    quantity_ = quantity;
    set(platform, NOT_SEEN, windowEnd, duration, discount);
}

PLItemSaleModel::Price PLItemSaleModel::getPrice() const {
    Price price{VGObject::get<VGProduct>(itemId_)};
    if (!price.product) return price;
    price.currency = PLUtil::getBuyCurrencyType(price.product);
    const VGBuyBucket* bucket = price.product->getBuyBucketForCurrency(price.currency);
    const double unit = bucket ? bucket->getAmount() : 0;
    // Rounding comes after the multiplication, so fractions of a unit price count: 2.5 for one
    // makes 5 for two.
    price.regular = PLUtil::getWholeAmount(unit * quantity_);
    price.reduced = PLUtil::getWholeAmount(PLUtil::getSalePrice(unit, discount_) * quantity_);
    return price;
}
