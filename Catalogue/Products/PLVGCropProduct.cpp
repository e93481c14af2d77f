/*
 * Adds the number of states to an operation product.
 */
#include "PLVGCropProduct.h"

#include "VGColumns.h"

std::string PLVGCropProduct::getQueryCols() const {
    return PLVGOperationProduct::getQueryCols() + ",total_states";
}

void PLVGCropProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGOperationProduct::populate(manager, row, status, parent, extra);
    // total_states is read at index 24, directly behind the base's columns 0 to 23.
    VGColumns columns(row, 24);
    totalStates_ = static_cast<std::int16_t>(columns.integer());
}
