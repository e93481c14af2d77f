// The game's own database: made new, brought up from every older version, and untouched when that fails.
#include "GameWorld.h"

#include "PLGameDBManager.h"
#include "PLGameState.h"
#include "PLSocialMessageManager.h"
#include "PLUserState.h"
#include "VGUtil.h"
#include "WTSqliteDbManager.h"

#include <fstream>
#include <sqlite3.h>

namespace {

class GameDBTest : public GameWorld {
protected:
    // The folder has to be there before a database file can be opened in it.
    GameDBTest() { std::filesystem::create_directories(VGUtil::getStoresPath()); }
    // The shared manager would otherwise carry its connection over into the next test.
    ~GameDBTest() override { PLGameDBManager::releaseShared(); }

    static PLGameDBManager* database() { return PLGameDBManager::sharedInstance(true); }
    static std::string path() { return VGUtil::getStoresPath() + "gamedb.sqlite"; }
    // Rows as lines, columns with bars.
    static std::string ask(const std::string& sql) {
        sqlite3* file = nullptr;
        std::string rows;
        EXPECT_EQ(sqlite3_open(path().c_str(), &file), SQLITE_OK);
        char* problem = nullptr;
        sqlite3_exec(
            file, sql.c_str(),
            [](void* text, int count, char** values, char**) {
                // Runs once for each row. A NULL is written as "-", a bar follows each column but
                // the last, and a newline ends the row, as in "100000000|-2|Fan Page".
                for (int i = 0; i < count; ++i)
                    *static_cast<std::string*>(text) += std::string(values[i] ? values[i] : "-") + (i + 1 < count ? "|" : "\n");
                // Anything but zero would make SQLite abort the statement.
                return 0;
            },
            &rows, &problem);
        // An error becomes part of the answer, so a comparison with the expected rows fails and
        // shows the reason.
        if (problem) rows += std::string("error ") + problem;
        sqlite3_free(problem);
        sqlite3_close(file);
        return rows;
    }
    // Describes every column by name, NOT NULL, default and primary key. Sorting by name matters:
    // a column added later stands last in its table, while a new file may have it elsewhere.
    static std::string shape() {
        std::string text;
        for (const char* table :
            {"local_notification", "social_messages", "social_msg_sent_time", "social_linked_users", "social_constants"})
            text += ask("SELECT name, \"notnull\", dflt_value, pk FROM pragma_table_info('" + std::string(table) + "') ORDER BY name");
        return text;
    }

    // The files that older versions of the game left behind.
    static void make(int version) {
        // Starts from no file at all, so nothing of the version made before shows through.
        database()->deletedGameDB();
        ask("CREATE TABLE [local_notification] (id text NOT NULL PRIMARY KEY,date_ integer,noti_msg text,waiting_time integer,current_time_ integer,"
            "operation_time integer,noti_id integer UNIQUE,op_type integer); INSERT INTO local_notification (id) VALUES ('kept')");
        // Tables are added in the steps in which they appeared: messages from version 2, friends
        // and constants from 3, the two help counts from 5. Files 3 and 4 differ only in their
        // number, and so do 0 and 1.
        if (version > 1)
            ask("CREATE TABLE [social_messages] (msg_id integer NOT NULL PRIMARY KEY,sender_id varchar NOT NULL DEFAULT '',"
                "receiver_id varchar NOT NULL DEFAULT '',msg_text text NOT NULL DEFAULT 'Default MsG',is_read boolean NOT NULL DEFAULT 0,msg_time timestamp);"
                "CREATE TABLE [social_msg_sent_time] (user_id varchar NOT NULL PRIMARY KEY UNIQUE,last_msg_time timestamp NOT NULL)");
        if (version > 2)
            ask("CREATE TABLE [social_linked_users] (cid varchar NOT NULL,user_name varchar NOT NULL,facebook_id varchar,user_level smallint NOT NULL,"
                "relation smallint NOT NULL DEFAULT 0,social_id integer PRIMARY KEY,updated_time timestamp,is_needy boolean NOT NULL DEFAULT 0);"
                "INSERT INTO social_linked_users (cid,user_name,user_level,relation,social_id) VALUES ('7','Friend',3,2,7),(0,'Fan Page',0,-2,100000000),(1,'Connect',0,-1,1000000001);"
                "CREATE TABLE [social_constants] (constant varchar PRIMARY KEY,value integer NOT NULL DEFAULT 0)");
        if (version > 4)
            ask("ALTER TABLE social_linked_users ADD tree_helpR_count smallint DEFAULT 0; ALTER TABLE social_linked_users ADD train_helpR_count smallint DEFAULT 0");
        // Comes after the tables, and alone decides which version the game takes the file for.
        ask("PRAGMA user_version = " + std::to_string(version));
    }
    static constexpr const char* PSEUDO =
        "SELECT social_id, relation, user_name FROM social_linked_users WHERE relation < 0 ORDER BY social_id";
    static constexpr const char* FRIENDS = "SELECT user_name FROM social_linked_users WHERE relation >= 0";
};

TEST_F(GameDBTest, EveryVersionBecomesTheNewestAndKeepsItsRows) {
    database()->populateGameDB();
    // A file made new is the yardstick: every version brought up must end with the same columns.
    const std::string newest = shape();
    EXPECT_EQ(ask("PRAGMA user_version"), "6\n");
    EXPECT_EQ(ask(PSEUDO), "100000000|-2|Fan Page\n1000000001|-1|Connect\n");
    // The old messages table has no such column. Finding it shows that the yardstick is a real,
    // new description and not an empty text.
    EXPECT_NE(newest.find("is_reply"), std::string::npos);
    for (int version = 0; version <= 5; ++version) {
        SCOPED_TRACE(version);
        make(version);
        // Has to be set before the migration, because a file of version 2 takes this time over
        // into its constants. For the other versions the constant is expected to read 0.
        PLGameState::sharedGameState(true)->getUserStats()->setSocialMsgTS(77);
        database()->populateGameDB();
        EXPECT_EQ(shape(), newest);
        EXPECT_EQ(ask("PRAGMA user_version"), "6\n");
        EXPECT_EQ(ask(PSEUDO), "100000000|-2|Fan Page\n1000000001|-1|Connect\n");
        // Friends are kept from versions 4 and 5 only. Those of version 3 are dropped, and older
        // files had no such table.
        EXPECT_EQ(ask(FRIENDS), version > 3 ? "Friend\n" : "");                    // fetched anew
        EXPECT_EQ(ask("SELECT id FROM local_notification"), "kept\n");
        EXPECT_EQ(database()->getValueOfConstantFormDb(PLSocialMessageManager::getSocialMsgTsConstantName()), version == 2 ? 77 : 0);
    }
    // A higher number than the game knows must be neither migrated nor set back.
    ask("PRAGMA user_version = 9");                   // of a later app
    database()->populateGameDB();
    EXPECT_EQ(ask("PRAGMA user_version"), "9\n");
}

TEST_F(GameDBTest, AMigrationThatFailsLeavesTheFileAsItWas) {
    make(5);
    ask("ALTER TABLE social_messages RENAME TO other; CREATE VIEW social_messages AS SELECT * FROM other");      // a view takes no column
    // The stored CREATE statements of the whole file: any table or column left over from a
    // half-done migration would change them.
    const std::string before = ask("SELECT sql FROM sqlite_master ORDER BY name");
    database()->populateGameDB();
    // The number must stay too. With 6 written, the next start would take the unfinished file for
    // a new one.
    EXPECT_EQ(ask("PRAGMA user_version"), "5\n");
    EXPECT_EQ(ask("SELECT sql FROM sqlite_master ORDER BY name"), before);
}

// SQLite asks this about each statement of a new connection.
int hideVersion(void*, int action, const char* name, const char* value, const char*, const char*) {
    return action == SQLITE_PRAGMA && std::string(name) == "user_version" && !value ? SQLITE_DENY : SQLITE_OK;
}
// Has the form of an extension's entry point, through which SQLite hands over each new connection.
// The result passes on whether the hook was set.
int hideVersions(sqlite3* file, char**, const sqlite3_api_routines*) { return sqlite3_set_authorizer(file, hideVersion, nullptr); }

TEST_F(GameDBTest, AVersionThatCannotBeReadIsNoOldOne) {
    make(5);
    const std::string before = ask("SELECT sql FROM sqlite_master ORDER BY name");
    // Holds for every connection opened in this process from now on. It is set after the last
    // question and reset before the next, since the helper itself reads the version.
    sqlite3_auto_extension(reinterpret_cast<void (*)()>(hideVersions));
    database()->populateGameDB();
    sqlite3_reset_auto_extension();
    EXPECT_EQ(ask("PRAGMA user_version"), "5\n");
    EXPECT_EQ(ask(FRIENDS), "Friend\n");
    EXPECT_EQ(ask("SELECT sql FROM sqlite_master ORDER BY name"), before);
}

// The server sends the friends again. What only cannot be had at the moment is no damage.
TEST_F(GameDBTest, ADamagedFileGivesWayToANewOne) {
    // Fills the file with "x" from the given byte to its end. Opening for reading and writing
    // keeps the bytes before it and the length.
    const auto overwrite = [](std::streamoff from) {
        std::fstream file(path(), std::ios::in | std::ios::out | std::ios::binary);
        file.seekp(from);
        file << std::string(std::filesystem::file_size(path()) - static_cast<std::size_t>(from), 'x');
    };
    // From 0 the header goes too, so it is no database any more. From 4096 and cut at 5000 the
    // beginning still looks right and the damage is met only further in.
    const std::pair<const char*, std::function<void()>> damages[] = {
        {"no database", [&] { overwrite(0); }}, {"lost pages", [&] { overwrite(4096); }},
        {"cut", [] { std::filesystem::resize_file(path(), 5000); }}};
    for (const auto& [name, damage] : damages) {
        SCOPED_TRACE(name);
        make(5);
        damage();
        // The loop counter is also the expected constant: 0 in the new file, then 1 as written in
        // the first round. A second start that replaced the file again would give 0.
        for (int start = 0; start < 2; ++start) {
            // Closing makes the next call open the file afresh, as a new start of the game would.
            database()->closeConnection();
            database()->populateGameDB();
            EXPECT_EQ(ask("PRAGMA user_version"), "6\n");
            EXPECT_EQ(ask(PSEUDO), "100000000|-2|Fan Page\n1000000001|-1|Connect\n");
            EXPECT_EQ(database()->getValueOfConstantFormDb("a"), start);
            EXPECT_TRUE(database()->updateConstantInDb("a", 1));
        }
        // The old file is put aside under this name. That remove returns true proves it was there,
        // and it clears the way for the next case.
        EXPECT_TRUE(std::filesystem::remove(path() + ".damaged"));
    }

    make(5);
    sqlite3* other = nullptr;
    ASSERT_EQ(sqlite3_open(path().c_str(), &other), SQLITE_OK);
    // The exclusive lock keeps others from reading. That looks like failure for the moment, but
    // the file is whole.
    ASSERT_EQ(sqlite3_exec(other, "BEGIN EXCLUSIVE", nullptr, nullptr, nullptr), SQLITE_OK);
    database()->populateGameDB();
    // Closing ends the open transaction and its lock, so the questions below can be answered.
    sqlite3_close(other);
    EXPECT_FALSE(std::filesystem::exists(path() + ".damaged"));
    EXPECT_EQ(ask(FRIENDS), "Friend\n");
}

TEST_F(GameDBTest, FriendsThatRefuseToGoHoldNothingBack) {
    make(3);
    // Every delete of a friend now fails, and a file of version 3 needs just that on its way up.
    // The migration has to finish all the same: the friend stays and has the new column with 0.
    ask("CREATE TRIGGER stay BEFORE DELETE ON social_linked_users BEGIN SELECT RAISE(ABORT, 'no'); END");
    database()->populateGameDB();
    EXPECT_EQ(ask("PRAGMA user_version"), "6\n");
    EXPECT_EQ(ask("SELECT user_name, tree_helpR_count FROM social_linked_users WHERE relation >= 0"), "Friend|0\n");
}

TEST_F(GameDBTest, ValuesNeverBecomeStatements) {
    database()->populateGameDB();
    // Pasted into a statement, this would end the text early and drop the table. Bound as a value
    // it is only a name.
    const std::string name = "it's'); DROP TABLE social_constants; --";
    EXPECT_TRUE(database()->updateConstantInDb(name, 1));
    // Writes to the same name again: one row must remain. The number needs more than 32 bits on
    // its way in and out.
    EXPECT_TRUE(database()->updateConstantInDb(name, 5'000'000'000));
    EXPECT_EQ(database()->getValueOfConstantFormDb(name), 5'000'000'000);
    // A constant that was never written reads as 0.
    EXPECT_EQ(database()->getValueOfConstantFormDb("other"), 0);
    EXPECT_EQ(ask("SELECT count(*) FROM social_constants"), "1\n");
    EXPECT_TRUE(database()->execute("INSERT INTO social_msg_sent_time VALUES (?, ?)", {"o'neil", "12"}));
    EXPECT_EQ(ask("SELECT user_id, last_msg_time FROM social_msg_sent_time"), "o'neil|12\n");
}

// Made ahead of its use, written by two at a time, killed at any moment, deleted: what the open connection left is whole.
TEST_F(GameDBTest, AKilledGameLosesNothing) {
    database()->prepareGameDB();
    EXPECT_TRUE(database()->updateConstantInDb("a", 1)) << "waits until the file is ready";
    database()->populateGameDB();
    // The second writer: another connection, while the manager keeps its own open.
    ask("INSERT INTO social_constants VALUES ('b', 2)");
    const auto afterKill = [&] {
        // Copying the files while the connection is open gives what a killed process leaves
        // behind: nothing was closed or tidied up first.
        const std::string copy = folder + "killed.sqlite";
        // The log goes with the file, as committed rows may so far stand only there. Overwriting
        // is needed because this runs twice.
        for (const char* part : {"", "-wal"})
            std::filesystem::copy_file(path() + part, copy + part, std::filesystem::copy_options::overwrite_existing);
        WTSqliteStatus status;
        // Opening the copy lets SQLite recover the rows from the log.
        const auto connection =
            Ref<WTSqliteDbManager>::adopt(WTSqliteDbManager::getNewInstance(copy, WTSqliteDbManager::READ_WRITE, status));
        return connection
            ->getFirstValue("SELECT group_concat(constant || value) FROM (SELECT * FROM social_constants ORDER BY constant)", {}, status)
            .value_or("");
    };
    // Each constant is joined to its value, and group_concat sets commas between them: a with 1
    // and b with 2 give "a1,b2".
    EXPECT_EQ(afterKill(), "a1,b2");
    database()->carryOver();
    EXPECT_TRUE(database()->updateConstantInDb("a", 3));
    EXPECT_EQ(afterKill(), "a3,b2");

    EXPECT_TRUE(database()->deletedGameDB());
    // No file may be left, not even the log: one that outlived its database could be taken for
    // part of the next.
    EXPECT_TRUE(std::filesystem::is_empty(VGUtil::getStoresPath()));
    database()->prepareGameDB();
    database()->populateGameDB();
    // The file made after the deletion knows nothing of a and b.
    EXPECT_EQ(ask("SELECT count(*) FROM social_constants"), "0\n");
}

TEST_F(GameDBTest, StatementsTellHowTheyEnded) {
    database()->populateGameDB();
    EXPECT_TRUE(database()->insertData("INSERT INTO social_constants VALUES ('a', 1)"));
    EXPECT_FALSE(database()->insertData("INSERT INTO nowhere VALUES (1)"));
    EXPECT_TRUE(database()->updateData("UPDATE social_constants SET value = 3"));
    const auto connection = Ref<WTSqliteDbManager>::adopt(database()->getGameDbConnection());
    EXPECT_TRUE(database()->isDataExist(connection, "SELECT 1 FROM social_constants WHERE value = 3"));
    EXPECT_FALSE(database()->isDataExist(connection, "SELECT 1 FROM social_constants WHERE value = 4"));
    // A statement that fails counts as no data, just as one without rows. The status tells them
    // apart.
    EXPECT_FALSE(database()->isDataExist(connection, "SELECT 1 FROM nowhere"));
    EXPECT_EQ(database()->getStatus().getCode(), 8);
    EXPECT_FALSE(database()->isDataExist(nullptr, "SELECT 1"));
    EXPECT_EQ(database()->fectchData("SELECT nothing"), nullptr);
    EXPECT_TRUE(database()->deletetData("DELETE FROM social_constants"));
    EXPECT_TRUE(database()->deletedGameDB());
    EXPECT_FALSE(std::filesystem::exists(path()));
    // Nothing is left to delete, and the second call says so.
    EXPECT_FALSE(database()->deletedGameDB());
}

}
