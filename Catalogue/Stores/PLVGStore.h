// Store 1: everything that stands on the farm.
#pragma once

#include "VGStore.h"

class PLVGStore : public VGStore {
public:
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    void processQuery(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;
};
