/*
 * Runs the game loader through complete starts and judges it by the record of its reports: state
 * numbers, then "success", "failed" with code and message, or "quit". The tests damage the shipped
 * files, the loader's own copies, the clock or the server's answers, and start again. A loader
 * that has finished ignores another load(), so resetGameLoader() comes before a fresh start.
 * Copies of stores and saved defaults outlast that reset, and many tests build on this.
 */
#include "LoaderWorld.h"
#include "Server.h"

#include "VGStoresHandler.h"
#include "VXNSocialWrapper.h"
#include "WTSqliteDbManager.h"

namespace {

class LoaderTest : public LoaderWorld {
protected:
    // The loader's own copy of a store, as opposed to the shipped file under shipped().
    static std::string copy(int store) { return VGLoadUtil::getStorePathForId(store); }
    static int version(int store) {
        return WTUserDefaults::sharedInstance()->getIntForKey(VGStoresHandler::getDefaultKeyForStoreId(std::to_string(store)), 0);
    }
    // An empty name means that the catalogue does not hold the product, which is how tests notice
    // a catalogue that was not loaded.
    static std::string hen() {
        const VGObject* object = VGObject::getProduct(1, 4, 1);
        return object ? object->getName() : "";
    }
};

TEST_F(LoaderTest, RunsEveryStepOnce) {
    start();
    EXPECT_EQ(takeHeard(), wholeStart);
    EXPECT_TRUE(loader()->getGameStatus());
    EXPECT_EQ(version(1), 1);
    EXPECT_EQ(hen(), "Hen");
    // The record was emptied above, so anything heard now would come from this second call.
    load();
    EXPECT_TRUE(heard.empty());
}

// Every step that can fail, and what a second attempt does once the cause is gone.
class LoaderFailureTest;
// damage runs before the first start, heard is the last report of that start, and retried is the
// complete record of the second attempt. The class is declared ahead because it takes this struct
// as its parameter.
struct Failure {
    const char* name;
    std::function<void(const LoaderFailureTest&)> damage;
    const char* heard;
    std::vector<std::string> retried;
};
// GoogleTest finds this by the parameter's type, so it has to stay in the same namespace as
// Failure.
void PrintTo(const Failure& failure, std::ostream* out) { *out << failure.name; }

// A failed ASSERT leaves this function but not its caller: the test goes on and is marked as
// failed.
void change(const std::string& store, const std::string& statement) {
    WTSqliteStatus status;
    const auto database = Ref<WTSqliteDbManager>::adopt(WTSqliteDbManager::getNewInstance(store, WTSqliteDbManager::READ_WRITE, status));
    ASSERT_TRUE(database->executeUpdateQuery(statement, status)) << status.getMessage();
}

// The damage functions are lambdas outside the class, so the protected helpers they call are made
// public here.
class LoaderFailureTest : public LoaderTest, public ::testing::WithParamInterface<Failure> {
public:
    using LoaderWorld::configuration;
    using LoaderWorld::ship;
    // Hides the base's configure() without replacing it: start() is a member of the base and still
    // calls its own.
    void configure(const std::string& global) const { ship("gameConfig.json", configuration(global)); }
    std::string file(const char* name) const { return shipped() + name; }
};

TEST_P(LoaderFailureTest, IsReportedOnceAndResumed) {
    GetParam().damage(*this);
    start();
    ASSERT_FALSE(heard.empty());
    EXPECT_EQ(heard.back(), GetParam().heard);
    // Exactly one final report: a failure is neither repeated nor followed by a success.
    EXPECT_EQ(std::count_if(
                  heard.begin(), heard.end(), [](const std::string& event) { return event.starts_with("failed") || event == "success"; }),
        1);
    // Everything is restored, whatever the case had damaged.
    for (const char* name : {"1.sqlite", "2.sqlite", "3.sqlite", "SampleGameState.json"}) ship(name);
    configure(R"("version":2)");
    takeHeard();
    // load() and not start(), with no reset before it, so the loader goes on from the step that
    // failed.
    load();
    EXPECT_EQ(heard, GetParam().retried);
}

// What a second attempt reports, by the step it resumes at; a failed store, for instance, begins
// at "3" because the configuration is already loaded. FAILURES copies these lists while it is
// being built, so they must be defined above it.
const std::vector<std::string> FROM_CONFIGURATION{"2", "3", "4", "6", "5", "7", "success"}, FROM_STORES{"3", "4", "6", "5", "7", "success"},
    FROM_GAME{"5", "7", "success"}, QUITS{"quit"};
using Test = const LoaderFailureTest&;
// The report alone does not tell what a retry does: MissingStore and MissingCategory both end in
// "failed 3 KG_L_CRITICAL", yet the first resumes with the stores and the second quits.
// NoStoragePath empties the storage path but keeps the three stores.
const Failure FAILURES[] = {
    {"NoConfiguration", [](Test t) { t.ship("gameConfig.json", "{}"); }, "failed 100 k_L_RESPONSE_CODE_100", FROM_CONFIGURATION},
    {"NoStoragePath", [](Test t) { t.ship("gameConfig.json", t.configuration("", "", "")); }, "failed 3 KG_L_CRITICAL", FROM_CONFIGURATION},
    // These two hold until the game is started anew.
    {"ForcedUpdate", [](Test t) { t.configure(R"("version":1.6,"forceupdate":true,"versionupdatetext":"Update!")"); }, "failed 2 Update!",
        {"2", "failed 2 Update!"}},
    {"Closed", [](Test t) { t.configure(R"("close_game":true,"game_close_msg":"Closed")"); }, "failed 5 Closed", {"2", "failed 5 Closed"}},
    {"MissingStore", [](Test t) { std::filesystem::remove(t.file("2.sqlite")); }, "failed 3 KG_L_CRITICAL", FROM_STORES},
    {"CutStore", [](Test t) { std::filesystem::resize_file(t.file("1.sqlite"), 40'000); }, "failed 3 KG_L_CRITICAL", FROM_STORES},
    {"OtherStore", [](Test t) { change(t.file("3.sqlite"), "update stores set _id = 4"); }, "failed 3 KG_L_CRITICAL", FROM_STORES},
    {"MissingCategory", [](Test t) { change(t.file("3.sqlite"), "drop table store3cat2prods"); }, "failed 3 KG_L_CRITICAL", QUITS},
    {"InvalidRow", [](Test t) { change(t.file("1.sqlite"), "update store1cat5prods set speedup_cost = '1,-1' where _id = 2"); },
        "failed 3 KG_L_INVALID_META_DATA", QUITS},
    {"NoGame", [](Test t) { t.ship("SampleGameState.json", "{"); }, "failed 4 KG_S_CRITICAL", FROM_GAME}};
// The names become parts of test names, so they must be unique and free of spaces and punctuation.
INSTANTIATE_TEST_SUITE_P(Steps, LoaderFailureTest, ::testing::ValuesIn(FAILURES), [](const auto& failure) { return failure.param.name; });

TEST_F(LoaderTest, RefusedGameIsReported) {
    // configure() hands this same object to the loader, so it is enough to change it before
    // start().
    connection->accepts = false;
    start();
    EXPECT_EQ(heard.back(), "failed 4 KG_S_CRITICAL");
    EXPECT_FALSE(loader()->getGameStatus());
}

TEST_F(LoaderTest, BrokenCopiesOfStoresAreReplacedInTheSameStart) {
    for (const int store : {2, 3}) {
        ASSERT_TRUE(Files::write(copy(store), "no database"));
        // The stored 1 equals the version in the configuration, so age is no reason to replace
        // these copies; the loader has to find the damage itself.
        WTUserDefaults::sharedInstance()->setKeyValue("store_user_def_prefix" + std::to_string(store), 1);
    }
    start();
    // "3" and "4" come twice, as the stores are read again after the replacement. Two broken
    // copies cost one repetition, not two.
    EXPECT_EQ(heard, (std::vector<std::string>{"2", "3", "4", "3", "4", "6", "5", "7", "success"}));
    EXPECT_EQ(version(2), 1);
    EXPECT_EQ(hen(), "Hen");
}

// One wrong reference between its pages, and rows come twice, or without end.
TEST_F(LoaderTest, ACopyThatRepeatsItsRowsIsReplacedToo) {
    start();
    std::string bytes = Files::read(copy(2)).value_or("");
    const std::string whole = bytes;
    constexpr std::size_t PAGE = 4096, LAST_BRANCH = 8, FIRST_ENTRY = 12;
    // Starts at the second page, since the first one begins with the header of the database file.
    for (std::size_t page = PAGE; page < bytes.size(); page += PAGE) {
        if (bytes[page] != 5) continue;               // it leads to other pages
        // The position of the page's first entry, high byte first: 15 and 251 give 15 * 256 + 251
        // = 4091. Without the casts, bytes above 127 would count as negative where char is signed.
        const std::size_t entry =
            static_cast<unsigned char>(bytes[page + FIRST_ENTRY]) * 256u + static_cast<unsigned char>(bytes[page + FIRST_ENTRY + 1]);
        // An entry begins with the four-byte number of the page it leads to. Written over the last
        // branch, it makes the first branch be read a second time at the end.
        bytes.replace(page + LAST_BRANCH, 4, bytes, page + entry, 4);
    }
    // Without a branching page the loop changes nothing, and the test would prove nothing.
    ASSERT_NE(bytes, whole);
    ASSERT_TRUE(Files::write(copy(2), bytes));
    loader()->resetGameLoader();
    takeHeard();
    start();
    EXPECT_EQ(heard, (std::vector<std::string>{"2", "3", "4", "3", "4", "6", "5", "7", "success"}));
    EXPECT_TRUE(Files::read(copy(2)) == whole);
}

TEST_F(LoaderTest, AStoreThatIsBrokenInTheAppLeavesNoHalfCatalogue) {
    // Here the shipped file itself is broken, so a fresh copy of it is no help.
    change(shipped() + "3.sqlite", "drop table store3cat2prods");
    start();
    EXPECT_EQ(heard.back(), "failed 3 KG_L_CRITICAL");
    // Neither the copy nor its version stays behind, and store 1 is not offered although it is
    // whole.
    EXPECT_FALSE(Files::exists(copy(3)));
    EXPECT_EQ(version(3), 0);
    EXPECT_EQ(hen(), "");
    ship("3.sqlite");
    // After a reset the repaired store loads in an ordinary start, without the repetition that a
    // broken copy would cause.
    loader()->resetGameLoader();
    takeHeard();
    start();
    EXPECT_EQ(heard, wholeStart);
}

TEST_F(LoaderTest, CopiesStoresOnlyWhenTheyAreNewer) {
    start();
    // Starts with store 1 at the given version and tells which file was used: the copy is marked
    // "Duck", while the shipped store still says "Hen".
    const auto taken = [&](int shippedVersion) {
        // The configuration kept from the last start has to go, so that the one shipped next is
        // read.
        std::filesystem::remove(folder + "document/gameConfig.json");
        ship("gameConfig.json",
            configuration(R"("version":1)", "", "https://cdn.test/", R"("1":{"version":)" + std::to_string(shippedVersion) + "}"));
        change(copy(1), "update store1cat4prods set _name = 'Duck'");
        loader()->resetGameLoader();
        start();
        return hen();
    };
    // The stored version is 1 at this point. An equal or a lower one keeps the copy; 2 replaces it
    // and is stored in turn.
    EXPECT_EQ(taken(1), "Duck");
    EXPECT_EQ(taken(0), "Duck");
    EXPECT_EQ(taken(2), "Hen");
    EXPECT_EQ(version(1), 2);
}

// The older copy will do until there is room for the new one; without a whole one there is no farm.
TEST_F(LoaderTest, AFullDiskLeavesTheCopyThatIsThere) {
    start();
    change(copy(1), "update store1cat4prods set _name = 'Duck'");
    // With 0 stored, the shipped version 1 counts as newer and the loader wants to copy it.
    WTUserDefaults::sharedInstance()->setKeyValue(VGStoresHandler::getDefaultKeyForStoreId("1"), 0);
    const auto next = [&] {
        takeHeard();
        loader()->resetGameLoader();
        start();
        return hen();
    };
    // A directory in the place of the new file keeps it from being written, as a full disk would.
    std::filesystem::create_directory(copy(1) + ".new");
    EXPECT_EQ(next(), "Duck");
    EXPECT_EQ(takeHeard(), wholeStart);
    // The version stays at 0, so a later start tries the copy again.
    EXPECT_EQ(version(1), 0);
    // Now the old copy is unusable as well, and the start can no longer be whole.
    std::filesystem::resize_file(copy(1), 40'000);
    next();
    EXPECT_NE(takeHeard(), wholeStart);
    // With the obstacle gone, the next start replaces the copy and stores its version.
    std::filesystem::remove(copy(1) + ".new");
    EXPECT_EQ(next(), "Hen");
    EXPECT_EQ(version(1), 1);
}

TEST_F(LoaderTest, LanguageSwitchIsWholeOrNotAtAll) {
    start();
    const VGObject* kept = VGObject::getProduct(1, 4, 1);
    // changeLanguage() only picks the language; the result tells whether the catalogue was then
    // read in it.
    const auto switchTo = [&](int language) {
        loader()->changeLanguage(language);
        return loader()->startStoresParsingForLanguage();
    };
    EXPECT_TRUE(switchTo(kLanguageFrench));
    EXPECT_EQ(hen(), "Poule");
    EXPECT_EQ(kept->getName(), "Hen");                   // whoever kept it holds no dead object
    EXPECT_FALSE(switchTo(kLanguageGerman));             // the stores have no German
    EXPECT_EQ(hen(), "Poule");
    // Store 3 is cut while the others stay whole, so a switch that took over store by store would
    // show "Hen" already.
    std::filesystem::resize_file(copy(3), 20'000);
    EXPECT_FALSE(switchTo(kLanguageEnglish));
    EXPECT_EQ(hen(), "Poule");
    // Unlike a start, a failed switch leaves the damaged copy where it is.
    EXPECT_TRUE(Files::exists(copy(3)));
    ship("3.sqlite");
    std::filesystem::copy_file(shipped() + "3.sqlite", copy(3), std::filesystem::copy_options::overwrite_existing);
    EXPECT_TRUE(switchTo(kLanguageEnglish));
    EXPECT_EQ(hen(), "Hen");
    // The failed switches in between have not taken the loader out of its finished state.
    EXPECT_EQ(loader()->getLoaderState(), kVGGameLoaderState_Completed);
}

TEST_F(LoaderTest, OldCatalogueGoesWithItsFarm) {
    start();
    // This reference accounts for one of the counts checked below.
    const Ref<VGObject> first = VGObject::getProduct(1, 4, 1);
    const auto restart = [&] {
        loader()->resetGameLoader();
        start();
    };
    restart();
    EXPECT_GT(first->retainCount(), 1);                  // the old farm may still be on its way out
    restart();
    // After the second restart the test's own reference is the last one; a higher count would mean
    // that something still holds the first catalogue.
    EXPECT_EQ(first->retainCount(), 1);
}

TEST_F(LoaderTest, LoginDuringPlayOnlyRenewsTheUser) {
    EXPECT_FALSE(loader()->getSocialUser());
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"k1","userType":"3"})");
    start();
    EXPECT_EQ(takeHeard(), wholeStart);
    // The game is loaded by now, so this login changes the user and sets off no step.
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"k2","userType":"3"})");
    EXPECT_TRUE(heard.empty());
    EXPECT_EQ(loader()->getSocialUser()->getUserKey(), "k2");
}

TEST_F(LoaderTest, NoticesOnlyAClockThatWasMoved) {
    start();
    // Time that merely passes is no change to the clock, however long it is.
    Clock::advance(100'000);
    EXPECT_FALSE(loader()->isDeviceTimeModified(300));
    // Both directions, one second beyond the limit of 300 and one within 302. Each pass has to end
    // with the difference settled, or the next one would start from a wrong base.
    for (const int moved : {-301, 301}) {
        Clock::setWallClock(Clock::nowExact() + moved);
        EXPECT_TRUE(loader()->isDeviceTimeModified(300));
        EXPECT_FALSE(loader()->isDeviceTimeModified(302));
        loader()->setCurrentServerTime(START);           // an honest reply does not forgive it
        EXPECT_TRUE(loader()->isDeviceTimeModified(300));
        loader()->setServerTimeDiff();                   // the forced restart does
        EXPECT_FALSE(loader()->isDeviceTimeModified(0));
        Clock::setWallClock(Clock::nowExact() + 200);    // put right by the network, within the limit
        loader()->setCurrentServerTime(0);               // a reply without a time
        // The 200 seconds still count, because a reply without a time settles nothing; the reply
        // with START below does.
        EXPECT_TRUE(loader()->isDeviceTimeModified(100));
        loader()->setCurrentServerTime(START);
        EXPECT_FALSE(loader()->isDeviceTimeModified(100));
    }
}

TEST_F(LoaderTest, QuickRestartKeepsTheTimeDifference) {
    ship("gameConfig.json", configuration());
    start();                                             // the pinned clock stands at the configuration's time
    // Lets time pass, has the difference stored anew and reads it back. The fallback 99 is
    // positive, so a missing value fails the first check below.
    const auto differenceAfter = [&](int seconds) {
        Clock::advance(seconds);
        loader()->setServerTimeDiff();
        return WTUserDefaults::sharedInstance()->getLongForKey("xrdif30fg", 99);
    };
    const auto first = differenceAfter(0);
    EXPECT_LE(first, 0);
    const auto second = differenceAfter(100);
    EXPECT_EQ(second, first - 100);
    // Only 30 seconds after the last change, the stored value is left as it was.
    EXPECT_EQ(differenceAfter(30), second);
    // The 30 seconds passed over are not lost: 30 + 91 = 121 since the value last changed.
    EXPECT_EQ(differenceAfter(91), second - 121);
}

// Offers the loader a move of the user: the configuration enables it and the application names a
// second set of addresses. Both are set in the constructor, before a test calls start().
class PortTest : public LoaderTest {
protected:
    PortTest() {
        application = R"({"game_id":7,"app_key":"k","game_code":"SNZ","game_server_url":"https://game.test/","social_server_url":"s",
            "game_log_server_url":"l","in_app_log_server_url":"i","game_server_url_am":"https://am.test/","game_log_server_url_am":"m"})";
        ship("gameConfig.json", configuration("", R"("is_porting_enabled":true)"));
    }
    Server server;
};

TEST_F(PortTest, MovesTheUserOnce) {
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"k1","userType":"3"})");
    start();
    // The load stops after "6" and waits for the server's answer.
    EXPECT_EQ(takeHeard(), (std::vector<std::string>{"2", "3", "4", "6"}));
    ASSERT_EQ(server.requests.size(), 1u);
    EXPECT_EQ(server.requests[0].url, "https://game.test/user/k1/port_am_user");
    EXPECT_EQ(server.requests[0].body, "");
    server.answer(R"({"Required":{"status":false,"statusCode":1012}})");
    EXPECT_EQ(takeHeard(), std::vector<std::string>{"failed 0 SERVER_IS_NOT_RESPONDING_MSG"});
    // The failed move is asked for again, and the record resumes at "6".
    load();
    server.answer(R"({"Required":{"status":true}})");
    // The frames inside load() ran before the answer came, so the remaining steps need new ones.
    frames(10);
    EXPECT_EQ(takeHeard(), (std::vector<std::string>{"6", "5", "7", "success"}));
    loader()->resetGameLoader();
    start();
    EXPECT_EQ(takeHeard(), wholeStart);
    // One request for each of the two attempts; the start after the successful move sent none.
    EXPECT_EQ(server.requests.size(), 2u);
}

TEST_F(PortTest, GuestWithoutLoginStaysWhereHeIs) {
    // Without a login there is no user to move, so the whole start runs and the server is not
    // asked.
    start();
    EXPECT_EQ(heard, wholeStart);
    EXPECT_TRUE(server.requests.empty());
}

TEST_F(LoaderTest, RefusesAnIncompleteApplication) {
    application = R"({"game_id":7})";
    EXPECT_FALSE(loader()->loadGameConfiguraion(this));
    // The refusal is not remembered as done: a second call checks and reports again.
    EXPECT_FALSE(loader()->loadGameConfiguraion(this));
    EXPECT_EQ(heard, (std::vector<std::string>{"failed 6 KG_L_CRITICAL", "failed 6 KG_L_CRITICAL"}));
}

}
