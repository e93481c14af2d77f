// A fruit tree: how long a harvest grows, how many there are, and what clears it afterwards.
#pragma once

#include "PLVGGridProduct.h"

class ObstacleOperation;
class WTArray;

class PLVGTreeProduct : public PLVGGridProduct {
public:
    PLVGTreeProduct();
    ~PLVGTreeProduct() override;
    int getTreeType() const { return treeType_; }
    int getGrowingTime() const { return growingTime_; }
    int getSpeedupCost() const { return speedUpCost_; }
    int getSpeedupCurrencyType() const { return speedUpCurrency_; }
    int getGrowingXP() const { return growingXp_; }
    int getHarvestFrequency() const { return harvestFrequency_; }
    // Borrowed; null when the row has none
    WTArray* getOutput() const { return output_; }
    WTArray* getPolyPoints() const { return polyPoints_; }
    ObstacleOperation* getWitheredOperation() const { return withered_; }
    // Of one harvest: pieces in all, and the fruit's key
    int getOutputCount() const;
    std::string getOutputString() const;
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    int treeType_ = 0, growingTime_ = 0, speedUpCurrency_ = 0;
    std::int16_t speedUpCost_ = 0;
    std::uint16_t growingXp_ = 0, harvestFrequency_ = 0;
    Ref<WTArray> output_, polyPoints_;
    Ref<ObstacleOperation> withered_;
};
