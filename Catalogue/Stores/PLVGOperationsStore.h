// Store 3: goods and tools.
#pragma once

#include "VGStore.h"

// Ties store 3 to its own category class through processQuery, and leaves resource paths to the
// shared gameResourceCheckPath.
class PLVGOperationsStore : public VGStore {
public:
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    void processQuery(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;
};
