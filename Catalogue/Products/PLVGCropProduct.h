// A crop.
#pragma once

#include "PLVGOperationProduct.h"

class PLVGCropProduct : public PLVGOperationProduct {
public:
    int getTotalStates() const { return totalStates_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    // Kept in 16 bits: populate() narrows the column's integer, so a value above 32767 would not
    // survive.
    std::int16_t totalStates_ = 0;
};
