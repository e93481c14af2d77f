/*
 * Extends the operation product with its inputs and parent key.
 */
#include "PLVGBarnProduct.h"

#include "PLVGInputInfo.h"
#include "VGColumns.h"

PLVGBarnProduct::PLVGBarnProduct() = default;
PLVGBarnProduct::~PLVGBarnProduct() = default;

std::string PLVGBarnProduct::getQueryCols() const {
    return PLVGOperationProduct::getQueryCols() + ",input,parent_key";
}

void PLVGBarnProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGOperationProduct::populate(manager, row, status, parent, extra);
    // The base query must yield exactly 24 columns, 0 to 23: input is then 24, parent_key 25.
    VGColumns columns(row, 24);
    input_ = columns.list<PLVGInputInfo>();
    parentKey_ = columns.text();
}
