/*
 * Reads single columns of the row a statement stands on; values of another type are converted by
 * SQLite's rules, so the text "12abc" read as an int gives 12.
 */
#include "WTSqliteDbObject.h"

#include <sqlite3.h>

bool WTSqliteDbObject::isNull(sqlite3_stmt* row, int column) { return sqlite3_column_type(row, column) == SQLITE_NULL; }

std::string WTSqliteDbObject::getStringVal(sqlite3_stmt* row, int column, const std::string& fallback) {
    const unsigned char* text = sqlite3_column_text(row, column);
    // Copied, because SQLite's pointer ends with the next step; the copy stops at the first zero
    // byte.
    return text ? std::string(reinterpret_cast<const char*>(text)) : fallback;
}

int WTSqliteDbObject::getIntVal(sqlite3_stmt* row, int column, int fallback) {
    return isNull(row, column) ? fallback : sqlite3_column_int(row, column);
}

double WTSqliteDbObject::getDoubleVal(sqlite3_stmt* row, int column, double fallback) {
    return isNull(row, column) ? fallback : sqlite3_column_double(row, column);
}

std::int64_t WTSqliteDbObject::getInt64(sqlite3_stmt* row, int column, std::int64_t fallback) {
    return isNull(row, column) ? fallback : sqlite3_column_int64(row, column);
}
