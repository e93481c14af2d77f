/*
 * Reads a tree's catalogue row into fields and answers questions about one harvest from them. The
 * columns are read by position, so populate must follow the order of getQueryCols exactly, after
 * the columns of the base class.
 */
#include "PLVGTreeProduct.h"

#include "ObstacleOperation.h"
#include "PLPoint.h"
#include "PLVGOutputInfo.h"
#include "VGColumns.h"
#include "WTSqliteStatus.h"

PLVGTreeProduct::PLVGTreeProduct() = default;
PLVGTreeProduct::~PLVGTreeProduct() = default;

std::string PLVGTreeProduct::getQueryCols() const {
    return PLVGGridProduct::getQueryCols() +
           ",growing_time,speedup_cost,growing_xp,harvest_frequency,output,withered_operation,poly_points,tree_type";
}

void PLVGTreeProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGGridProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, PLVGGridProduct::COLUMNS);
    growingTime_ = columns.integer();
    const std::string speedUp = columns.firstEntry();
    std::string_view fields = speedUp;
    // Each getIntField takes the next field off the front of `fields`, so the currency has to be
    // read before the cost.
    speedUpCurrency_ = VGUtil::getIntField(fields);
    speedUpCost_ = static_cast<std::int16_t>(VGUtil::getIntField(fields));
    // A negative cost marks the row as invalid, and the fields after it keep their defaults.
    if (speedUpCost_ < 0) {
        status.setCode(WTSqliteStatus::INVALID_DATA);
        return;
    }
    growingXp_ = columns.narrow();
    harvestFrequency_ = columns.narrow();
    output_ = columns.list<PLVGOutputInfo>();
    if (const std::string tool = columns.firstEntry(); !tool.empty()) withered_ = makeRef<ObstacleOperation>(tool);
    polyPoints_ = columns.list<PLPoint>();
    treeType_ = columns.integer();
}

int PLVGTreeProduct::getOutputCount() const {
    std::uint16_t count = 0;
    // A null list ends the loop at once and gives 0.
    for (std::size_t i = 0; output_ && i < output_->count(); ++i)
        count = static_cast<std::uint16_t>(count + output_->getValueAtIndex<PLVGOutputInfo>(i)->getQuantity());
    return count;
}

std::string PLVGTreeProduct::getOutputString() const {
    // The last entry of the list names the fruit; without entries the key is empty.
    return output_ && output_->count() > 0 ? output_->getValueAtIndex<PLVGOutputInfo>(output_->count() - 1)->getId() : "";
}
