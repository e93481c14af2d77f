// The barn or the silo: its capacity and its upgrades.
#pragma once

#include "PLVGGridProduct.h"

class PLVGUpgradeInfo;
class WTMap;

class PLVGStorageProduct : public PLVGGridProduct {
public:
    PLVGStorageProduct();
    ~PLVGStorageProduct() override;
    int getInitialStorageCapacity() const { return initialCapacity_; }
    // Level in decimal to PLVGUpgradeInfo; borrowed, null when the row has none
    WTMap* getUpgradeInfo() const { return upgrades_; }
    PLVGUpgradeInfo* getUpgradeForLevel(int level) const;
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    std::uint16_t initialCapacity_ = 0;
    Ref<WTMap> upgrades_;
};
