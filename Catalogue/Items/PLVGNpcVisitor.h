// A kind of visitor who buys on the farm.
#pragma once

#include "VGItem.h"

// Holds the dialogue text and the four numbers of one kind of visitor. populate overwrites the
// defaults from the row, and the getters return the stored values unchanged. Until then the
// numbers are 1, and multiplying by them changes nothing.
class PLVGNpcVisitor : public VGItem {
public:
    const std::string& getDialogText() const { return dialogText_; }
    double getWalkingSpeed() const { return walkingSpeed_; }
    double getIdleInterval() const { return idleInterval_; }
    int getSuccessRate() const { return successRate_; }
    double getCoinMultiplier() const { return coinMultiplier_; }
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    std::string dialogText_;
    double walkingSpeed_ = 1, idleInterval_ = 1, coinMultiplier_ = 1;
    int successRate_ = 1;
};
