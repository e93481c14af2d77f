/*
 * Adds one column, type, at index 17, behind eleven columns of VGProduct and six of
 * PLVGStorageOperationProduct.
 */
#include "PLVGObstacleProduct.h"

#include "VGColumns.h"

std::string PLVGObstacleProduct::getQueryCols() const {
    return PLVGStorageOperationProduct::getQueryCols() + ",type";
}

void PLVGObstacleProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGStorageOperationProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 17);
    type_ = columns.narrow();
}
