/*
 * Runs SQL on one connection and keeps the outcome of the latest call in status_, from which the
 * caller's status is filled. Plain text goes through executeQuery; statements with values or rows
 * are prepared by execSelectQuery, advanced by step and finalized by a Statement. Selects can nest
 * and then overwrite status_, so select collects their failures in the caller's status.
 */
#include "WTSqliteDbManager.h"

#include "WTLog.h"

#include <memory>
#include <sqlite3.h>
#include <utility>

namespace {

using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

}

WTSqliteDbManager::WTSqliteDbManager(std::string path, int flags) : path_(std::move(path)) { initDBConection(flags); }
WTSqliteDbManager::~WTSqliteDbManager() { sqlite3_close_v2(database_); }

int WTSqliteDbManager::initDBConection(int flags) {
    sqlite3_close_v2(std::exchange(database_, nullptr));
    const int result = sqlite3_open_v2(path_.c_str(), &database_, flags, nullptr);
    status_.setCode(result == SQLITE_OK ? WTSqliteStatus::SUCCESS : WTSqliteStatus::OPEN_FAILED);
    return result;
}

WTSqliteDbManager* WTSqliteDbManager::getNewInstance(const std::string& path, int flags, WTSqliteStatus& status) {
    // On failure the Ref releases the manager and with it the connection; on success detach hands
    // the reference to the caller.
    Ref<WTSqliteDbManager> manager = makeRef<WTSqliteDbManager>(path, flags);
    status = manager->status_;
    if (status.isSuccess()) return manager.detach();
    WTLog::warn("the database %s could not be opened", path.c_str());
    return nullptr;
}

WTSqliteDbManager* WTSqliteDbManager::createAndOpenDbConnection(const std::string& path, WTSqliteStatus& status) {
    return getNewInstance(path, READ_WRITE_CREATE, status);
}

void WTSqliteDbManager::executeQuery(const std::string& sql) {
    if (sql.empty()) return status_.setCode(WTSqliteStatus::EMPTY_QUERY);
    if (sqlite3_exec(database_, sql.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK) status_.setCode(WTSqliteStatus::SUCCESS);
    else status_.refuse(sqlite3_errmsg(database_));
}

bool WTSqliteDbManager::execute(const std::string& sql, WTSqliteStatus& status) {
    executeQuery(sql);
    status = status_;
    return status.isSuccess();
}

// Within an open transaction this fails at BEGIN, since SQLite does not nest them; change is then
// not run and the outer transaction stays open.
bool WTSqliteDbManager::executeTogether(const std::function<bool()>& change, WTSqliteStatus& status) {
    if (!execute("BEGIN", status)) return false;
    if (change() && execute("COMMIT", status)) return true;
    // Copied before the rollback, whose own result overwrites status_.
    status = status_;                                     // of the statement that failed
    transactionRollback();
    return false;
}

bool WTSqliteDbManager::step(sqlite3_stmt* statement) {
    const int result = sqlite3_step(statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) status_.refuse(sqlite3_errmsg(database_));
    return result == SQLITE_ROW;
}

bool WTSqliteDbManager::executeWithValues(const std::string& sql, const std::vector<std::string>& values, WTSqliteStatus& status) {
    const Statement statement(execSelectQuery(sql, values), sqlite3_finalize);
    if (statement) step(statement.get());
    status = status_;
    return status.isSuccess();
}

sqlite3_stmt* WTSqliteDbManager::execSelectQuery(const std::string& sql, const std::vector<std::string>& values) {
    if (sql.empty()) {
        status_.setCode(WTSqliteStatus::EMPTY_QUERY);
        return nullptr;
    }
    sqlite3_stmt* prepared = nullptr;
    bool accepted = sqlite3_prepare_v2(database_, sql.c_str(), static_cast<int>(sql.size()) + 1, &prepared, nullptr) == SQLITE_OK;
    Statement statement(prepared, sqlite3_finalize);
    // SQLite numbers parameters from 1, so values[0] goes to the first "?". It is told to copy the
    // bytes, because the values may be gone before the caller steps. A value too many is refused;
    // a "?" without a value stays NULL.
    for (std::size_t i = 0; accepted && i < values.size(); ++i)
        accepted = sqlite3_bind_text(prepared, static_cast<int>(i) + 1, values[i].data(), static_cast<int>(values[i].size()),
                       SQLITE_TRANSIENT) == SQLITE_OK;
    if (accepted) status_.setCode(WTSqliteStatus::SUCCESS);
    else status_.refuse(sqlite3_errmsg(database_));
    // Null can come with a success too: text that holds only a comment is accepted but yields no
    // statement, so the pointer is tested before a step.
    return accepted ? statement.release() : nullptr;
}

void WTSqliteDbManager::select(const std::string& sql, WTSqliteStatus& status, const std::function<void(sqlite3_stmt*)>& read) {
    // A select that starts with a failed status, as one after a failed sibling does, still reads
    // its rows but logs nothing.
    const bool failedBefore = !status.isSuccess();
    const Statement statement(execSelectQuery(sql), sqlite3_finalize);
    if (status_.isSuccess()) {
        while (statement && step(statement.get())) {
            read(statement.get());
            status_.setCode(WTSqliteStatus::SUCCESS);        // what queries within this one left is in the caller's status
        }
    }
    // A damaged file must not pass as the end of the rows.
    if (!status_.isSuccess() && status.getCode() != WTSqliteStatus::INVALID_DATA) status = status_;
    if (status.isSuccess()) return;
    // The caller keeps the cause while status_ gets the general code: a refused select leaves
    // REFUSED (5) in status and SELECT_FAILED (8) here. INVALID_DATA (9) stands in both.
    status_.setCode(status.getCode() == WTSqliteStatus::INVALID_DATA ? WTSqliteStatus::INVALID_DATA : WTSqliteStatus::SELECT_FAILED);
    if (!failedBefore)
        WTLog::log("\n DEBUG: A select on %s failed with status %d %s", path_.c_str(), status.getCode(), status.getMessage().c_str());
}

// Nothing comes back for a failure as well; only the status tells that from a missing row or a
// NULL.
std::optional<std::string> WTSqliteDbManager::getFirstValue(
    const std::string& sql, const std::vector<std::string>& values, WTSqliteStatus& status) {
    const Statement statement(execSelectQuery(sql, values), sqlite3_finalize);
    std::optional<std::string> value;
    if (statement && step(statement.get()) && !WTSqliteDbObject::isNull(statement.get(), 0))
        value = WTSqliteDbObject::getStringVal(statement.get(), 0, "");
    status = status_;
    return value;
}

bool WTSqliteDbManager::isSchemaValid(const std::string& sql, WTSqliteStatus& status) {
    // Preparing is enough, as SQLite looks up the tables and columns then; the statement is never
    // stepped.
    const Statement statement(execSelectQuery(sql), sqlite3_finalize);
    status = status_;
    return status.isSuccess();
}

// The check tells of damaged pages in a row, and fails where it cannot even begin.
bool WTSqliteDbManager::isDamaged() {
    const Statement check(execSelectQuery("PRAGMA quick_check(1)"), sqlite3_finalize);
    const int result = check ? sqlite3_step(check.get()) : sqlite3_errcode(database_);
    // A sound file gives the row "ok". Reports without this prefix, such as a NULL in a NOT NULL
    // column, do not count as damage either.
    if (result == SQLITE_ROW) return WTSqliteDbObject::getStringVal(check.get(), 0, "").starts_with("*** in database");
    return result == SQLITE_CORRUPT || result == SQLITE_NOTADB;
}

bool WTSqliteDbManager::doesTableExists(const std::string& name, WTSqliteStatus& status) {
    const Statement statement(execSelectQuery("SELECT name FROM sqlite_master WHERE type='table' AND name=?", {name}), sqlite3_finalize);
    const bool exists = statement && step(statement.get());
    status = status_;
    return exists;
}
