// A maker: its recipes, its places and what further ones cost.
#pragma once

#include "PLVGGridProduct.h"

// Stores the maker's own columns on top of the grid product and serves them through getters that
// do no work. The operations and slot lists are owned through Ref and lent as raw pointers, so a
// caller must not keep them longer than the product does. On a new object whose row is rejected,
// the maximum count and the boost fields are still zero.
class WTArray;

class PLVGMakerProduct : public PLVGGridProduct {
public:
    PLVGMakerProduct();
    ~PLVGMakerProduct() override;
    int getTotalSlots() const { return totalSlots_; }
    int getAvailableSlots() const { return availableSlots_; }
    int getConstructionTime() const { return constructionTime_; }
    int getConstructionSpeedupCost() const { return speedUpCost_; }
    int getConstructionSpeedupCostType() const { return speedUpCurrency_; }
    int getMakersType() const { return makersType_; }
    int getMaxCount() const { return maxCount_; }
    unsigned getBoostUpDuration() const { return boostDuration_; }
    int getBoostUpPrice() const { return boostPrice_; }
    int getBoostUpFactor() const { return boostFactor_; }
    // Borrowed; null when the row has none
    WTArray* getOperations() const { return operations_; }
    WTArray* getSlotsInfo() const { return slots_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    std::uint16_t totalSlots_ = 0, availableSlots_ = 0, makersType_ = 0, maxCount_ = 0, boostFactor_ = 0;
    int constructionTime_ = 0, speedUpCurrency_ = 0, speedUpCost_ = 0, boostPrice_ = 0;
    // Unsigned, so populate clamps the value before storing it.
    unsigned boostDuration_ = 0;
    Ref<WTArray> operations_, slots_;
};
