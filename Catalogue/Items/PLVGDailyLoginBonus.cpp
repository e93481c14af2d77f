/*
 * Names the columns of the wheel's row and reads them back in that same order, so a change to
 * getQueryCols needs the matching change in populate.
 */
#include "PLVGDailyLoginBonus.h"

#include "VGColumns.h"
#include "WTSqliteStatus.h"

#include <algorithm>

PLVGDailyLoginBonus::PLVGDailyLoginBonus() = default;
PLVGDailyLoginBonus::~PLVGDailyLoginBonus() = default;

std::string PLVGDailyLoginBonus::getQueryCols() const {
    return baseColumns() + ",premium_plays_day,number_of_goods_items,number_of_tools_items,number_of_expansion_items,number_of_gems_items,"
           "number_of_coins_items,prob_goods,prob_tools,prob_expansions,prob_gems,prob_coins,coin_base_amount,coin_rand_min,"
           "coin_rand_max,gems_amount,premium_cost_list";
}

void PLVGDailyLoginBonus::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGItem::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 3);
    for (int& number : numbers_) number = columns.integer();
    coinsMinRand_ = columns.real();
    coinsMaxRand_ = columns.real();
    gems_ = columns.array("[]");
    costs_ = columns.array("[]");
    // A row with one negative cost is marked invalid; an absent list passes.
    for (std::size_t i = 0; costs_ && i < costs_->count(); ++i) {
        if (costs_->getIntValueAtIndex(i, 0) >= 0) continue;
        status.setCode(WTSqliteStatus::INVALID_DATA);
        return;
    }
}

int PLVGDailyLoginBonus::valueAt(const WTArray* list, int index) {
    // Leaves before the clamp, whose upper bound would be -1 for an empty list.
    if (!list || list->count() == 0) return 0;
    const auto last = static_cast<int>(list->count()) - 1;
    // With three entries, index 5 reads entry 2 and index -1 reads entry 0.
    return list->getIntValueAtIndex(static_cast<std::size_t>(std::clamp(index, 0, last)), 0);
}
