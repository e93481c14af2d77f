/*
 * Runs the SQLite wrapper against a real database file that each test gets fresh with three crops.
 * A select makes one object per row and lets it fill itself from the row, and the objects gather
 * in the array passed as the context. Errors come back as codes in two places: the status handed
 * in by the caller, which nested selects share, and the manager's own. The later tests cover bound
 * values, rollback and a file damaged on disk.
 */
#include "TestWorld.h"

#include "WTArray.h"
#include "WTSqliteDbManager.h"

#include <sqlite3.h>

namespace {

// A crop of the table, which goes into the list that comes as the context.
struct Crop : WTSqliteDbObject {
    // The object enters the list before it releases itself, so the list becomes its owner. In the
    // opposite order it could be destroyed before it is added. A negative level only sets the
    // code: the crop is still added, and the rows after it are still read.
    void populate(WTSqliteDbManager*, sqlite3_stmt* row, WTSqliteStatus& status, void* context, void*) override {
        name = getStringVal(row, 0, "none");
        level = getIntVal(row, 1, 999);
        if (level < 0) status.setCode(WTSqliteStatus::INVALID_DATA);
        static_cast<WTArray*>(context)->add(this);
        release();
    }
    std::string name;
    int level = 0;
};

// Reads the crops again for each of its rows.
struct Field : WTSqliteDbObject {
    // Adds nothing of its own. It passes on the same status and list, so results and errors of the
    // inner select reach the outer caller. The query text travels as the last pointer.
    void populate(WTSqliteDbManager* manager, sqlite3_stmt*, WTSqliteStatus& status, void* context, void* sql) override {
        manager->execSelectQuery<Crop>(static_cast<const char*>(sql), status, context, nullptr);
        release();
    }
};

class DatabaseTest : public TestWorld {
protected:
    // The level '12' is given as text, but the INTEGER column turns it into a number. The row of
    // NULLs is there for the defaults in Crop.
    DatabaseTest() {
        database = Ref<WTSqliteDbManager>::adopt(WTSqliteDbManager::createAndOpenDbConnection(folder + "store.db", status));
        database->executeCreateQuery("CREATE TABLE crops (name VARCHAR, level INTEGER);"
                                     "INSERT INTO crops VALUES('wheat', 1), ('corn', '12'), (NULL, NULL)", status);
    }
    // The list and the code are reset first. Otherwise rows or an error of an earlier query would
    // mix with this one, and a fresh status would stay at NOT_SET even after a good select.
    int select(const std::string& sql) {
        crops->emptyVector();
        status.setCode(WTSqliteStatus::SUCCESS);
        database->execSelectQuery<Crop>(sql, status, crops.get(), nullptr);
        return status.getCode();
    }
    WTSqliteStatus status;
    Ref<WTSqliteDbManager> database;
    Ref<WTArray> crops = makeRef<WTArray>();
};

}

TEST_F(DatabaseTest, MakesAnObjectOfEachRow) {
    ASSERT_EQ(select("SELECT * FROM crops"), WTSqliteStatus::SUCCESS);
    ASSERT_EQ(crops->count(), 3u);
    EXPECT_EQ(crops->getValueAtIndex<Crop>(1)->level, 12);
    EXPECT_EQ(crops->getValueAtIndex<Crop>(2)->name, "none");
    EXPECT_EQ(crops->getValueAtIndex<Crop>(2)->level, 999);
    // No matching row is still a success. The crop without a level is not found either, since NULL
    // > 50 is not true in SQL.
    EXPECT_EQ(select("SELECT * FROM crops WHERE level > 50"), WTSqliteStatus::SUCCESS);
    EXPECT_EQ(crops->count(), 0u);
}

TEST_F(DatabaseTest, FailuresAreCodes) {
    WTSqliteStatus opening;
    // Opening read-only does not create a missing file, so it fails here.
    EXPECT_EQ(WTSqliteDbManager::getNewInstance(folder + "missing.db", WTSqliteDbManager::READ_ONLY, opening), nullptr);
    EXPECT_EQ(opening.getCode(), WTSqliteStatus::OPEN_FAILED);

    EXPECT_FALSE(database->executeUpdateQuery("", status));
    EXPECT_EQ(status.getCode(), WTSqliteStatus::EMPTY_QUERY);
    EXPECT_FALSE(database->executeInsertQuery("INSERT INTO nowhere VALUES(1)", status));
    EXPECT_EQ(status.getCode(), WTSqliteStatus::REFUSED);
    EXPECT_NE(status.getMessage().find("nowhere"), std::string::npos);

    // The status passed in names the cause, EMPTY_QUERY or REFUSED, while the manager's own only
    // says that a select failed.
    EXPECT_EQ(select(""), WTSqliteStatus::EMPTY_QUERY);
    EXPECT_EQ(database->getStatus().getCode(), WTSqliteStatus::SELECT_FAILED);
    EXPECT_EQ(select("SELECT * FROM nowhere"), WTSqliteStatus::REFUSED);
    EXPECT_EQ(database->getStatus().getCode(), WTSqliteStatus::SELECT_FAILED);

    // A select does not lift a status that nobody set to SUCCESS; it stays at NOT_SET. Callers
    // have to set it beforehand, as select() above does.
    WTSqliteStatus unset;
    database->execSelectQuery<Crop>("SELECT * FROM crops", unset, crops.get(), nullptr);
    EXPECT_EQ(unset.getCode(), WTSqliteStatus::NOT_SET);
    EXPECT_EQ(database->getStatus().getCode(), WTSqliteStatus::SELECT_FAILED);
}

TEST_F(DatabaseTest, BadRowsFailTheWholeSelectAfterAllWereRead) {
    // All three rows arrive although the second one is bad, so the code has to be checked before
    // the list is used. Here the manager's own status carries INVALID_DATA too, not SELECT_FAILED.
    database->executeUpdateQuery("UPDATE crops SET level = -1 WHERE name = 'corn'", status);
    EXPECT_EQ(select("SELECT * FROM crops"), WTSqliteStatus::INVALID_DATA);
    EXPECT_EQ(crops->count(), 3u);
    EXPECT_EQ(database->getStatus().getCode(), WTSqliteStatus::INVALID_DATA);
}

TEST_F(DatabaseTest, SelectsWithinSelectsShareTheStatus) {
    // Three outer rows times three inner ones make 9. The bad rows also give 9: the error from the
    // first inner select does not keep the next two from running, and it is still there at the
    // end.
    const struct { const char* inner; int code; std::size_t rows; } cases[] = {
        {"SELECT * FROM crops", WTSqliteStatus::SUCCESS, 9},
        {"SELECT 'bad', -1 FROM crops", WTSqliteStatus::INVALID_DATA, 9},
        {"SELECT * FROM nowhere", WTSqliteStatus::REFUSED, 0},
    };
    for (const auto& [inner, code, rows] : cases) {
        crops->emptyVector();
        status.setCode(WTSqliteStatus::SUCCESS);
        // The cast is needed because the parameter is a plain void pointer. Field reads the text
        // as const again and does not write to it.
        database->execSelectQuery<Field>("SELECT * FROM crops", status, crops.get(), const_cast<char*>(inner));
        EXPECT_EQ(status.getCode(), code) << inner;
        EXPECT_EQ(crops->count(), rows) << inner;
    }
}

TEST_F(DatabaseTest, ValuesNeverBecomePartOfTheStatement) {
    // Pasted into the statement, the quote would end the text and the DROP would run. As a bound
    // value it is stored character by character.
    const std::string evil = "x'); DROP TABLE crops; --";
    // "7" is bound as a text, and the INTEGER column makes it the number that the select below
    // looks for.
    EXPECT_TRUE(database->executeWithValues("INSERT INTO crops VALUES(?, ?)", {evil, "7"}, status));
    // The number of values has to match the placeholders; two for one is an error.
    EXPECT_FALSE(database->executeWithValues("INSERT INTO crops VALUES(?, 1)", {"a", "one too many"}, status));
    ASSERT_EQ(select("SELECT * FROM crops WHERE level = 7"), WTSqliteStatus::SUCCESS);
    ASSERT_EQ(crops->count(), 1u);
    EXPECT_EQ(crops->getValueAtIndex<Crop>(0)->name, evil);

    EXPECT_TRUE(database->doesTableExists("crops", status));
    // Pasted into a query, this name would make its condition true for any table. A table that
    // does not exist is an answer and not an error, so the status stays at SUCCESS.
    EXPECT_FALSE(database->doesTableExists("' OR '1'='1", status));
    EXPECT_EQ(status.getCode(), WTSqliteStatus::SUCCESS);
    EXPECT_TRUE(database->isSchemaValid("SELECT level FROM crops", status));
    EXPECT_FALSE(database->isSchemaValid("SELECT price FROM crops", status));
}

TEST_F(DatabaseTest, TransactionsCanBeTakenBack) {
    database->transactionStart();
    database->executeDeleteQuery("DELETE FROM crops", status);
    database->transactionRollback();
    select("SELECT * FROM crops");
    EXPECT_EQ(crops->count(), 3u);
}

// Half a catalogue must not pass as a whole one.
TEST_F(DatabaseTest, DamagedDatabaseFails) {
    const std::string path = folder + "store.db";
    const auto reopen = [&] {
        return Ref<WTSqliteDbManager>::adopt(WTSqliteDbManager::getNewInstance(path, WTSqliteDbManager::READ_ONLY, status));
    };
    // 5000 names of 55 characters make more than 275,000 bytes, so the table spreads over many
    // pages and can be damaged in part.
    database->executeInsertQuery("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 5000) "
                                 "INSERT INTO crops SELECT printf('crop %050d', i), i FROM n", status);
    ASSERT_EQ(select("SELECT * FROM crops"), WTSqliteStatus::SUCCESS);
    // The old connection has to go before the bytes change, and the new one starts without cached
    // pages.
    database = nullptr;

    std::string bytes = *Files::read(path);
    const std::size_t half = bytes.size() / 2;
    // Only the second half is overwritten. The header and the first pages stay intact, so the file
    // still opens and the select fails midway.
    std::fill(bytes.begin() + static_cast<std::ptrdiff_t>(half), bytes.end(), '\xAB');
    Files::write(path, bytes);
    database = reopen();
    EXPECT_EQ(select("SELECT * FROM crops"), WTSqliteStatus::REFUSED);
    EXPECT_GT(crops->count(), 100u);              // it failed on the way
    database = nullptr;

    std::filesystem::resize_file(path, half);
    database = reopen();
    // A file cut in half may fail on opening or on the select; both count. The null check comes
    // first because select() uses the database.
    EXPECT_TRUE(!database || select("SELECT * FROM crops") == WTSqliteStatus::REFUSED);
}
