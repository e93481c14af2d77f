// A plot of land that can be opened.
#pragma once

#include "PLVGGridItem.h"

// Holds what a row adds to a grid item: version, unlock conditions, level, text and xp, filled by
// populate and read through plain getters.
class WTArray;

class PLVGExpansionItem : public PLVGGridItem {
public:
    PLVGExpansionItem();
    ~PLVGExpansionItem() override;
    int getMinVersion() const { return minVersion_; }
    WTArray* getUnlockInformation() const { return unlock_; }  // borrowed
    int getUnlockLevel() const { return unlockLevel_; }
    const std::string& getDescription() const { return description_; }
    int getXp() const { return xp_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    int minVersion_ = 0, unlockLevel_ = 0, xp_ = 0;
    // Keeps the list alive for the borrowed pointer that getUnlockInformation hands out.
    Ref<WTArray> unlock_;
    std::string description_;
};
