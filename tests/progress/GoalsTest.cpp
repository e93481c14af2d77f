// Goals: each action counts once, where it belongs; each stage is paid once, whatever is counted or pressed meanwhile.
#include "storage/StorageWorld.h"

#include "PLAchievementCompletePopUp.h"
#include "PLDailyLoginManager.h"
#include "PLGameStateHandler.h"
#include "PLInventoryManager.h"
#include "PLPopUpTag.h"
#include "PLQuestManager.h"
#include "PLQuestsCell.h"
#include "PLSocialQuestManager.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "PLVGQuestItem.h"
#include "PLWaitLimits.h"
#include "WTJsonUtil.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Texture.h"

namespace {

// Harvests of any crop and of wheat; 10, 20 and 40 harvests within ten minutes; 1, 4 and 10 pieces of land.
constexpr const char *HARVEST = "2_3_1", *WHEAT_HARVEST = "2_3_2", *QUICK = "2_3_15", *LAND = "2_3_10";

// The lambda captures by copy, so the text outlives this call and is still there when the start
// data is changed. An empty text leaves the achievements of the start data as they are.
GameStart with(const std::string& achievements) {
    return {.change = [=](WTMap& data) {
        data.getValueForKey<WTMap>("user")->setInt("level", 14);
        if (!achievements.empty()) data.set("achievements", Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(achievements)));
    }};
}

// Every test starts at level 14 in a fresh world; the static helpers go through the one shared
// player state, so they also work on goals loaded from a save.
struct GoalsTest : StorageWorld {
    // The 10 is the balance in bucks from which the tests reckon, as in 10 + 1 + 2 = 13 after two
    // stages of the land goal.
    explicit GoalsTest(const std::string& achievements = "") : StorageWorld(with(achievements)) { purse(100, 10); }
    static PLQuestManager* quests() { return state()->getQuestManager(); }
    static PLQuestModel* goal(const char* key) { return quests()->getModelForKey(key); }
    // A goal without a model gives -1, which keeps "not begun" apart from a count of 0.
    static int counted(const char* key) { return goal(key) ? goal(key)->getCount() : -1; }
    // Sends one action per harvest, so the goal is judged after each of them. Tests that need one
    // big step call performQuestAction with the amount instead.
    static void harvest(const char* crop, int times = 1) {
        for (int i = 0; i < times; ++i) quests()->performQuestAction(kQuestCropHarvested, crop, 1);
    }
    static void claim(const char* key) { quests()->claimRewardsOfQuest(goal(key), {}); }
    static PLAchievementCompletePopUp* banner() { return popUp<PLAchievementCompletePopUp>(kPopUpAchievementBanner); }
    // The clock is moved before the director steps, so timers that fire in that step already see
    // the new time. Pinning the clock alone, as some tests do, moves time on without running any
    // timer.
    void pass(int seconds) {
        Clock::pin(Clock::nowExact() + seconds);
        Director::shared()->stepWithoutDrawing(static_cast<float>(seconds));
        frames(2);
    }
    // What the saved game would hold of a goal.
    static Ref<WTMap> saved(const char* key) {
        // The whole game is built anew on each call and owned here, so what comes back is the
        // state at this moment, not what an earlier call saw.
        const Ref<WTMap> game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        const auto* all = game->getValueForKey<WTMap>("data")->getValueForKey<WTArray>("achievements");
        for (std::size_t i = 0; all && i < all->count(); ++i)
            if (auto* entry = all->getValueAtIndex<WTMap>(i); WTMap::getStringValueForKey(entry, "cid", "") == key) return entry;
        return nullptr;
    }
};

struct WindowTest : GoalsTest {
    // The count of 8 is the sum of the slots, 5 + 3. Keys are minutes after started_at, so key 8
    // stands for 1699999400 + 480 seconds. The second goal is one the catalogue does not have.
    WindowTest() : GoalsTest(R"([{"cid":"2_3_15","meta_id":"2_3_15","stage":1,"count":8,"status":1,"started_at":1699999400,
        "time_slots":[{"key":0,"value":5},{"key":8,"value":3}]},{"cid":"2_3_99","meta_id":"2_3_99","status":2}])") {}
};

}

TEST_F(GoalsTest, AnActionCountsWhereItBelongs) {
    harvest(CORN);
    harvest(WHEAT, 2);
    quests()->performQuestAction(kQuestCropSown, WHEAT, 1);
    // One corn and two wheat make 3 for any crop, but only 2 for wheat; the sowing adds to
    // neither.
    EXPECT_EQ(counted(HARVEST), 3);
    EXPECT_EQ(counted(WHEAT_HARVEST), 2);
    EXPECT_EQ(counted(QUICK), 3);
    EXPECT_EQ(counted(LAND), -1);

    state()->setGameMode(kModeVisiting);              // the goals there are the neighbour's
    harvest(WHEAT, 30);
    EXPECT_EQ(counted(HARVEST), 3);
    state()->setGameMode(kModeOwnFarm);

    // The count is already 3, so a plain addition would overflow; it has to stop at the largest
    // int.
    quests()->performQuestAction(kQuestCropHarvested, CORN, std::numeric_limits<int>::max());
    EXPECT_EQ(counted(HARVEST), std::numeric_limits<int>::max());
}

TEST_F(GoalsTest, EachStageIsPaidOnce) {
    quests()->performQuestAction(kQuestLandOpened, kQuestAnyItem, 5);            // beyond the second stage at once
    // Five pieces pass both 1 and 4, yet only the first stage counts as completed until it is
    // claimed.
    EXPECT_EQ(quests()->getCompletedAchievementsCount(), 1);
    EXPECT_TRUE(banner());
    EXPECT_NE(quests()->getFirstClaimableQuestIndex(), -1);
    // Claiming moves the goal to its second stage but keeps the count of 5, which is enough for 4,
    // so that stage is reached without another action.
    claim(LAND);
    EXPECT_EQ(goal(LAND)->getStatus(), kQuestStageReached);
    EXPECT_EQ(quests()->getCompletedAchievementsCount(), 2);
    claim(LAND);
    EXPECT_EQ(player()->getBucks(), 13);                                         // one, then two
    claim(LAND);                                                                 // 5 of 10: nothing to collect
    EXPECT_EQ(player()->getBucks(), 13);
    EXPECT_EQ(goal(LAND)->getStatus(), kQuestInProgress);

    quests()->performQuestAction(kQuestLandOpened, kQuestAnyItem, 5);
    // Taken before the claims, since the start data may already hold some of these items.
    const int statues = state()->getInventoryManager()->getInventoryCountForItem("1_1_5");
    // Only the first of the three claims finds something to collect: 13 + 5 = 18 bucks and a
    // single statue.
    for (int i = 0; i < 3; ++i) claim(LAND);
    EXPECT_EQ(player()->getBucks(), 18);
    EXPECT_EQ(state()->getInventoryManager()->getInventoryCountForItem("1_1_5"), statues + 1);
    quests()->performQuestAction(kQuestLandOpened, kQuestAnyItem, 5);
    // A finished goal takes no more actions, so the count stays at 10 instead of rising to 15.
    EXPECT_EQ(counted(LAND), 10);
    EXPECT_EQ(WTMap::getIntValueForKey(saved(LAND), "status", -1), kQuestFinished);
    EXPECT_EQ(quests()->getFirstClaimableQuestIndex(), -1);
}

TEST_F(GoalsTest, DoubleExperienceIsPromisedAndPaid) {
    quests()->performQuestAction(kQuestLandOpened, kQuestAnyItem, 1);
    const Ref<PLQuestsCell> row(PLQuestsCell::getInstance(nullptr));
    const auto* promised = static_cast<const Label*>(memberOf(row, "xpLabel"));
    // Starting from zero makes the experience after the claim equal to the reward itself.
    player()->setExperience(0);
    row->updateCell(VGObject::get<PLVGQuestItem>(LAND));
    const int single = std::stoi(promised->getString());
    // The multiplier changes after the first reading, so the row has to be updated again before
    // its label shows the doubled amount.
    player()->setMulitplicatinFactor(2);
    row->updateCell(VGObject::get<PLVGQuestItem>(LAND));
    EXPECT_EQ(promised->getString(), std::to_string(2 * single));
    claim(LAND);
    EXPECT_EQ(player()->getExperience(), 2 * single);
}

TEST_F(GoalsTest, TheDecorationOfTheLastStageFliesToTheShop) {
    quests()->performQuestAction(kQuestLandOpened, kQuestAnyItem, 10);
    const std::string prize = PLUtil::getThumnailImagePath("1_1_5");
    for (int stage = 1; stage <= 3; ++stage) {
        claim(LAND);
        int flying = 0;
        // Flying prizes are recognised by their texture file among the children of the control
        // layer. No frame runs between the claims, so a sprite has no time to land and vanish
        // before it is counted.
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildren())
            if (const auto* star = dynamic_cast<const Sprite*>(child.get()); star && star->getTexture()->getFile() == prize) ++flying;
        EXPECT_EQ(flying, stage == 3 ? 1 : 0) << stage;
    }
}

TEST_F(GoalsTest, ABrokenStreakBeginsAnewButAReachedStageStays) {
    quests()->performQuestAction(kQuestWheelSpun, kQuestAnyItem, 1);
    for (const int days : {1, 2}) {
        // A last login one day back keeps the streak and its count of 1; two days back means a day
        // was missed, and the count falls to 0.
        state()->getUserStats()->setDailyLoginUseTime(START - days * 86'400);
        state()->getDailyLoginManager()->noticeNewDay();
        EXPECT_EQ(counted("2_3_11"), days < 2) << days;
    }
    quests()->performQuestAction(kQuestWheelSpun, kQuestAnyItem, 2);
    // The two spins have reached the stage, so this reset must leave it claimable; the claim then
    // brings 10 + 1 = 11 bucks.
    quests()->resetQuestState(kQuestWheelSpun);
    claim("2_3_11");
    EXPECT_EQ(player()->getBucks(), 11);
    EXPECT_EQ(goal("2_3_11")->getStatus(), kQuestInProgress);
}

TEST_F(GoalsTest, TheBannerGoesByItself) {
    quests()->performQuestAction(kQuestLandOpened, kQuestAnyItem, 1);
    ASSERT_TRUE(banner());
    // Thirty steps of 0.05 make 1.5 seconds, in small steps as in a running game, with nothing
    // pressed.
    for (int i = 0; i < 30; ++i) Director::shared()->stepWithoutDrawing(0.05f);
    EXPECT_FALSE(banner());
}

TEST_F(GoalsTest, AWindowIsNoLongerAfterAClockThatWasAhead) {
    Clock::pin(START + 86'400);
    // The window opens a day ahead. Once the clock is back, a plain difference would leave 86400 +
    // 600 seconds; the limit cuts that to the full window of 600.
    harvest(CORN);
    Clock::pin(START);
    PLWaitLimits::apply();
    EXPECT_EQ(goal(QUICK)->getRemainingTime(), 600);
}

// Five harvests in the first minute and three in the ninth; ten minutes have passed since the first.
TEST_F(WindowTest, OldMinutesNoLongerCount) {
    // One second past the ten minutes is enough to drop the first slot: 8 - 5 = 3.
    pass(1);
    EXPECT_EQ(counted(QUICK), 3);
    EXPECT_EQ(goal(QUICK)->getQuestStartTime(), 1'699'999'880);         // the ninth minute is the first one now
    EXPECT_EQ(WTMap::getIntValueForKey(saved(QUICK), "count", -1), 3);

    Clock::pin(Clock::nowExact() + 600);              // the game was away: its timers stood still
    quests()->reScheduleTimer();
    EXPECT_EQ(goal(QUICK)->getStatus(), kQuestWindowEmpty);
    EXPECT_EQ(counted(QUICK), 0);

    // Twelve are more than the 10 needed, but the action that opens the window does not complete
    // the stage; the next harvest does, at 13.
    quests()->performQuestAction(kQuestCropHarvested, CORN, 12);                 // begins anew, and is reached by the next one
    EXPECT_EQ(goal(QUICK)->getStatus(), kQuestInProgress);
    harvest(CORN);
    EXPECT_EQ(goal(QUICK)->getStatus(), kQuestStageReached);
    // Twice the length of the window, so a count that could still expire would be gone by now.
    pass(1200);
    harvest(CORN);
    EXPECT_EQ(counted(QUICK), 13);                    // what was reached waits, and counts no further
    claim(QUICK);
    // Unlike the land goal, which carries its count into the next stage, a timed goal starts the
    // next one from 0.
    EXPECT_EQ(counted(QUICK), 0);
    EXPECT_EQ(goal(QUICK)->getStage(), 2);

    // The clock now stands before the times used so far; harvests must still be counted from 0 up
    // to 2.
    Clock::pin(Clock::nowExact() - 3600);
    harvest(CORN, 2);
    EXPECT_EQ(counted(QUICK), 2);
}

TEST_F(WindowTest, AGoalThatIsGoneFromTheCatalogueDoesNothing) {
    ASSERT_TRUE(goal("2_3_99"));
    claim("2_3_99");
    EXPECT_EQ(player()->getBucks(), 10);
    EXPECT_EQ(quests()->getFirstClaimableQuestIndex(), -1);
}

TEST_F(GoalsTest, SavedGoalsAreReadOrRefused) {
    // For refused records only the refusal is checked, so their stage and count are mere fillers.
    struct Case { const char* saved; bool good; int stage, count; };
    // A missing stage or a stage of 0 is read as 1, and a missing count as 0. Without cid, meta_id
    // or status the record is refused.
    const Case cases[] = {
        {R"({"cid":"2_3_1","meta_id":"2_3_1","status":1})", true, 1, 0},
        {R"({"cid":"2_3_1","meta_id":"2_3_1","status":2,"stage":0,"count":25})", true, 1, 25},
        {R"({"cid":"2_3_15","meta_id":"2_3_15","status":1,"stage":2,"count":4,"started_at":2699999990})", true, 2, 4},
        {R"({"meta_id":"2_3_1","status":1})", false, 0, 0},
        {R"({"cid":"2_3_1","status":1})", false, 0, 0},
        {R"({"cid":"2_3_1","meta_id":"2_3_1"})", false, 0, 0}};
    for (const Case& each : cases) {
        const Ref<WTMap> map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(each.saved));
        // A new record for each case, so nothing read earlier can hide a value that is missing.
        const Ref<PLQuestModel> record = makeRef<PLQuestModel>();
        ASSERT_EQ(record->populate(map), each.good) << each.saved;
        if (!each.good) continue;
        EXPECT_EQ(record->getStage(), each.stage) << each.saved;
        EXPECT_EQ(record->getCount(), each.count) << each.saved;
        if (!map->getValueForKey("started_at")) continue;
        // Goes through getMapR as well, so the time has to survive both reading and writing;
        // 2699999990 is above 2147483647.
        EXPECT_EQ(WTMap::getLongValueForKey(Ref<WTMap>::adopt(record->getMapR()), "started_at", 0), 2'699'999'990) << "no 32 bits hold it";
    }
}

TEST_F(GoalsTest, WhatWasReachedOnAVisitIsToldAtHomeOneByOne) {
    PLSocialQuestManager* social = state()->getSocialQuestManager();
    quests()->performQuestAction(kQuestTrainPointsEarned, kQuestAnyItem, 10);    // before the visit: no second banner
    ASSERT_TRUE(banner());
    banner()->removeFromParent();
    // Has to come after the first goal is reached and before the next two, because only what is
    // reached from here on is told at home.
    social->initializeMapBeforeNeighbourVisit();
    quests()->performQuestAction(kQuestSaleAdvertised, kQuestAnyItem, 2);
    quests()->performQuestAction(kQuestPetsFed, kQuestAnyItem, 3);
    while (banner()) banner()->removeFromParent();

    // Two rounds for the two goals reached during the visit; the call after the loop finds nothing
    // left to tell.
    for (int told = 0; told < 2; ++told) {
        social->checkAndShowAcheivementNotification(1);
        ASSERT_TRUE(banner()) << told;
        const PLAchievementCompletePopUp* first = banner();
        social->checkAndShowAcheivementNotification(1);                          // waits for the one on the screen
        EXPECT_EQ(banner(), first);
        banner()->removeFromParent();
        EXPECT_FALSE(banner());
    }
    social->checkAndShowAcheivementNotification(1);
    EXPECT_FALSE(banner());
}
