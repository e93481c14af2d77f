/*
 * Turns the terms of a mega sale into fields and back, for the server's configuration and for the
 * map of a running sale alike.
 */
#include "PLMegaSaleMeta.h"

#include "WTMap.h"

static constexpr int MOST_ITEMS = 11;

void PLMegaSaleMeta::populate(const WTMap* terms, int kindIfMissing) {
    if (!terms || terms->count() == 0) return;
    enabled_ = WTMap::getBoolValueForKey(terms, "isEnabled", true);
    gems_ = WTMap::getIntValueForKey(terms, "gems", -1);
    coins_ = WTMap::getIntValueForKey(terms, "coins", -1);
    type_ = WTMap::getIntValueForKey(terms, "offer_type", kindIfMissing);
    price_ = WTMap::getDoubleValueForKey(terms, "price", -1);
    level_ = WTMap::getIntValueForKey(terms, "level_required", 4);
    // A second call must not append. Empty places are kept, so the index follows the key:
    // items_[0] is item_1 and items_[10] is item_11.
    items_.clear();
    for (int i = 1; i <= MOST_ITEMS; ++i) items_.push_back(WTMap::getStringValueForKey(terms, "item_" + std::to_string(i), ""));
    product_ = WTMap::getStringValueForKey(terms, "bundleId", "");
    duration_ = WTMap::getLongValueForKey(terms, "duration", -1);
}

// The enabled flag and the level are not written, so a sale read back has them at true and 4.
void PLMegaSaleMeta::write(WTMap* to) const {
    to->setInt("gems", gems_);
    to->setInt("coins", coins_);
    to->setInt("offer_type", type_);
    to->setDouble("price", price_);
    for (std::size_t i = 0; i < items_.size(); ++i) to->setString("item_" + std::to_string(i + 1), items_[i]);
    to->setString("bundleId", product_);
    to->setLong("duration", duration_);
}
