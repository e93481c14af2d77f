/*
 * Adds two flags to a grid product; they are read in the order the query names them, from the
 * first index after the base's columns.
 */
#include "PLVGDecorationProduct.h"

#include "VGColumns.h"

std::string PLVGDecorationProduct::getQueryCols() const {
    return PLVGGridProduct::getQueryCols() + ",movable_to_inventory,is_fence";
}

void PLVGDecorationProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGGridProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, PLVGGridProduct::COLUMNS);
    movableToInventory_ = columns.flag();
    fence_ = columns.flag();
}
