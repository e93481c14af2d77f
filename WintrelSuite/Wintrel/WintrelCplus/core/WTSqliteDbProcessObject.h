// A row's object that goes on with queries of its own, as a store does for its categories.
#pragma once

class WTSqliteDbManager;
class WTSqliteStatus;
struct sqlite3_stmt;

class WTSqliteDbProcessObject {
public:
    virtual ~WTSqliteDbProcessObject() = default;
    virtual void processQuery(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* context, void* more) = 0;
};
