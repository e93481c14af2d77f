// Fruit and what animals give.
#pragma once

#include "PLVGStorageOperationProduct.h"

// Gives real answers to the five virtual getters for which the storable good returns zero or an
// empty group. populate sets the fields; unlike PLVGOperationProduct, this class has no output
// count and no speed-up price.
class PLVGOutputProducts : public PLVGStorageOperationProduct {
public:
    int getOrderRewardCoins() const override { return rewardCoins_; }
    int getOrderRewardXps() const override { return rewardXp_; }
    int getTrainOrderCarType() const override { return carType_; }
    std::string getTrainOrderGroup() const override { return group_; }
    int getProcessingTime() const override { return processingTime_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    int processingTime_ = 0, rewardXp_ = 0, rewardCoins_ = 0, carType_ = 0;
    std::string group_;
};
