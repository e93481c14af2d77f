// A category of store 3; its number decides what its rows become.
#pragma once

#include "VGCategory.h"

class PLVGOperationsCategory : public VGCategory {
public:
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    void processQuery(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;
};
