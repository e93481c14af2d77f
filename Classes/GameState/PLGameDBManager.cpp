/*
 * Keeps one SQLite connection to the game's file and runs all statements through it. Getting ready
 * means setting a damaged file aside, then creating or migrating, then emptying the log, on a
 * worker thread if it was begun ahead of time. While a worker runs, the connection and the status
 * belong to it, so whatever hands out or closes the connection first waits in finishPreparing. The
 * worker's own steps take the connection from open or as a parameter, since waiting there would
 * mean waiting for themselves. Most failures come back as false, null or 0, with details in
 * status_.
 */
#include "PLGameDBManager.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLSocialMessageManager.h"
#include "PLUserState.h"
#include "VGUtil.h"
#include "WTFileUtil.h"
#include "WTLog.h"
#include "WTSqliteDbManager.h"
#include "WTSqliteDbObject.h"
#include "engine/Files.h"

#include <sqlite3.h>

#include <cstdio>
#include <utility>

namespace {

Ref<PLGameDBManager> theGameDBManager;

// Each migration runs these again, and a table that exists is skipped whole. A column added to the
// text here therefore never reaches an older file; it has to stand in COLUMNS, which is checked
// one by one.
constexpr const char* TABLES[] = {
    "CREATE TABLE IF NOT EXISTS local_notification (id text NOT NULL PRIMARY KEY,date_ integer,noti_msg text,waiting_time integer,"
    "current_time_ integer,operation_time integer,noti_id integer UNIQUE,op_type integer)",
    "CREATE TABLE IF NOT EXISTS social_messages (msg_id integer NOT NULL PRIMARY KEY,sender_id varchar NOT NULL DEFAULT '',"
    "receiver_id varchar NOT NULL DEFAULT '',msg_text text NOT NULL DEFAULT 'Default MsG',is_read boolean NOT NULL DEFAULT 0,msg_time timestamp)",
    "CREATE TABLE IF NOT EXISTS social_msg_sent_time (user_id varchar NOT NULL PRIMARY KEY UNIQUE,last_msg_time timestamp NOT NULL)",
    "CREATE TABLE IF NOT EXISTS social_linked_users (cid varchar NOT NULL,user_name varchar NOT NULL,facebook_id varchar,"
    "user_level smallint NOT NULL,relation smallint NOT NULL DEFAULT 0,social_id integer PRIMARY KEY,updated_time timestamp,"
    "is_needy boolean NOT NULL DEFAULT 0)",
    "CREATE TABLE IF NOT EXISTS social_constants (constant varchar PRIMARY KEY,value integer NOT NULL DEFAULT 0)"};

// The fan page and the connect entry stand among the linked users.
constexpr const char* PSEUDO_USERS[] = {
    "INSERT OR IGNORE INTO social_linked_users (cid,user_name,facebook_id,user_level,relation,social_id,updated_time) VALUES(0,'Fan Page','10000',0,-1,100000000,0)",
    "UPDATE social_linked_users SET updated_time = 0, user_level = 0, relation = -2 WHERE social_id = 100000000",
    "INSERT OR IGNORE INTO social_linked_users (cid,user_name,facebook_id,user_level,relation,social_id,updated_time) VALUES(1,'Connect','10000',0,-2,1000000001,0)",
    "UPDATE social_linked_users SET updated_time = 0, user_level = 0, relation = -1 WHERE social_id = 1000000001"};

// All three parts are pasted into the SQL text, so they have to be constants of the program.
struct Column { const char* table; const char* name; const char* definition; };
constexpr Column COLUMNS[] = {
    {"social_linked_users", "tree_helpR_count", "smallint DEFAULT 0"}, {"social_linked_users", "train_helpR_count", "smallint DEFAULT 0"},
    {"social_messages", "item_id", "varchar DEFAULT ''"}, {"social_messages", "message_type", "smallint DEFAULT 0"},
    {"social_messages", "is_reply", "smallint DEFAULT 0"}};

// The fallback stands both for a statement that could not be prepared and for a result without
// rows. Finalizing a null statement does nothing, so one way out serves every case.
std::int64_t firstNumber(WTSqliteDbManager* connection, const std::string& sql, std::int64_t fallback) {
    sqlite3_stmt* statement = connection->execSelectQuery(sql);
    const std::int64_t value = statement && sqlite3_step(statement) == SQLITE_ROW ? sqlite3_column_int64(statement, 0) : fallback;
    sqlite3_finalize(statement);
    return value;
}

// Carries the log over into the file and begins a new one. Both wait for the disk, and no later change does.
void startLog(WTSqliteDbManager* connection) {
    connection->executeQuery("PRAGMA wal_checkpoint(TRUNCATE)");
    // The version is written back with the value it has. Nothing changes by it, but it is a write,
    // and so the new log is begun here and not by the first change in play.
    connection->executeQuery(
        "PRAGMA user_version = " + std::to_string(firstNumber(connection, "PRAGMA user_version", PLGameDBManager::VERSION)));
}

}

PLGameDBManager* PLGameDBManager::sharedInstance(bool create) {
    if (!theGameDBManager && create) theGameDBManager = makeRef<PLGameDBManager>();
    return theGameDBManager;
}

void PLGameDBManager::releaseShared() { theGameDBManager = nullptr; }
PLGameDBManager::PLGameDBManager() : path_(VGUtil::getStoresPath() + "gamedb.sqlite") {}

// The file

void PLGameDBManager::prepareGameDB() {
    // The future stays valid until finishPreparing has fetched it, so a second call while the work
    // runs, or before anybody waited for it, starts nothing.
    if (preparing_.valid()) return;
    // Read here, on the caller's thread, so that the worker need not touch the player's record
    // during the migration.
    newestMessage_ = game()->getUserStats()->getSocialtMsgTS();
    // The future is the last member and thus the first to be destroyed, and one from std::async
    // waits for its thread then. The worker can't outlive the members it uses.
    preparing_ = std::async(std::launch::async, [this] { makeReady(); });
}

// After get() the future is no longer valid, so further calls return at once.
void PLGameDBManager::finishPreparing() { if (preparing_.valid()) preparing_.get(); }

void PLGameDBManager::populateGameDB() {
    // Work that was begun ahead is waited for, not done a second time.
    if (preparing_.valid()) return finishPreparing();
    newestMessage_ = game()->getUserStats()->getSocialtMsgTS();
    makeReady();
}

// The log goes first, or the next file would be read with it. A file that the disk does not give back may be whole.
void PLGameDBManager::setAsideIfDamaged() {
    // The order counts: a missing file or one that does not open is left alone, and only a file
    // that is found damaged is read as a whole to see whether the disk still delivers it.
    if (!Files::exists(path_) || !open(WTSqliteDbManager::READ_WRITE) || !connection_->isDamaged() || !Files::read(path_)) return;
    WTLog::warn("the game database is damaged and set aside: %s", path_.c_str());
    // Our reference goes before the renaming, which would otherwise move files under an open
    // connection.
    connection_ = nullptr;
    // "gamedb.sqlite-wal" becomes "gamedb.sqlite.damaged-wal". The database itself moves last: if
    // a step fails, it still has its old name and makeReady goes on with it instead of creating an
    // empty one.
    for (const char* part : {"-wal", "-shm", ""})
        if (Files::exists(path_ + part) && std::rename((path_ + part).c_str(), (path_ + ".damaged" + part).c_str()) != 0) return;
}

void PLGameDBManager::makeReady() {
    setAsideIfDamaged();
    // Asked after the setting aside, so a file that was moved away leads to a new one. Both ways
    // end in migrate when steps are due.
    const bool ready = Files::exists(path_) ? handleDbVersion() : createDbIfNotExits(path_);
    if (ready) startLog(connection_);
    else WTLog::warn("the game database could not be made ready, status %d", status_.getCode());
}

// Whoever opens the file beside this game, another one in the same folder, is waited for.
WTSqliteDbManager* PLGameDBManager::open(int flags) {
    // The flags count only when there is no connection yet; an open one is returned as it is.
    if (!connection_) {
        connection_ = Ref<WTSqliteDbManager>::adopt(WTSqliteDbManager::getNewInstance(path_, flags, status_));
        // The timeout comes first, so that the change of the journal mode already waits for
        // another user of the file. With the automatic checkpoint at 0, SQLite never carries the
        // log over during a commit; it grows until startLog runs.
        for (const char* setting : {"busy_timeout = 1000", "journal_mode = WAL", "synchronous = NORMAL", "wal_autocheckpoint = 0"})
            if (connection_) connection_->executeQuery(std::string("PRAGMA ") + setting);
    }
    return connection_;
}

WTSqliteDbManager* PLGameDBManager::getGameDbConnection() {
    finishPreparing();
    // The temporary Ref adds a reference and detach passes it on, so the caller releases its own
    // and connection_ keeps the other. The callers below do so with adopt.
    return Ref<WTSqliteDbManager>(open(WTSqliteDbManager::READ_WRITE)).detach();
}

void PLGameDBManager::closeConnection() {
    finishPreparing();
    // Gives up only the reference held here: whoever still has one from getGameDbConnection keeps
    // the file open.
    connection_ = nullptr;
}

// Nobody waits for it: until it is done, the log has everything.
void PLGameDBManager::carryOver() {
    finishPreparing();
    // The next call that needs the connection waits for this work in finishPreparing. Without a
    // connection nothing is started.
    if (connection_) preparing_ = std::async(std::launch::async, [this] { startLog(connection_); });
}

// The log goes with the file, or the next one would be read with it.
bool PLGameDBManager::deletedGameDB() {
    closeConnection();
    for (const char* beside : {"-wal", "-shm"}) WTFileUtil::deleteFileAtPath(path_ + beside);
    // The result tells of the database file alone; the log files may well be gone already.
    return WTFileUtil::deleteFileAtPath(path_);
}

bool PLGameDBManager::createDbIfNotExits(const std::string& path) {
    // Otherwise open would return the connection to the former path, with its former flags.
    connection_ = nullptr;
    path_ = path;
    return createSchemaOfDb();
}

bool PLGameDBManager::createSchemaOfDb() {
    WTSqliteDbManager* connection = open(WTSqliteDbManager::READ_WRITE_CREATE);
    // Version 0 makes every step for older files run, so a new file and a migrated one get the
    // same tables and columns.
    return connection && migrate(connection, 0);
}

bool PLGameDBManager::handleDbVersion() {
    WTSqliteDbManager* connection = open(WTSqliteDbManager::READ_WRITE);
    if (!connection) return false;
    // Not taken for an old file when it does not tell its version: that would cost the friends in it.
    const auto version = static_cast<int>(firstNumber(connection, "PRAGMA user_version", -1));
    // With VERSION 6, a file of version 6 or 7 is left as it is, one of version 3 is migrated, and
    // -1, an unreadable version, gives false.
    return version >= VERSION || (version >= 0 && migrate(connection, version));
}

// All or nothing: what exists already is left as it is, and the new version stands only when every step went
// through. Only the friends of an older file, which are fetched anew, may refuse to go.
bool PLGameDBManager::migrate(WTSqliteDbManager* connection, int version) {
    return connection->executeTogether([&] {
        bool good = true;
        const auto run = [&](const std::string& sql) {
            // After the first failure the rest is skipped, so status_ still describes the step
            // that failed.
            good = good && connection->executeUpdateQuery(sql, status_);
        };
        for (const char* table : TABLES) run(table);
        for (const char* user : PSEUDO_USERS)
            if (version < 3) run(user);
        // Its failure does not touch `good`. The fan page and the connect entry have the relations
        // -2 and -1 and are spared by the condition.
        if (good && version < 4 && !connection->executeUpdateQuery("DELETE FROM social_linked_users WHERE relation > -1", status_))
            WTLog::log("\n LOG: the linked users of an older version stay: %s", status_.getMessage().c_str());
        for (const Column& column : COLUMNS) {
            const std::string exists =
                std::string("SELECT count(*) FROM pragma_table_info('") + column.table + "') WHERE name = '" + column.name + "'";
            // SQLite refuses to add a column that exists, which would undo the whole migration. So
            // the table itself is asked, not the version.
            if (good && firstNumber(connection, exists, 0) == 0)
                run(std::string("ALTER TABLE ") + column.table + " ADD " + column.name + " " + column.definition);
        }
        if (version == 2) {
            // The newest message's time moves here from the per-user record.
            good = good && updateConstantInDb(connection, PLSocialMessageManager::getSocialMsgTsConstantName(), newestMessage_);
        }
        // Comes last and belongs to the same transaction: after a failure the old version stands,
        // and the next start tries again.
        run("PRAGMA user_version = " + std::to_string(VERSION));
        return good;
    }, status_);
}

// Statements

bool PLGameDBManager::execute(const std::string& sql, const std::vector<std::string>& values) {
    const Ref<WTSqliteDbManager> connection = Ref<WTSqliteDbManager>::adopt(getGameDbConnection());
    if (!connection) return false;
    return values.empty() ? insertDataW(connection, sql) : connection->executeWithValues(sql, values, status_);
}

bool PLGameDBManager::insertDataW(WTSqliteDbManager* connection, const std::string& sql) {
    return connection && connection->executeUpdateQuery(sql, status_);
}

bool PLGameDBManager::isDataExist(WTSqliteDbManager* connection, const std::string& sql) {
    sqlite3_stmt* statement = connection ? connection->execSelectQuery(sql) : nullptr;
    // False means no row or a failed statement; this code marks the second.
    if (!statement) status_.setCode(WTSqliteStatus::SELECT_FAILED);
    const bool exists = statement && sqlite3_step(statement) == SQLITE_ROW;
    sqlite3_finalize(statement);
    return exists;
}

bool PLGameDBManager::executeTogether(const std::function<bool(WTSqliteDbManager*)>& change) {
    const Ref<WTSqliteDbManager> connection = Ref<WTSqliteDbManager>::adopt(getGameDbConnection());
    return connection && connection->executeTogether([&] { return change(connection); }, status_);
}

// Question marks in the text are still unbound in the returned statement; the caller binds them
// before the first step.
sqlite3_stmt* PLGameDBManager::fectchData(const std::string& sql) {
    const Ref<WTSqliteDbManager> connection = Ref<WTSqliteDbManager>::adopt(getGameDbConnection());
    sqlite3_stmt* statement = connection ? connection->execSelectQuery(sql) : nullptr;
    if (!statement) status_.setCode(WTSqliteStatus::SELECT_FAILED);
    return statement;
}

bool PLGameDBManager::forEachRow(const std::string& sql, const std::vector<std::string>& values,
                                 const std::function<void(WTSqliteDbManager*, sqlite3_stmt*, WTSqliteStatus&)>& read) {
    const Ref<WTSqliteDbManager> connection = Ref<WTSqliteDbManager>::adopt(getGameDbConnection());
    sqlite3_stmt* rows = connection ? connection->execSelectQuery(sql, values) : nullptr;
    if (!rows) {
        status_.setCode(WTSqliteStatus::SELECT_FAILED);
        return false;
    }
    // The reader gets a status of its own, and by setting a failure there it ends the loop and
    // makes the result false.
    WTSqliteStatus status;
    status.setCode(WTSqliteStatus::SUCCESS);
    while (status.isSuccess() && sqlite3_step(rows) == SQLITE_ROW) read(connection, rows, status);
    sqlite3_finalize(rows);
    return status.isSuccess();
}

std::int64_t PLGameDBManager::getNumber(const std::string& sql, const std::vector<std::string>& values) {
    std::int64_t number = 0;
    bool first = true;
    forEachRow(sql, values, [&](WTSqliteDbManager*, sqlite3_stmt* row, WTSqliteStatus&) {
        // Every row is visited but only the first counts: 7 and 9 give 7.
        if (std::exchange(first, false)) number = sqlite3_column_int64(row, 0);
    });
    return number;
}

bool PLGameDBManager::updateConstantInDb(const std::string& name, std::int64_t value) {
    const Ref<WTSqliteDbManager> connection = Ref<WTSqliteDbManager>::adopt(getGameDbConnection());
    return connection && updateConstantInDb(connection, name, value);
}

// For use within a transaction or the migration. The overload above asks getGameDbConnection,
// which on the worker's thread would wait for itself.
bool PLGameDBManager::updateConstantInDb(WTSqliteDbManager* connection, const std::string& name, std::int64_t value) {
    // The name is the primary key, so a second write replaces the row. The number is bound as text
    // and turned into an integer by the column's type.
    return connection->executeWithValues(
        "INSERT OR REPLACE INTO social_constants (constant, value) VALUES(?, ?)", {name, std::to_string(value)}, status_);
}

std::int64_t PLGameDBManager::getValueOfConstantFormDb(const std::string& name) {
    sqlite3_stmt* statement = fectchData("SELECT value FROM social_constants WHERE constant = ?");
    if (!statement) return 0;
    // Parameters count from 1, and SQLITE_TRANSIENT makes SQLite take its own copy of the name.
    sqlite3_bind_text(statement, 1, name.c_str(), -1, SQLITE_TRANSIENT);
    const std::int64_t value = sqlite3_step(statement) == SQLITE_ROW ? sqlite3_column_int64(statement, 0) : 0;
    sqlite3_finalize(statement);
    return value;
}
