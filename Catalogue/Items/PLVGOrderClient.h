// Somebody who sends truck orders.
#pragma once

#include "VGItem.h"

// Holds the two multipliers of one order client, which populate takes from the row; both start at
// 1, and multiplying by 1 changes nothing.
class PLVGOrderClient : public VGItem {
public:
    double getXpMultiplier() const { return xpMultiplier_; }
    double getCoinMultiplier() const { return coinMultiplier_; }
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    double xpMultiplier_ = 1, coinMultiplier_ = 1;
};
