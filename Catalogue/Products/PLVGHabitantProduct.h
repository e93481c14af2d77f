// A habitat: which animals it takes, what they eat and what they give.
#pragma once

#include "PLVGGridProduct.h"

// Stores what populate reads beyond the grid product and hands it out unchanged. The four lists
// are owned here, and callers get raw pointers to use while the product keeps them. Fields behind
// the speed-up cost keep their defaults when a row is rejected, so look at the status first.
class WTArray;

class PLVGHabitantProduct : public PLVGGridProduct {
public:
    PLVGHabitantProduct();
    ~PLVGHabitantProduct() override;
    int getLimitCount() const { return limitCount_; }
    int getAnimalType() const { return animalType_; }
    bool getIsFenced() const { return fenced_; }
    int getProductionTime() const { return productionTime_; }
    int getSpeedupCost() const { return speedUpCost_; }
    int getSpeedUpCurrencyType() const { return speedUpCurrency_; }
    int getProductionXp() const { return productionXp_; }
    // Borrowed; null when the row has none
    WTArray* getFeedInfo() const { return feed_; }
    WTArray* getPathPoints() const { return path_; }
    WTArray* getOutput() const { return output_; }
    WTArray* getContentSizeArray() const { return contentSizes_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    std::uint16_t limitCount_ = 0, animalType_ = 0, speedUpCurrency_ = 0, productionXp_ = 0;
    bool fenced_ = false;
    // The cost can hold a negative number: populate assigns it before the check, and such a row
    // carries INVALID_DATA.
    int productionTime_ = 0, speedUpCost_ = 0;
    Ref<WTArray> feed_, path_, output_, contentSizes_;
};
