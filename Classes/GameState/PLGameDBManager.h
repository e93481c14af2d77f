// The game's own database: linked users, messages, reminders and named numbers. Makes and migrates the file, and runs
// the features' statements; values from players or servers go in as bound parameters. A damaged file gives way to a new
// one, for the server sends the friends again.
//
// One connection serves all, and no change waits for the disk: it goes to a log beside the file, where it outlives the
// game's own end. Only while the player is away, or looks at the loading bar, is the log carried over.
#pragma once

#include "WTArray.h"
#include "WTMap.h"
#include "WTSqliteStatus.h"

#include <cstdint>
#include <functional>
#include <future>
#include <string>
#include <vector>

struct sqlite3_stmt;
class WTSqliteDbManager;

class PLGameDBManager : public WTObject {
public:
    static constexpr int VERSION = 6;
    static PLGameDBManager* sharedInstance(bool create);
    static void releaseShared();
    PLGameDBManager();

    // Makes the file ready; begun ahead of time, on a thread of its own, nobody waits for the disk when it is needed.
    void prepareGameDB();
    void populateGameDB();
    bool createDbIfNotExits(const std::string& path);
    bool createSchemaOfDb();
    bool handleDbVersion();
    bool deletedGameDB();
    void closeConnection();
    // For a game that leaves the screen: what changed goes to the file itself.
    void carryOver();
    const WTSqliteStatus& getStatus() const { return status_; }

    WTSqliteDbManager* getGameDbConnection();         // the caller releases it; null when the file does not open
    // Question marks in the text stand for the values, in order.
    bool execute(const std::string& sql, const std::vector<std::string>& values = {});
    bool insertData(const std::string& sql) { return execute(sql); }
    bool updateData(const std::string& sql) { return execute(sql); }
    bool deletetData(const std::string& sql) { return execute(sql); }
    bool insertDataW(WTSqliteDbManager* connection, const std::string& sql);
    bool updateDataW(WTSqliteDbManager* connection, const std::string& sql) { return insertDataW(connection, sql); }
    bool deleteDataW(WTSqliteDbManager* connection, const std::string& sql) { return insertDataW(connection, sql); }
    bool isDataExist(WTSqliteDbManager* connection, const std::string& sql);
    // Many statements at the price of one, and all or nothing: `change` returns false at the first that fails. What it
    // executes goes through its connection.
    bool executeTogether(const std::function<bool(WTSqliteDbManager* connection)>& change);
    // A T of each row, which its populate adds to the list that it gets as context. Null when a row or the database fails;
    // the caller owns the list.
    template <class T>
    WTArray* fetchAllDataInArrayR(const std::string& sql, const std::vector<std::string>& values = {}) {
        Ref<WTArray> rows = makeRef<WTArray>();
        const bool read = forEachRow(sql, values, [&rows](WTSqliteDbManager* connection, sqlite3_stmt* row, WTSqliteStatus& status) {
            (new T())->populate(connection, row, status, rows.get(), nullptr);
        });
        return read ? rows.detach() : nullptr;
    }
    // A T of each row, which its populate only fills, under the record's own key. Null and owned likewise.
    template <class T>
    WTMap* fetchAllDataInMapR(const std::string& sql, const std::vector<std::string>& values = {}) {
        Ref<WTMap> records = makeRef<WTMap>();
        const bool read = forEachRow(sql, values, [&records](WTSqliteDbManager* connection, sqlite3_stmt* row, WTSqliteStatus& status) {
            const Ref<T> record(new T());                 // the first reference is populate's
            record->populate(connection, row, status, nullptr, nullptr);
            records->setKeyValue(record->getUniqueKey(), record);
        });
        return read ? records.detach() : nullptr;
    }
    // The first column of the first row, 0 without one.
    std::int64_t getNumber(const std::string& sql, const std::vector<std::string>& values = {});
    // The statement keeps its connection open; the caller steps and finalizes it. Null on failure.
    sqlite3_stmt* fectchData(const std::string& sql);

    bool updateConstantInDb(const std::string& name, std::int64_t value);
    bool updateConstantInDb(WTSqliteDbManager* connection, const std::string& name, std::int64_t value);
    std::int64_t getValueOfConstantFormDb(const std::string& name);

private:
    bool forEachRow(const std::string& sql, const std::vector<std::string>& values,
        const std::function<void(WTSqliteDbManager*, sqlite3_stmt*, WTSqliteStatus&)>& read);
    WTSqliteDbManager* open(int flags);
    void makeReady();
    void setAsideIfDamaged();
    void finishPreparing();
    bool migrate(WTSqliteDbManager* connection, int version);
    std::string path_;
    WTSqliteStatus status_;
    Ref<WTSqliteDbManager> connection_;
    std::int64_t newestMessage_ = 0;                  // as the player's record has it, for a file of version 2
    std::future<void> preparing_;                     // its thread alone uses the members until it is done
};
