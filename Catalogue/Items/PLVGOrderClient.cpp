/*
 * Reads the two multipliers from the row in the order in which getQueryCols names them, with 1 as
 * the fallback for each.
 */
#include "PLVGOrderClient.h"

#include "VGColumns.h"

std::string PLVGOrderClient::getQueryCols() const {
    return baseColumns() + ",xp_multiplier,coin_multiplier";
}

void PLVGOrderClient::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGItem::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 3);
    xpMultiplier_ = columns.real(1);
    coinMultiplier_ = columns.real(1);
}
