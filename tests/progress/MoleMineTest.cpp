// The mole mine: dynamite is taken once, the wait ends whatever happens meanwhile, each reward is paid once.
#include "storage/StorageWorld.h"

#include "PLGameStateHandler.h"
#include "PLMoleMineManager.h"
#include "PLQuestManager.h"
#include "PLQuestModel.h"
#include "PLToolClaim.h"
#include "PLUIMoleMine.h"
#include "PLUserState.h"
#include "PLWaitLimits.h"

#include <set>

namespace {

constexpr const char* DYNAMITE = "3_5_1";

// State 0 adds no mine to the saved game, so only the level is set and the game makes its own. The
// rewards are copied into a vector first, since an initializer_list does not own its elements and
// the returned lambda outlives this call.
GameStart mineOf(int level, int state = 0, int dynamites = 0, std::initializer_list<std::pair<const char*, int>> rewards = {}) {
    std::vector<std::pair<std::string, int>> found(rewards.begin(), rewards.end());
    return {.change = [=](WTMap& data) {
        data.getValueForKey<WTMap>("user")->setInt("level", level);
        if (state == 0) return;
        const auto mine = makeRef<WTMap>(), held = makeRef<WTMap>();
        for (const auto& [identifier, count] : found) held->setInt(identifier, count);
        mine->setInt("mine_state", state);
        mine->setInt("mine_dynamite_count", dynamites);
        mine->setLong("mine_start_time", 1'700'000'000 - 100);
        mine->set("reward_meta_id", held);
        data.getValueForKey<WTMap>("grid_objs")->set("mole_mine", mine);
    }};
}

// Begins with 100 coins and 10 bucks, on which the sums below rest: a find of 100 coins gives 200,
// one of two bucks gives 12.
class MineWorld : public StorageWorld {
protected:
    explicit MineWorld(const GameStart& start) : StorageWorld(start) { purse(100, 10); }
    static PLMoleMineManager* mine() { return state()->getMoleMineManager(); }
    static PLMoleMineModel* model() { return mine()->getMineModelObject(); }
    // Keeps the order in which the model walks its rewards. The tests compare whole lists, so that
    // order counts as well as the content.
    static std::vector<std::string> found() {
        std::vector<std::string> identifiers;
        for (const auto& [identifier, count] : *model()->getRewards()) identifiers.push_back(identifier);
        return identifiers;
    }
    void wait(float seconds) {
        Director::shared()->stepWithoutDrawing(seconds);
        frames(2);
    }
    // Builds the saved form of the whole game anew at each call, so it shows what a save would
    // hold now. The returned Ref keeps the mine's map alive when the game around it is dropped.
    static Ref<WTMap> saved() {
        const Ref<WTMap> game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        return game->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("grid_objs")->getValueForKey<WTMap>("mole_mine");
    }
};

struct ReadyMine : MineWorld { ReadyMine() : MineWorld(mineOf(10)) {} };
// One level short: at 9 the mine is locked, at 10 it can be opened.
struct LockedMine : MineWorld { LockedMine() : MineWorld(mineOf(9)) {} };
struct DiggingMine : MineWorld { DiggingMine() : MineWorld(mineOf(10, kMineDigging, 1, {{"2_1_1-1", 2}})) {} };
// The part after the dash tells two finds of the same good apart, as a map holds a key only once.
struct FullMine : MineWorld {
    FullMine() : MineWorld(mineOf(10, kMineRewardsReady, 2, {{"2_2_1-1", 100}, {"3_5_2-1", 1}, {"3_5_2-2", 1}})) {}
};
// Only the middle reward can be paid. One tap has to pass over the first, pay one buck and drop
// the last, or the mine would never be ready again.
struct FormerMine : MineWorld {
    FormerMine() : MineWorld(mineOf(10, kMineRewardsReady, 2, {{"1_1_1-1", 1}, {"2_1_1-1", 1}, {"3_5_99-1", 1}})) {}
};
// Digging with no dynamite is a state that play cannot reach; loading has to turn it into a ready
// mine and not wait for an end.
struct DamagedMine : MineWorld { DamagedMine() : MineWorld(mineOf(10, kMineDigging, 0, {{"2_1_1-1", 2}})) {} };

}

TEST_F(ReadyMine, TakesDynamiteOnceAndSavesWhatWillBeFound) {
    const int held = goods()->getCountForKey(DYNAMITE);
    ASSERT_GE(held, 2);
    EXPECT_FALSE(mine()->startProcessing(DYNAMITE, held + 1));
    EXPECT_EQ(goods()->getCountForKey(DYNAMITE), held);
    {
        // The claim lasts until the closing brace. While it stands even the amount held is
        // refused; once it is gone the same mine starts with two.
        const PLToolClaim explosion(DYNAMITE);                // a rock is being blown up
        EXPECT_FALSE(mine()->startProcessing(DYNAMITE, held));
    }
    EXPECT_TRUE(mine()->startProcessing(DYNAMITE, 2));
    // The mine is digging already, so this third dynamite must stay in the barn: the count falls
    // by two and not by three.
    EXPECT_FALSE(mine()->startProcessing(DYNAMITE, 1));
    EXPECT_EQ(goods()->getCountForKey(DYNAMITE), held - 2);
    EXPECT_EQ(found().size(), 2u);
    ASSERT_TRUE(saved());
    EXPECT_EQ(WTMap::getIntValueForKey(saved(), "mine_state", 0), kMineDigging);
    // Five seconds before the end it still digs; the next six lead one second past it. So the
    // change is shown to come within that span, and not merely at some time.
    wait(static_cast<float>(mine()->getWaitTime(2)) - 5);
    EXPECT_EQ(model()->getState(), kMineDigging);
    wait(6);
    EXPECT_EQ(model()->getState(), kMineRewardsReady);
    EXPECT_EQ(WTMap::getIntValueForKey(saved(), "mine_state", 0), kMineRewardsReady);
}

// It was dug a hundred times before it gave parts for land.
TEST_F(ReadyMine, WhatIsNewInTheTableComesAmongTheRest) {
    constexpr const char* PICKS = "mole_mine_items_map";
    const char* former = R"({"2_1_1_1":10,"2_2_1_100":40,"3_5_2_1":20,"3_5_4_1":30,"total_used_count":100})";
    PLUserState* record = state()->getUserStats();
    // Enough for every dig below: 1 + 50 * 10 + 5000 = 5501.
    goods()->addItem(DYNAMITE, 10'000);
    // Sets the state back by hand, so that no dig has to be waited for, and takes the find out
    // again, so that the next one is alone in the list. A failed ASSERT leaves only this lambda,
    // not the test.
    const auto dig = [](std::set<std::string>& kinds) {
        model()->setState(kMineReady);
        ASSERT_TRUE(mine()->startProcessing(DYNAMITE, 1));
        ASSERT_EQ(found().size(), 1u);
        kinds.insert(found()[0]);
        model()->removeReward(found()[0]);
    };
    std::set<std::string> kinds;
    dig(kinds);
    for (int luck = 1; luck <= 50; ++luck) {
        Random::pin(luck);
        // Each round starts from the same old counts, 10 + 40 + 20 + 30 = 100, with another pinned
        // luck. Without this the digs of one round would weigh on the next.
        record->getItemsProbablityUsedCountMap()->set(PICKS, Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(former)));
        kinds.clear();
        for (int i = 0; i < 10; ++i) dig(kinds);
        EXPECT_TRUE(kinds.contains("2_2_1-1") && kinds.contains("3_5_2-1")) << luck;
        EXPECT_GE(kinds.size(), 6u) << luck;
    }
    const std::int64_t counted = record->getItemsProbablityTotalUsedCount(PICKS);
    for (int i = 0; i < 5000; ++i) dig(kinds);
    // Each dig must add exactly one. Had the counts been begun anew on the way, the total would be
    // lower than this sum.
    EXPECT_EQ(record->getItemsProbablityTotalUsedCount(PICKS), counted + 5000) << "play alone never begins the counts anew";
}

TEST_F(LockedMine, OpensWithItsLevelAndTellsWhenThatIs) {
    EXPECT_EQ(model()->getState(), kMineLocked);
    mine()->handleTouchOnMoleMine({0, 0});
    EXPECT_FALSE(mine()->startProcessing(DYNAMITE, 1));
    player()->setLevel(10);
    mine()->unlockMoleMine();
    EXPECT_EQ(model()->getState(), kMineReady);
}

TEST_F(DiggingMine, EndsInTimeAlthoughTheGameWasAway) {
    EXPECT_EQ(model()->getState(), kMineDigging);
    // The clock jumps without any frame being run, as when the game was in the background. The
    // second call below must find nothing left to do.
    Clock::pin(START + 3600);
    mine()->renewAfterPause();
    EXPECT_EQ(model()->getState(), kMineRewardsReady);
    mine()->renewAfterPause();
    EXPECT_EQ(model()->getState(), kMineRewardsReady);
}

TEST_F(DiggingMine, TakesNoLongerForAClockThatWasSetBack) {
    // Without a limit the dig would last more than a million seconds, over eleven days. After the
    // limits are applied it may take no longer than a fresh dig with one dynamite.
    model()->setStartTime(static_cast<std::int64_t>(START) + 1'000'000);
    PLWaitLimits::apply();
    mine()->renewAfterPause();
    EXPECT_EQ(model()->getState(), kMineDigging);
    wait(static_cast<float>(mine()->getWaitTime(1)) + 1);
    EXPECT_EQ(model()->getState(), kMineRewardsReady);
}

TEST_F(DiggingMine, EndsAtOnceWhenItIsPaidFor) {
    mine()->speedUpCurrentProcess();
    EXPECT_EQ(model()->getState(), kMineRewardsReady);
    mine()->handleTouchOnMoleMine({0, 0});
    EXPECT_EQ(player()->getBucks(), 12);
    EXPECT_EQ(model()->getState(), kMineReady);
    // The tap has emptied the mine, so asking for the reward directly pays nothing more: 10 + 2
    // stays 12.
    mine()->awardUserWithMineOutputProduct();
    EXPECT_EQ(player()->getBucks(), 12);
    mine()->handleTouchOnMoleMine({0, 0});
    EXPECT_FALSE(popUps()->isAnyOpen()) << "a second tap wants no more dynamite";
    // The tap just after the collecting one is swallowed; after a little over a second a tap
    // counts again and opens the offer.
    seconds(1.1f);
    mine()->handleTouchOnMoleMine({0, 0});
    EXPECT_TRUE(popUps()->isAnyOpen());
}

TEST_F(FullMine, HandsOverOneThingAtATapAndKeepsWhatFindsNoRoom) {
    const int axes = goods()->getCountForKey("3_5_2");
    player()->setLevel(26);
    // The quest has to be there before the axe is handed over, as its count is expected to rise by
    // that one axe.
    state()->getQuestManager()->appendQuestItemsUptoCurrentLevel();
    mine()->handleTouchOnMoleMine({0, 0});
    EXPECT_EQ(player()->getCoins(), 200);
    EXPECT_EQ(found(), (std::vector<std::string>{"3_5_2-1", "3_5_2-2"}));
    // Asked right after the tap, with no save called for here: handing over has to save by itself.
    EXPECT_EQ(unsaved(), "");
    mine()->handleTouchOnMoleMine({0, 0});
    EXPECT_EQ(goods()->getCountForKey("3_5_2"), axes + 1);
    const PLQuestModel* goal = state()->getQuestManager()->getModelForKey("2_3_14");
    EXPECT_EQ(goal ? goal->getCount() : 0, 1);
    goods()->addItem("3_5_1", 500);                           // the barn is full
    mine()->handleTouchOnMoleMine({0, 0});
    // The axe that found no room stays in the mine, and the state stays with it, so a later tap
    // can still fetch it.
    EXPECT_EQ(found(), std::vector<std::string>{"3_5_2-2"});
    EXPECT_EQ(model()->getState(), kMineRewardsReady);
}

TEST_F(FormerMine, WhatHasNoRowAnyMoreDoesNotLieBeforeTheRest) {
    mine()->handleTouchOnMoleMine({0, 0});
    EXPECT_EQ(player()->getBucks(), 11);
    EXPECT_EQ(model()->getState(), kMineReady);
}

TEST_F(DamagedMine, BeginsAnew) { EXPECT_EQ(model()->getState(), kMineReady); }
