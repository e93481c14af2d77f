/*
 * Reads a habitat's ten columns behind the grid product's 29 and turns the list columns into
 * arrays of objects. A negative speed-up cost is reported through the status and stops the reading
 * there, so feed, paths, xp, output and sizes are not set.
 */
#include "PLVGHabitantProduct.h"

#include "PLVGContentSize.h"
#include "PLVGFeedInfo.h"
#include "PLVGOutputInfo.h"
#include "PLVGPathPoints.h"
#include "VGColumns.h"
#include "WTSqliteStatus.h"

// Defined here because the header merely forward-declares WTArray, the type its Ref members point
// to.
PLVGHabitantProduct::PLVGHabitantProduct() = default;
PLVGHabitantProduct::~PLVGHabitantProduct() = default;

std::string PLVGHabitantProduct::getQueryCols() const {
    return PLVGGridProduct::getQueryCols() +
           ",animal_count,animal_type,is_fenced,production_time,speedup_cost,feed_info,path_points,production_xp,output,content_size";
}

void PLVGHabitantProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGGridProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, PLVGGridProduct::COLUMNS);
    limitCount_ = columns.narrow(-1);
    animalType_ = columns.narrow();
    fenced_ = columns.flag();
    productionTime_ = columns.integer();
    // The view below points into this string, so it needs a named local; a temporary would be gone
    // before the fields are parsed.
    const std::string speedUp = columns.text();
    std::string_view fields = speedUp;
    // The calls take fields off the front of the same view, so the order matters: currency first,
    // then cost.
    speedUpCurrency_ = static_cast<std::uint16_t>(VGUtil::getIntField(fields));
    speedUpCost_ = VGUtil::getIntField(fields);
    if (speedUpCost_ < 0) {
        status.setCode(WTSqliteStatus::INVALID_DATA);
        return;
    }
    feed_ = columns.list<PLVGFeedInfo>();
    path_ = columns.list<PLVGPathPoints>();
    productionXp_ = columns.narrow();
    output_ = columns.list<PLVGOutputInfo>();
    contentSizes_ = columns.list<PLVGContentSize>();
}
