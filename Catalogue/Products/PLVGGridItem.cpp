/*
 * Selects and reads the nine columns that place an item on the grid, behind the three of VGItem.
 * Subclasses start reading at column 12, so a column added here shifts their start index too.
 */
#include "PLVGGridItem.h"

#include "VGColumns.h"

std::string PLVGGridItem::getQueryCols() const {
    return VGItem::getQueryCols() + ",type,width,height,pos_x,pos_y,anchor_x,anchor_y,content_width_,content_height_";
}

void PLVGGridItem::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGItem::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 3);
    type_ = columns.integer();
    width_ = columns.integer();
    height_ = columns.narrow();
    positionX_ = columns.narrow();
    positionY_ = columns.narrow();
    anchorX_ = static_cast<float>(columns.real());
    anchorY_ = static_cast<float>(columns.real());
    contentWidth_ = columns.integer();
    contentHeight_ = columns.integer();
}
