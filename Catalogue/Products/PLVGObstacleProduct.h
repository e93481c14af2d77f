// A tool or an upgrade item.
#pragma once

#include "PLVGStorageOperationProduct.h"

// Adds a type to the storable good and leaves order rewards and processing time at the base's
// zero.
class PLVGObstacleProduct : public PLVGStorageOperationProduct {
public:
    int getType() const { return type_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    std::uint16_t type_ = 0;
};
