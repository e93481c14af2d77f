// Store 2: purchases, quests, data files, constants, visitors, gifts and tickets.
#pragma once

#include "VGStore.h"

class PLVGConfigurationStore : public VGStore {
public:
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    void processQuery(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;
};
