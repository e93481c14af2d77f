// What the popups show of a barn or silo: how full it is, and what its next level takes and brings.
#pragma once

#include "WTMap.h"

class PLStoragePopUpInfo : public WTObject {
public:
    int getStorageCap() const { return capacity_; }
    void setStorageCap(int capacity) { capacity_ = capacity; }
    int getUpgradedCap() const { return upgradedCapacity_; }
    void setUpgradedCap(int capacity) { upgradedCapacity_ = capacity; }
    int getUsedCap() const { return used_; }
    void setUsedCap(int used) { used_ = used; }
    bool isNextLevelExist() const { return nextLevel_; }
    void setNextLevelExist(bool exists) { nextLevel_ = exists; }
    WTMap* getUpgradeItemsMap() const { return items_; }          // key to count
    void setUpgradeItemsMap(WTMap* items) { items_ = items; }

private:
    int capacity_ = 0, upgradedCapacity_ = 0, used_ = 0;
    bool nextLevel_ = false;
    Ref<WTMap> items_;
};
