// Everything that is filled from one row of a database.
#pragma once

#include "WTObject.h"

#include <cstdint>

class WTSqliteDbManager;
class WTSqliteStatus;
struct sqlite3_stmt;

class WTSqliteDbObject : public WTObject {
public:
    // Reads the current row, never steps. Owns the reference it was made with: it stores itself or releases itself.
    // What the two contexts are is agreed with the caller of the select. Bad data sets the status to INVALID_DATA.
    virtual void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* context, void* more) = 0;

    // The column's value, or the default when it is NULL.
    static std::string getStringVal(sqlite3_stmt* row, int column, const std::string& fallback);
    static int getIntVal(sqlite3_stmt* row, int column, int fallback);
    static double getDoubleVal(sqlite3_stmt* row, int column, double fallback);
    static std::int64_t getInt64(sqlite3_stmt* row, int column, std::int64_t fallback);
    static bool isNull(sqlite3_stmt* row, int column);
};
