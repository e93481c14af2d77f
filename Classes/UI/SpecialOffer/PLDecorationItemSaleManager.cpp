/*
 * Keeps a table from an item's key to its sale and works out the reduced price when one is asked
 * for. The first question loads the table. A null table_ means that sales are switched off, an
 * empty one that they are on with nothing listed. Times and rates are checked at each question and
 * not while loading, so a sale begins and ends without a reload.
 */
#include "PLDecorationItemSaleManager.h"

#include "Game.h"
#include "PLDecorationItemSaleMeta.h"
#include "PLDecorationItemSaleModel.h"
#include "PLGameConstants.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTString.h"

PLDecorationItemSaleManager::PLDecorationItemSaleManager() = default;
PLDecorationItemSaleManager::~PLDecorationItemSaleManager() = default;

// The game state may be older than the configuration, so the table is read when the first price is asked for.
void PLDecorationItemSaleManager::loadOnce() {
    const WTMap* configuration = loaded_ ? nullptr : PLGameConstants::sharedGameConstants(true)->getDecorationSaleMap();
    // loaded_ stays false while there is no configuration, so the next question tries again.
    if (!configuration) return;
    loaded_ = true;
    loadFromServer(configuration);
}

void PLDecorationItemSaleManager::loadFromServer(const WTMap* configuration) {
    // Dropped first, so that a configuration that switches the sales off leaves no old prices
    // behind.
    table_ = nullptr;
    if (configuration->count() == 0 || !WTMap::getBoolValueForKey(configuration, "enable_all_sales", false)) return;
    table_ = makeRef<WTMap>();
    const auto* groups = configuration->getValueForKey<WTMap>("sale_groups");
    if (!groups) return;
    for (const auto& [name, value] : *groups) {
        const auto* group = dynamic_cast<const WTMap*>(value.get());
        const auto* keys = group ? group->getValueForKey<WTArray>("items_meta_key") : nullptr;
        if (!keys || !WTMap::getBoolValueForKey(group, "is_sale_enable", false)) continue;
        for (const auto& entry : *keys) {
            const auto* key = dynamic_cast<const WTString*>(entry.get());
            if (!key) continue;
            const auto sale = makeRef<PLDecorationItemSaleMeta>();
            // Missing values become ones that getValidDecoSaleModelForKeyR can judge: a rate of -1
            // is below 1, and an end of -99 is long past. A start of -99 counts as begun.
            sale->populate(key->getValue(), WTMap::getIntValueForKey(group, "discount_rate", -1),
                WTMap::getLongLongValueForKey(group, "start_time", -99), WTMap::getLongLongValueForKey(group, "end_time", -99));
            table_->set(key->getValue(), sale);
        }
    }
}

bool PLDecorationItemSaleManager::isDecoSaleAvailable() {
    loadOnce();
    return table_;
}

PLDecorationItemSaleModel* PLDecorationItemSaleManager::getValidDecoSaleModelForKeyR(const std::string& key, int price) {
    loadOnce();
    const auto* sale = table_ ? table_->getValueForKey<PLDecorationItemSaleMeta>(key) : nullptr;
    const std::int64_t now = ::now();
    // Both ends are excluded: a sale from 100 to 200 holds from 101 to 199.
    if (!sale || sale->getStartTime() >= now || now >= sale->getEndTime()) return nullptr;
    const int rate = sale->getDiscountRate();
    if (rate < 1 || rate > 100) return nullptr;       // it would raise the price, or pay the player
    // Multiplied in 64 bits, as price times rate may not fit an int. The saving is rounded down,
    // so a price of 99 at 15 percent saves 14 and becomes 85.
    const auto saved = static_cast<int>(static_cast<std::int64_t>(price) * rate / 100);
    Ref<PLDecorationItemSaleModel> offer = makeRef<PLDecorationItemSaleModel>();
    offer->populate(key, price - saved, rate);
    // detach hands the reference over to the caller, who has to release it.
    return offer.detach();
}

void PLDecorationItemSaleManager::setPendingDecoSaleItem(PLDecorationItemSaleModel* sale) { pending_ = sale; }
