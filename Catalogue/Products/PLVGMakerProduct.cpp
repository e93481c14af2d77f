/*
 * Reads a maker's eleven columns behind the grid product's: slots, recipes, construction, slot
 * prices and boost. populate parses the list columns into objects and checks the prices on the
 * way. A negative speed-up cost or slot price ends in the same INVALID_DATA exit, and the maximum
 * count and boost fields behind it are then not read.
 */
#include "PLVGMakerProduct.h"

#include "PLVGMakerOperations.h"
#include "PLVGSlotsInfo.h"
#include "VGColumns.h"
#include "WTSqliteStatus.h"

#include <algorithm>

PLVGMakerProduct::PLVGMakerProduct() = default;
PLVGMakerProduct::~PLVGMakerProduct() = default;

std::string PLVGMakerProduct::getQueryCols() const {
    return PLVGGridProduct::getQueryCols() +
           ",total_slots,available_slots,operations,construction_time,construction_speedup_cost,makers_type,"
           "slots_info,max_count,_boostUpDuration,_boostUpPrice,_boostUpFactor";
}

void PLVGMakerProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGGridProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, PLVGGridProduct::COLUMNS);
    totalSlots_ = columns.narrow();
    availableSlots_ = columns.narrow();
    operations_ = columns.list<PLVGMakerOperations>();
    constructionTime_ = columns.integer();
    const std::string speedUp = columns.text();
    std::string_view fields = speedUp;
    speedUpCurrency_ = VGUtil::getIntField(fields);
    speedUpCost_ = VGUtil::getIntField(fields);
    // One flag serves two checks: the slots are parsed when the cost passes, and the price test on
    // them reports through the same flag.
    bool valid = speedUpCost_ >= 0;
    if (valid) {
        makersType_ = columns.narrow();
        slots_ = columns.list<PLVGSlotsInfo>([](const PLVGSlotsInfo& slot) { return slot.getPrice() >= 0; }, valid);
    }
    if (!valid) {
        status.setCode(WTSqliteStatus::INVALID_DATA);
        return;
    }
    maxCount_ = columns.narrow();
    // Clamped first, since converting a negative double to unsigned is undefined: -5.0 gives 0,
    // and 12.9 gives 12.
    boostDuration_ = static_cast<unsigned>(std::max(0.0, columns.real()));
    boostPrice_ = columns.integer();
    boostFactor_ = columns.narrow();
}
