/*
 * Reads a ticket's row in the order of getQueryCols and marks it invalid when its cost is
 * negative.
 */
#include "PLVGTicketItem.h"

#include "VGColumns.h"
#include "VGLoadUtil.h"
#include "WTSqliteStatus.h"

std::string PLVGTicketItem::getQueryCols() const {
    return baseColumns() + "," + VGLoadUtil::getLocalName("description") + ",probability,gems_cost";
}

void PLVGTicketItem::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGItem::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 3);
    description_ = columns.text();
    probability_ = columns.integer();
    // The cast cuts 7.9 to 7 before the sign is checked.
    gemsCost_ = static_cast<int>(columns.real(10));
    if (gemsCost_ < 0) status.setCode(WTSqliteStatus::INVALID_DATA);
}
