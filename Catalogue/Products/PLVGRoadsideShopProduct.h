// The roadside shop: what further places, deleted sales and advertisements cost.
#pragma once

#include "PLVGGridProduct.h"

class WTArray;

class PLVGRoadsideShopProduct : public PLVGGridProduct {
public:
    PLVGRoadsideShopProduct();
    ~PLVGRoadsideShopProduct() override;
    // Borrowed; null when the row has none
    WTArray* getSlotsUnlockInfo() const { return slotsUnlock_; }
    WTArray* getSlotsSocialUnlockInfo() const { return slotsSocialUnlock_; }
    int getSaleDeleteCost() const { return saleDeleteCost_; }
    int getFreeAdTimeInterval() const { return freeAdInterval_; }
    int getFreeAdCost() const { return freeAdCost_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    Ref<WTArray> slotsUnlock_, slotsSocialUnlock_;
    std::int16_t saleDeleteCost_ = 0, freeAdCost_ = 0;
    std::uint16_t freeAdInterval_ = 0;
};
