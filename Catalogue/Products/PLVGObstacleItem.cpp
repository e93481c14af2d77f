/*
 * Reads an obstacle's tool, kind, animation flag and outline from the four columns behind the grid
 * item's twelve.
 */
#include "PLVGObstacleItem.h"

#include "ObstacleOperation.h"
#include "PLPoint.h"
#include "VGColumns.h"

PLVGObstacleItem::PLVGObstacleItem() = default;
PLVGObstacleItem::~PLVGObstacleItem() = default;

std::string PLVGObstacleItem::getQueryCols() const {
    return PLVGGridItem::getQueryCols() + ",operations,obstacle_type,is_animatable,poly_points";
}

void PLVGObstacleItem::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGGridItem::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 12);
    // Takes the first entry of the operations column; without one operation_ is left alone, so
    // getOperations returns null on a new object.
    if (const std::string tool = columns.firstEntry(); !tool.empty()) operation_ = makeRef<ObstacleOperation>(tool);
    obstacleType_ = columns.integer();
    animatable_ = columns.flag();
    polyPoints_ = columns.list<PLPoint>();
}
