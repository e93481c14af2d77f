// What nobody reports again: from any thread it is on the disk when the call returns, whatever the game does meanwhile.
#include "JavaTexts.h"
#include "Shop.h"
#include "TestWorld.h"

#include "AppHooks.h"
#include "WTFileUtil.h"
#include "WTInAppCWrapper.h"
#include "WTMap.h"
#include "WTOwedRewards.h"
#include "WTUserDefaults.h"

#include <algorithm>
#include <atomic>
#include <thread>

extern "C" {
// Declared here so the tests can enter where the Java kits do. C linkage does not carry parameter
// types, so a mismatch with the definitions would go unnoticed by the linker.
JNIEXPORT void JNICALL Java_com_orv_analytics_SuperSonicAdHelper_superSonicAdCallback(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_addCoins(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_addGems(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_awardFreeCurrency(JNIEnv*, jclass, jint, jstring);
}

namespace {

// NONE is a result other than WATCHED: it ends a promise, except one that outlives failure.
constexpr int WATCHED = WTOwedRewards::WATCHED, NONE = 100;

class OwedRewardsTest : public TestWorld {
protected:
    OwedRewardsTest() { std::filesystem::create_directories(folder + "document"); }
    ~OwedRewardsTest() override {
        // A test's hook may refer to its local variables, so it must be gone before the next test.
        AppHooks::shared() = {};
        WTUserDefaults::purge();
    }
    static void endFilm(int result) { Java_com_orv_analytics_SuperSonicAdHelper_superSonicAdCallback(nullptr, nullptr, result); }
    static void addGems(int count) { Java_com_quillmoor_InAppHelper_addGems(nullptr, nullptr, count); }
    void giveFree(const std::string& transaction) {
        const std::string json = purchaseJson("A1", transaction);
        // Copies byte by byte, which is right for ASCII only. The text has to live until the call
        // returns, because the jstring is just a pointer to it.
        std::u16string text(json.begin(), json.end());
        Java_com_quillmoor_InAppHelper_awardFreeCurrency(&java.environment, nullptr, 0, JavaTexts::text(text));
    }
    // Adds up one currency over all rewards, each of which is a map of currency to count. No
    // rewards at all, or a reward without this currency, count as 0.
    static int sum(const WTMap* rewards, const char* key) {
        int all = 0;
        if (rewards)
            for (const auto& [name, reward] : *rewards) all += WTMap::getIntValueForKey(dynamic_cast<const WTMap*>(reward.get()), key, 0);
        return all;
    }
    // What a kill leaves.
    static int owed(const char* key = GEMS_KEY) {
        // The file is read before the purge, since purging writes what still waits, and is then
        // put back. What was only in memory is thereby lost, as in a kill.
        const std::string path = WTUserDefaults::getPersistedPath(), file = WTFileUtil::getStringFromFile(path);
        WTUserDefaults::purge();
        WTFileUtil::writeStringToFile(file, path);
        return sum(WTOwedRewards::getAll(), key);
    }
    JavaTexts java;
};

TEST_F(OwedRewardsTest, AFilmPaysWhatWasPromisedOnceItIsWatched) {
    struct Case {
        bool outlivesFailure;
        std::vector<int> results;
        int gems;
    };
    int before = 0;
    // Rewards are not forgotten between the cases, so before carries the sum so far. A promise
    // pays once: two WATCHED in a row give 3, not 6. After NONE a later WATCHED pays only if the
    // promise outlives failure.
    for (const auto& [outlivesFailure, results, gems] :
        {Case{false, {WATCHED}, 3}, Case{false, {WATCHED, WATCHED}, 3}, Case{false, {NONE, WATCHED}, 0}, Case{true, {NONE, WATCHED}, 3},
            Case{true, {NONE, 7, WATCHED, WATCHED, NONE, WATCHED}, 3}, Case{true, {NONE}, 0}}) {
        WTOwedRewards::promiseFilm(GEMS_KEY, 3, outlivesFailure);
        for (const int result : results) endFilm(result);
        EXPECT_EQ(owed() - before, gems) << outlivesFailure << testing::PrintToString(results);
        before += gems;
    }
    WTOwedRewards::promiseFilm("", 0, true);          // its page gives something else
    endFilm(WATCHED);
    EXPECT_EQ(owed(), before);
}

TEST_F(OwedRewardsTest, GiftsGoToTheShopAsTheKitMeantThem) {
    int news = 0;
    AppHooks::shared().rewardNoted = [&news] { ++news; };
    WTUserDefaults::sharedInstance()->setKeyValue("finishedTransactions", "T0\n");       // by an earlier version of the game
    addGems(5);
    addGems(0);
    Java_com_quillmoor_InAppHelper_addCoins(nullptr, nullptr, 6);
    for (const char* transaction : {"T0", "T1", "T1", "", ""}) giveFree(transaction);
    MainThread::runPosted();
    EXPECT_EQ(news, 7);
    // 405 is 5 + 4 * 100: T0, T1 once although reported twice, and both gifts without a
    // transaction, which cannot be told apart and so count separately.
    EXPECT_EQ(owed(), 405);
    EXPECT_EQ(owed(COINS_KEY), 6);
    struct GiftShop : Shop {
        void awardFreeCurrency(WTInAppCTransaction* t) override {
            heard.push_back("free " + t->getTransactionIdentifier() + " " + std::to_string(t->getCurrency()) + " " + t->getCurrencyType());
        }
    } shop;
    // A reward that is not the shop's: giveGift must answer false for it and leave the shop alone.
    WTOwedRewards::add("a film", GEMS_KEY, 1);
    const Ref<const WTMap> rewards = WTOwedRewards::getAll();
    for (const auto& [name, value] : *rewards)
        for (const auto& [key, count] : *dynamic_cast<const WTMap*>(value.get()))
            EXPECT_EQ(
                WTInAppCWrapper::giveGift(name, key, WTMap::getIntValueForKey(dynamic_cast<const WTMap*>(value.get()), key, 0), &shop),
                name != "a film");
    std::ranges::sort(shop.heard);
    // T0 is missing although it was owed and giveGift accepted it, because it stands among the
    // finished transactions.
    EXPECT_EQ(shop.heard, (std::vector<std::string>{"coins 6", "free  100 Gems", "free  100 Gems", "free T1 100 Gems", "gems 5"}));
}

// Kits start with the app, before the game knows where its files are.
TEST_F(OwedRewardsTest, WaitsForTheGamesFolder) {
    WTUserDefaults::sharedInstance()->setKeyValue("kept", 1);
    // Puts the setting on the disk first, so that the end of the test can tell whether the late
    // write kept it.
    WTUserDefaults::sharedInstance()->flush();
    WTUserDefaults::purge();
    WTFileUtil::setExternalWriteablePath("");
    // Reported and returned from while the folder is unknown, so nothing can be on the disk yet:
    // the first owed() gives 0, and the posted work writes the 5.
    std::thread([] { addGems(5); }).join();
    WTFileUtil::setExternalWriteablePath(folder);
    EXPECT_EQ(owed(), 0);
    MainThread::runPosted();
    EXPECT_EQ(owed(), 5);
    EXPECT_EQ(WTUserDefaults::sharedInstance()->getIntForKey("kept", 0), 1);
}

TEST_F(OwedRewardsTest, AFullDiskIsTriedAgain) {
    const std::string blocked = WTUserDefaults::getPersistedPath() + ".new";
    // A directory under this name keeps a file from being written there, which makes saving fail
    // as a full disk would.
    std::filesystem::create_directory(blocked);
    addGems(5);
    // The failed write does not lose the reward in memory.
    EXPECT_EQ(sum(WTOwedRewards::getAll(), GEMS_KEY), 5);
    std::filesystem::remove(blocked);
    WTUserDefaults::purge();                          // writes what waits
    EXPECT_EQ(owed(), 5);
}

// The game pays, changes settings of its own and even ends, while the kits report.
TEST_F(OwedRewardsTest, NothingIsLostBetweenThreads) {
    constexpr int EACH = 15;
    std::atomic<int> running = 4;
    std::vector<std::thread> kits;
    const auto report = [&](std::function<void()> call) {
        kits.emplace_back([&running, call = std::move(call)] {
            for (int i = 0; i < EACH; ++i) call();
            --running;
        });
    };
    report([] { addGems(1); });
    report([] { Java_com_quillmoor_InAppHelper_addCoins(nullptr, nullptr, 1); });
    report([] {
        // Promise and film follow each other on one thread, so each of the 15 promises meets its
        // own ending. With addGems that makes 2 * 15 gems.
        WTOwedRewards::promiseFilm(GEMS_KEY, 1, false);
        endFilm(WATCHED);
    });
    const auto count = [](WTMap& settings) { settings.setInt("count", WTMap::getIntValueForKey(&settings, "count", 0) + 1); };
    report([count] { WTUserDefaults::changeNow(count); });
    int gems = 0, coins = 0, rounds = 0;
    for (bool last = false; !last; ++rounds) {
        // Read before the round collects: if no kit is running now, their rewards are all in, and
        // this last round finds them. Read afterwards, a reward noted in between would be missed.
        last = running == 0;
        WTUserDefaults::sharedInstance()->change(count);
        WTUserDefaults::sharedInstance()->persist();
        if (const Ref<const WTMap> rewards = WTOwedRewards::getAll()) {
            gems += sum(rewards, GEMS_KEY);
            coins += sum(rewards, COINS_KEY);
            // Gets the same map that was just counted, so rewards noted since then stay owed for a
            // later round.
            WTOwedRewards::forget(rewards);
        }
        MainThread::runPosted();
        // Ends the settings in every third round, so that reports also meet them while they are
        // being written and loaded anew.
        if (rounds % 3 == 0) WTUserDefaults::purge();
    }
    for (std::thread& kit : kits) kit.join();
    EXPECT_EQ(gems, 2 * EACH);
    EXPECT_EQ(coins, EACH);
    // 15 changes by the kit and one per round by this thread. Both read the number and write it
    // back, so a single overlap would leave the count too low.
    EXPECT_EQ(WTUserDefaults::sharedInstance()->getIntForKey("count", 0), EACH + rounds);
}

}
