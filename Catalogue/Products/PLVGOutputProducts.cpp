/*
 * Reads five columns behind the seventeen of the storable good: processing time, two order
 * rewards, car type and group. No check is added here, so an INVALID_DATA status comes from the
 * base classes.
 */
#include "PLVGOutputProducts.h"

#include "VGColumns.h"

std::string PLVGOutputProducts::getQueryCols() const {
    return PLVGStorageOperationProduct::getQueryCols() +
           ",processing_time,order_reward_xp_,order_reward_coins_,train_order_car_type_,train_order_group_";
}

void PLVGOutputProducts::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGStorageOperationProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 17);
    processingTime_ = columns.integer();
    rewardXp_ = columns.integer();
    rewardCoins_ = columns.integer();
    carType_ = columns.integer();
    group_ = columns.text();
}
