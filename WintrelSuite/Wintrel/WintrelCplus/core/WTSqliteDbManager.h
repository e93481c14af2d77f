// One open database. Used by one thread at a time. Values go in as bound parameters, never as part of the text.
#pragma once

#include "WTSqliteDbObject.h"
#include "WTSqliteStatus.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

struct sqlite3;

class WTSqliteDbManager : public WTObject {
public:
    static constexpr int READ_ONLY = 1, READ_WRITE = 2, READ_WRITE_CREATE = 6;

    // Null when the file cannot be opened; the caller owns the result.
    static WTSqliteDbManager* getNewInstance(const std::string& path, int flags, WTSqliteStatus& status);
    static WTSqliteDbManager* createAndOpenDbConnection(const std::string& path, WTSqliteStatus& status);
    WTSqliteDbManager(std::string path, int flags);
    ~WTSqliteDbManager() override;
    int initDBConection(int flags);
    const WTSqliteStatus& getStatus() const { return status_; }

    void executeQuery(const std::string& sql);
    bool executeInsertQuery(const std::string& sql, WTSqliteStatus& status) { return execute(sql, status); }
    bool executeCreateQuery(const std::string& sql, WTSqliteStatus& status) { return execute(sql, status); }
    bool executeUpdateQuery(const std::string& sql, WTSqliteStatus& status) { return execute(sql, status); }
    void executeDeleteQuery(const std::string& sql, WTSqliteStatus& status) { execute(sql, status); }
    // One statement with a "?" for each value.
    bool executeWithValues(const std::string& sql, const std::vector<std::string>& values, WTSqliteStatus& status);

    // With a "?" for each value. The caller steps and finalizes the statement; null when the database refused it.
    sqlite3_stmt* execSelectQuery(const std::string& sql, const std::vector<std::string>& values = {});
    // Makes a T of each row. `status` comes in as a success and is shared by selects within selects: a failure deep
    // down is seen at the top, after all rows were read.
    template <class T>
    void execSelectQuery(const std::string& sql, WTSqliteStatus& status, void* context, void* more) {
        select(sql, status, [&](sqlite3_stmt* row) { (new T())->populate(this, row, status, context, more); });
    }
    // The first column of the first row; nothing when there is no row or it is NULL.
    std::optional<std::string> getFirstValue(const std::string& sql, const std::vector<std::string>& values, WTSqliteStatus& status);
    bool isSchemaValid(const std::string& sql, WTSqliteStatus& status);
    bool doesTableExists(const std::string& name, WTSqliteStatus& status);

    // Whether the file holds no whole database. One that is locked or cannot be read may well be whole.
    bool isDamaged();

    void transactionStart() { executeQuery("BEGIN"); }
    void transactionEnd() { executeQuery("COMMIT"); }
    void transactionRollback() { executeQuery("ROLLBACK"); }
    // All that `change` does stands, or nothing of it: nothing when it returns false or the file refuses the end.
    bool executeTogether(const std::function<bool()>& change, WTSqliteStatus& status);

private:
    bool execute(const std::string& sql, WTSqliteStatus& status);
    void select(const std::string& sql, WTSqliteStatus& status, const std::function<void(sqlite3_stmt*)>& read);
    // Whether there is a row. A failure is in the status, a success changes nothing there.
    bool step(sqlite3_stmt* statement);
    sqlite3* database_ = nullptr;
    std::string path_;
    WTSqliteStatus status_;
};
