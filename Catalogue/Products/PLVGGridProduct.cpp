/*
 * Extends the shop product's row with eleven columns for footprint, anchor, permissions and state
 * count. The base reads first, then a new cursor starts behind its columns, so the reads must
 * follow the order of the select list.
 */
#include "PLVGGridProduct.h"

#include "VGColumns.h"

std::string PLVGGridProduct::getQueryCols() const {
    return PLVGProduct::getQueryCols() +
           ",width,height,pos_x,pos_y,anchor_x,anchor_y,is_rotatable,is_animatable,is_movable,is_deletable,total_states";
}

void PLVGGridProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGProduct::populate(manager, row, status, parent, extra);
    // Starts at 18; the eleven reads below end at 29, where the subclasses go on.
    VGColumns columns(row, PLVGProduct::COLUMNS);
    width_ = columns.narrow();
    height_ = columns.narrow();
    positionX_ = columns.narrow();
    positionY_ = columns.narrow();
    anchorX_ = static_cast<float>(columns.real());
    anchorY_ = static_cast<float>(columns.real());
    rotatable_ = columns.flag();
    animatable_ = columns.flag();
    movable_ = columns.flag();
    deletable_ = columns.flag();
    totalStates_ = columns.narrow();
}
