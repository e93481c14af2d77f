// A good that can be stored, sold and delivered.
#pragma once

#include "VGProduct.h"

class PLVGStorageOperationProduct : public VGProduct {
public:
    int getStorageType() const { return storageType_; }        // 1 barn, 2 silo
    int getMinSellPrice() const { return minSellPrice_; }
    int getDefaultSellPrice() const { return defaultSellPrice_; }
    int getMaxSellPrice() const { return maxSellPrice_; }
    int getSellPriceCountFactor() const { return sellPriceCountFactor_; }
    // The most that a player may ask for so many at his stall.
    int getMaxSellPriceFor(int count) const { return count * maxSellPrice_ + sellPriceCountFactor_ * (count - 1); }
    int getSellPriceType() const { return sellPriceType_; }
    const std::string& getDescription() const { return description_; }
    int getCompletionXp() const { return completionXp_; }
    // What it brings in orders, and how long it takes; tools have none of it
    virtual int getOrderRewardCoins() const { return 0; }
    virtual int getOrderRewardXps() const { return 0; }
    virtual int getTrainOrderCarType() const { return 0; }
    virtual std::string getTrainOrderGroup() const { return {}; }
    virtual int getProcessingTime() const { return 0; }
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    int storageType_ = 1, sellPriceType_ = 0, minSellPrice_ = 0, defaultSellPrice_ = 0, maxSellPrice_ = 0;
    int sellPriceCountFactor_ = 0, completionXp_ = 0;
    std::string description_;
};
