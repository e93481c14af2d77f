// What the kits report once and nobody repeats, and what was paid for, which the store may forget from then on: wherever the game is
// when it hears of it, and wherever it ends, the player has it once.
#include "EventKit.h"
#include "Films.h"
#include "PurchaseWorld.h"
#include "support/JavaTexts.h"
#include "support/Shop.h"

#include "Game.h"
#include "PLNeighborVisitManager.h"

#include <algorithm>
#include <thread>

extern "C" {
// Entry points for Java, declared so that the tests can call them in its place. Name and C linkage
// must match the game's definitions, or the test doesn't link.
JNIEXPORT void JNICALL Java_com_orv_analytics_UnityadsHelper_unityVideAdCallback(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_orv_analytics_AdmobHelper_adRewardedVideoCallback(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_orv_analytics_SuperSonicAdHelper_superSonicAdCallback(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_orv_analytics_SponsorPayHelper_awardFreeCurrency(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_addCoins(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_addGems(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_awardCurrency(JNIEnv*, jclass, jint, jstring);
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_awardFreeCurrency(JNIEnv*, jclass, jint, jstring);
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_onConsumeSuccessful(JNIEnv*, jclass, jint, jstring);
}

namespace {

class ToldOnceTest : public PurchaseWorld {
protected:
    Books books() const override { return {{"coins", player()->getCoins()}, {"gems", player()->getBucks()}}; }

    // Each char becomes one UTF-16 unit, which is right for ASCII alone, so the JSON must hold
    // nothing else.
    void tell(void (*report)(JNIEnv*, jclass, jint, jstring), const std::string& json) {
        std::u16string text(json.begin(), json.end());
        report(&java.environment, nullptr, 0, JavaTexts::text(text));
    }
    void giveFree(const std::string& transaction) {
        tell(Java_com_quillmoor_InAppHelper_awardFreeCurrency, purchaseJson("", transaction));
    }
    // Buys gems_a and hands back the JSON of the purchase. The exchange leaves `paid` empty, so
    // the store lists nothing unless a report puts it back.
    std::string sell() {
        asked = "gems_a";
        pay();
        return std::exchange(paid, {}).back();
    }
    struct Report {
        const char* name;
        Books gives;
        std::function<void()> happen;
    };
    // The sales happen while the table is built, since `json = sell()` runs when the lambda is
    // made and not when it is called. The report itself just brings the word of it.
    std::vector<Report> reports() {
        const auto watched = [](auto* callback) { return [callback] { callback(nullptr, nullptr, kVideoAdWatched); }; };
        return {{"a film", {{"gems", 2}}, watched(Java_com_orv_analytics_UnityadsHelper_unityVideAdCallback)},
            {"a film of the second kit", {{"gems", 2}}, watched(Java_com_orv_analytics_AdmobHelper_adRewardedVideoCallback)},
            {"a film of the third kit", {{"gems", 2}}, watched(Java_com_orv_analytics_SuperSonicAdHelper_superSonicAdCallback)},
            {"gems of the offer wall", {{"gems", 5}},
                [] { Java_com_orv_analytics_SponsorPayHelper_awardFreeCurrency(nullptr, nullptr, 5); }},
            {"coins", {{"coins", 7}}, [] { Java_com_quillmoor_InAppHelper_addCoins(nullptr, nullptr, 7); }},
            {"gems", {{"gems", 9}}, [] { Java_com_quillmoor_InAppHelper_addGems(nullptr, nullptr, 9); }},
            {"a transaction, twice", {{"gems", 100}},
                [this] {
                    giveFree("T1");
                    giveFree("T1");
                }},
            {"a purchase that the store forgets", {{"gems", 50}},
                [this, json = sell()] { tell(Java_com_orv_wintrel_modules_InAppHelper_onConsumeSuccessful, json); }},
            {"a purchase that the store lists again", {{"gems", 50}},
                [this, json = sell()] {
                    // Listed by the store and told as consumed: the same purchase comes by two
                    // ways and must still give its 50 gems once.
                    paid = {json};
                    tell(Java_com_orv_wintrel_modules_InAppHelper_onConsumeSuccessful, json);
                }},
            {"a purchase of the second kit", {{"gems", 30}},
                [this, json = sell()] { tell(Java_com_quillmoor_InAppHelper_awardCurrency, json); }}};
    }
    JavaTexts java;
};

// The parameter names the state the game is in when it hears a report. begin() leads it there and
// goOn() leads it on again; AtPlay needs no step in begin(), and FarmLost is made by the test
// itself, through the files.
class EachState : public ToldOnceTest, public testing::WithParamInterface<const char*> {
protected:
    void begin() {
        const std::string state = GetParam();
        if (state == "Covered") leave();
        if (state == "Visiting" || state == "Loading") {
            // A failed ASSERT leaves begin() alone, not the test that called it. Loading stops
            // here with its request unanswered; Visiting goes on to the answer below.
            ASSERT_TRUE(PurchaseWorld::state()->getNeighborManager()->visitNeighbor("2001"));
        }
        if (state == "Visiting") {
            server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000},"Response":)" +
                          Files::read(source() + "/build/deployment/neighbours/2001.json").value_or("") + "}");
            pass(2);
            ASSERT_TRUE(isVisiting());
        }
        if (state == "Starting") {
            end();
            launch();
        }
        if (state == "Restarting") beginRestart();
        // While the saved game can't be written, the reward has to outlast the kill in some other
        // place.
        if (state == "NotWritable") refuse(gameFile());
    }
    void goOn() {
        const std::string state = GetParam();
        if (state == "Covered") comeBack();
        if (state == "Restarting") endRestart();
        pass(3);
        settleStore();
    }
};

TEST_P(EachState, HasWhatWasToldOnce) {
    // The saved game as it was before the first round. Each round but those of FarmLost starts
    // from this text, so none inherits what another was given.
    const std::string first = Files::read(gameFile()).value_or("");
    const std::vector<Report> each = reports();
    // The three kits tell of the same film, so it pays once: 2 + 5 + 9 + 100 + 50 + 50 + 30 = 246
    // gems, and 7 coins.
    const Report together{"all at once, and the game goes on", {{"gems", 246}, {"coins", 7}}, [&each] {
        std::vector<std::thread> kits;                // the film was one
        for (const Report& report : each) kits.emplace_back(report.happen);
        for (std::thread& kit : kits) kit.join();
    }};
    std::vector<Report> all = each;
    all.push_back(together);
    for (const auto& [name, gives, happen] : all) {
        SCOPED_TRACE(name);
        Clock::pin(LEFT);
        const bool lost = GetParam() == std::string("FarmLost");
        // For FarmLost both the saved game and its copy hold a lone brace, which is no complete
        // JSON, so there is no farm to fall back on.
        for (const char* file : {"SampleGameState.json", "SampleGameState.json.before"})
            WTFileUtil::writeStringToFile(lost ? "{" : first, document(file));
        // The settings remember settled transactions. Left in place, they would have T1 refused in
        // the last round, where it comes again.
        std::filesystem::remove(WTUserDefaults::getPersistedPath());
        paid.clear();
        start();
        settleStore();
        // Taken after the store has settled, so what the start itself brings isn't counted as the
        // report's.
        Books expected = books();
        for (const auto& [thing, count] : gives) expected[thing] += count;
        // The film is asked for before the state begins, as a film report pays what was promised
        // at that time.
        PLAdsManager::sharedInstance()->showRewardedVideo(kRewardedVideoGems);
        begin();
        // Told from another thread, as a kit may do. The join waits for the call but runs no frame
        // of the game: except in the last round, the kill follows straight on.
        std::thread(happen).join();
        if (name == together.name) goOn();
        // After the first kill the reward must be there; after the second it must be there still,
        // and not twice.
        for (int start = 0; start < 2; ++start) {
            killNow();
            if (lost) {                               // a new farm, where purchases wait for the end of the lessons
                overlay()->consumeAllPendingPurchases();
                pass(1);
                settleStore();
            }
            EXPECT_EQ(listed(books()), listed(expected)) << "start " << start + 1;
        }
        end();
    }
}

INSTANTIATE_TEST_SUITE_P(Store, EachState,
    testing::Values("AtPlay", "Covered", "Visiting", "Loading", "Starting", "Restarting", "FarmLost", "NotWritable"),
    [](const auto& test) { return std::string(test.param); });

// More than the saved game remembers of those that are settled: none is forgotten before its note is gone from the disk, too.
TEST_F(ToldOnceTest, HoweverManyWaitEachIsPaidOnce) {
    constexpr int MANY = 150;
    const std::string settings = WTUserDefaults::getPersistedPath(), first = Files::read(gameFile()).value_or("");
    for (const auto& [refused, kind] : {std::pair{gameFile(), "film"}, {settings, "film"}, {gameFile(), "free_T"}, {settings, "free_T"}}) {
        SCOPED_TRACE(refused + " " + kind);
        WTFileUtil::writeStringToFile(first, gameFile());
        start();
        settleStore();
        int expected = player()->getBucks() + MANY;
        // 150 notes of one gem each, film0 to film149 or free_T0 to free_T149, are written before
        // the file is refused, so that the refusal hits the paying and not the promise.
        WTUserDefaults::changeNow([kind](WTMap& values) {
            for (int i = 0; i < MANY; ++i) WTOwedRewards::add(values, kind + std::to_string(i), GEMS_KEY, 1);
        });
        refuse(refused);
        // Paying three times over gives the 150 gems once, even when the saved game or the
        // settings can't be written.
        for (int round = 0; round < 3; ++round) {
            PLAdsManager::sharedInstance()->payFilms();
            EXPECT_EQ(player()->getBucks(), expected);
        }
        for (int more = 0; more < 2; ++more, ++expected) WTInAppCWrapper::didAddGems(1);
        pass(0.2f);
        EXPECT_EQ(player()->getBucks(), expected);
        for (int start = 0; start < 3; ++start) {
            killNow();
            settleStore();
            EXPECT_EQ(player()->getBucks(), expected) << "start " << start;
        }
        end();
        // The next round must not find the notes of this one.
        std::filesystem::remove(settings);
    }
}

TEST_F(ToldOnceTest, ATransactionThatComesAgainIsRefused) {
    start();
    EventKit kit(application);
    const int gems = player()->getBucks();
    // Gives back all gems gained since the test began, so 100 after the second T1 means that it
    // paid nothing.
    const auto give = [&](const char* transaction) {
        giveFree(transaction);
        pass(0.5f);
        settleStore();
        return player()->getBucks() - gems;
    };
    EXPECT_EQ(give("T1"), 100);
    EXPECT_EQ(std::ranges::count(kit.heard, R"(MOFFERWALLGEMS {"gems_credited":"100"})"), 1);
    EXPECT_EQ(give("T1"), 100);
    killNow();
    EXPECT_EQ(give("T1"), 100);
    WTUserDefaults::sharedInstance()->setKeyValue("finishedTransactions", "T0\n");       // by an earlier version of the game
    EXPECT_EQ(give("T0"), 100);
    // T2 pays 100 more: what is refused is a known name, not every transaction after the first.
    EXPECT_EQ(give("T2"), 200);
    end();                                            // the kit hears it
}

}
