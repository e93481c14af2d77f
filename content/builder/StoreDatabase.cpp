/*
 * Turns tables held in memory into the bytes of an SQLite database. storeDatabase() opens a
 * database in memory, creates and fills each table within one transaction, and serializes the
 * result after the commit. Column types come from the values themselves, and a statement that
 * fails is thrown as a ContentError.
 */
#include "Stores.h"

#include <memory>
#include <sqlite3.h>

namespace {

// The first row with a value in the column decides; a column without any is TEXT. The array
// follows the order of the alternatives in Value, with the empty one at 0.
const char* typeOf(const StoreTable& table, std::size_t column)
{
    static constexpr const char* types[] = {"TEXT", "INTEGER", "REAL", "TEXT"};
    for (const auto& row : table.rows)
        if (row[column].index())
            return types[row[column].index()];
    return types[0];
}

void run(sqlite3* database, const std::string& sql)
{
    if (sqlite3_exec(database, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw ContentError(std::string("store database: ") + sqlite3_errmsg(database) + " in " + sql);
}

// SQLite counts parameters from 1. Text is bound without a copy, so the row must stay unchanged
// until the step is done.
void bind(sqlite3_stmt* statement, int at, const Value& value)
{
    if (const auto* number = std::get_if<int>(&value))
        sqlite3_bind_int(statement, at, *number);
    else if (const auto* real = std::get_if<double>(&value))
        sqlite3_bind_double(statement, at, *real);
    else if (const auto* text = std::get_if<std::string>(&value))
        sqlite3_bind_text(statement, at, text->c_str(), static_cast<int>(text->size()), SQLITE_STATIC);
    else
        sqlite3_bind_null(statement, at);
}

} // namespace

std::string storeDatabase(const std::vector<StoreTable>& tables)
{
    sqlite3* opened = nullptr;
    const int status = sqlite3_open(":memory:", &opened);
    // sqlite3_open can hand out a handle even when it fails, so it gets its owner before the
    // status is checked.
    const std::unique_ptr<sqlite3, int (*)(sqlite3*)> database(opened, sqlite3_close);
    if (status != SQLITE_OK)
        throw ContentError("no memory for a store database");
    run(opened, "BEGIN");
    for (const auto& table : tables) {
        std::string names, marks;
        for (std::size_t i = 0; i < table.columns.size(); ++i) {
            const char* comma = i ? "," : "";
            // The first column is the key, so two rows with the same number fail at the insert.
            // _id and _name give "_id INTEGER PRIMARY KEY,_name TEXT" and "?,?".
            names += comma + table.columns[i] + " " + typeOf(table, i) + (i ? "" : " PRIMARY KEY");
            marks += std::string(comma) + "?";
        }
        run(opened, "CREATE TABLE " + table.name + "(" + names + ")");
        sqlite3_stmt* prepared = nullptr;
        const auto insert = "INSERT INTO " + table.name + " VALUES(" + marks + ")";
        sqlite3_prepare_v2(opened, insert.c_str(), -1, &prepared, nullptr);
        const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement(prepared, sqlite3_finalize);
        for (const auto& row : table.rows) {
            for (std::size_t i = 0; i < row.size(); ++i)
                bind(prepared, static_cast<int>(i) + 1, row[i]);
            if (sqlite3_step(prepared) != SQLITE_DONE)
                throw ContentError("store database, table " + table.name + ": " + sqlite3_errmsg(opened));
            sqlite3_reset(prepared);
        }
    }
    run(opened, "COMMIT");
    sqlite3_int64 size = 0;
    // This memory belongs to SQLite's allocator and needs sqlite3_free; the returned string is a
    // copy.
    const std::unique_ptr<unsigned char, void (*)(void*)> bytes(sqlite3_serialize(opened, "main", &size, 0), sqlite3_free);
    if (!bytes)
        throw ContentError("no memory for a store database");
    return {reinterpret_cast<const char*>(bytes.get()), static_cast<std::size_t>(size)};
}
