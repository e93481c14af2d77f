/*
 * Reads a visitor's row in the column order of getQueryCols; speed, interval, success rate and
 * multiplier each pass 1 as fallback, which matches the defaults in the header.
 */
#include "PLVGNpcVisitor.h"

#include "VGColumns.h"
#include "VGLoadUtil.h"

std::string PLVGNpcVisitor::getQueryCols() const {
    return baseColumns() + "," + VGLoadUtil::getLocalName("dialog_text") + ",walking_speed,idle_interval,success_rate,coin_multiplier";
}

void PLVGNpcVisitor::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGItem::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 3);
    dialogText_ = columns.text();
    walkingSpeed_ = columns.real(1);
    idleInterval_ = columns.real(1);
    successRate_ = columns.integer(1);
    coinMultiplier_ = columns.real(1);
}
