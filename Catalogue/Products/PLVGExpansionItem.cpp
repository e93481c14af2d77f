/*
 * Appends five columns to the grid item's select list and reads them back in the same order, after
 * the base has filled its own fields.
 */
#include "PLVGExpansionItem.h"

#include "PLVGOperationInformation.h"
#include "VGColumns.h"
#include "VGLoadUtil.h"

PLVGExpansionItem::PLVGExpansionItem() = default;
PLVGExpansionItem::~PLVGExpansionItem() = default;

std::string PLVGExpansionItem::getQueryCols() const {
    return PLVGGridItem::getQueryCols() + ",min_version,unlock_info,unlock_level," + VGLoadUtil::getLocalName("description") + ",xp";
}

void PLVGExpansionItem::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGGridItem::populate(manager, row, status, parent, extra);
    // Columns 0 to 11 belong to the bases: three from VGItem and nine from PLVGGridItem.
    VGColumns columns(row, 12);
    minVersion_ = columns.integer();
    unlock_ = columns.list<PLVGOperationInformation>();
    unlockLevel_ = columns.integer();
    description_ = columns.text();
    xp_ = columns.integer();
}
