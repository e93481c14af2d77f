/*
 * Reads six JSON columns into maps, in the order in which getQueryCols names them, and marks the
 * row invalid when one of three prices is negative.
 */
#include "PLVGGameConstants.h"

#include "VGColumns.h"
#include "WTMap.h"
#include "WTSqliteStatus.h"

PLVGGameConstants::PLVGGameConstants() = default;
PLVGGameConstants::~PLVGGameConstants() = default;

std::string PLVGGameConstants::getQueryCols() const {
    return baseColumns() + ",npc_constants,invite_constants,rate_us_constants,train_order_constants,peddler_constants,mine_constants";
}

void PLVGGameConstants::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGItem::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 3);
    npc_ = columns.map("{}");
    invite_ = columns.map("{}");
    rateUs_ = columns.map("{}");
    // Each of the last three holds a price that must not be negative.
    const std::pair<Ref<WTMap>*, const char*> priced[] = {
        {&trainOrder_, "train_shortcut_cost"}, {&peddler_, "special_order_cost"}, {&mine_, "speed_up_cost"}};
    for (const auto& [map, cost] : priced) {
        *map = columns.map("{}");
        // An absent map or a missing price, read as 0, passes. The map is already stored at this
        // point, so an item marked invalid still holds it, and the maps after it are not read.
        if (!*map || WTMap::getIntValueForKey(*map, cost, 0) >= 0) continue;
        status.setCode(WTSqliteStatus::INVALID_DATA);
        return;
    }
}
