// What the daily prize wheel holds, and what further turns cost.
#pragma once

#include "VGItem.h"
#include <array>

// Keeps one row of the wheel as plain numbers plus two lists. The number getters read fixed
// indices of numbers_, which populate fills from the columns in order, so index, column and getter
// must move together. Gem amounts and costs go through valueAt, which lets a short list serve
// levels or moves beyond its end.
class WTArray;

class PLVGDailyLoginBonus : public VGItem {
public:
    PLVGDailyLoginBonus();
    ~PLVGDailyLoginBonus() override;
    int getPremiumPlaysCount() const { return numbers_[0]; }
    int getGoodsItemsCount() const { return numbers_[1]; }
    int getToolssItemsCount() const { return numbers_[2]; }
    int getExpsItemsCount() const { return numbers_[3]; }
    int getGemsItemsCount() const { return numbers_[4]; }
    int getCoinsItemsCount() const { return numbers_[5]; }
    int getGoodsItemsProb() const { return numbers_[6]; }
    int getToolssItemsProb() const { return numbers_[7]; }
    int getExpsItemsProb() const { return numbers_[8]; }
    int getGemsItemsProb() const { return numbers_[9]; }
    int getCoinsItemsProb() const { return numbers_[10]; }
    int getCoinsBaseAmount() const { return numbers_[11]; }
    double getCoinsMinRand() const { return coinsMinRand_; }
    double getCoinsMaxRand() const { return coinsMaxRand_; }
    int getGemsAmountAtLevel(int level) const { return valueAt(gems_, level); }
    // The cost list 5, 10, 20 gives 5 for move 0 and 20 for move 2 and later.
    int getcostForMove(int move) const { return valueAt(costs_, move); }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    // The entry, or the last one beyond the end; 0 without a list.
    static int valueAt(const WTArray* list, int index);
    // Indices 0 to 5 hold plays and item counts, 6 to 10 the chances, 11 the base amount.
    std::array<int, 12> numbers_{};              // in the order of the columns
    double coinsMinRand_ = 0, coinsMaxRand_ = 0;
    Ref<WTArray> gems_, costs_;
};
