// A decoration or a piece of fence.
#pragma once

#include "PLVGGridProduct.h"

// Adds two flags, false by default, to the grid product; getQueryCols and populate are overridden
// as a pair, so their columns must stay in step.
class PLVGDecorationProduct : public PLVGGridProduct {
public:
    bool getMovableToInventory() const { return movableToInventory_; }
    bool getIsFence() const { return fence_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    bool movableToInventory_ = false, fence_ = false;
};
