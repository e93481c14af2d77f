/*
 * Extends a storable good with processing time, speed-up price, output count and order rewards,
 * seven columns from index 17.
 */
#include "PLVGOperationProduct.h"

#include "VGColumns.h"
#include "WTSqliteStatus.h"

std::string PLVGOperationProduct::getQueryCols() const {
    return PLVGStorageOperationProduct::getQueryCols() + ",processing_time,speedup_cost,output_count,"
        "order_reward_xp_,order_reward_coins_,train_order_car_type_,train_order_group_";
}

void PLVGOperationProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGStorageOperationProduct::populate(manager, row, status, parent, extra);
    // The start index is fixed, so an early return in the base after a bad sell price does not
    // shift these columns.
    VGColumns columns(row, 17);
    processingTime_ = columns.integer();
    const std::string speedUp = columns.text();
    std::string_view fields = speedUp;
    speedUpCurrency_ = VGUtil::getIntField(fields);
    speedUpCost_ = VGUtil::getIntField(fields);
    // Currency and cost are already stored; returning here leaves the output count, rewards, car
    // type and group unread.
    if (speedUpCost_ < 0) {
        status.setCode(WTSqliteStatus::INVALID_DATA);
        return;
    }
    outputCount_ = columns.integer();
    rewardXp_ = columns.integer();
    rewardCoins_ = columns.integer();
    carType_ = columns.integer();
    group_ = columns.text();
}
