// A good that somebody sows or makes: it takes time, which gems shorten.
#pragma once

#include "PLVGStorageOperationProduct.h"

// Overrides the base's zero answers for order rewards, car type, group and processing time with
// values from the row. Code that holds a PLVGStorageOperationProduct pointer gets the real figures
// by virtual call, while the output count and speed-up price need this type.
class PLVGOperationProduct : public PLVGStorageOperationProduct {
public:
    int getOrderRewardCoins() const override { return rewardCoins_; }
    int getOrderRewardXps() const override { return rewardXp_; }
    int getTrainOrderCarType() const override { return carType_; }
    std::string getTrainOrderGroup() const override { return group_; }
    int getProcessingTime() const override { return processingTime_; }
    int getOutputCount() const { return outputCount_; }
    int getSpeedUpCost() const { return speedUpCost_; }
    int getSpeedUpCurrencyType() const { return speedUpCurrency_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    int processingTime_ = 0, speedUpCurrency_ = 0, speedUpCost_ = 0, outputCount_ = 0;
    // These stay 0 on a new object when populate rejects the speed-up cost.
    int rewardXp_ = 0, rewardCoins_ = 0, carType_ = 0;
    std::string group_;
};
