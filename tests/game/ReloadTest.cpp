// One game after another in the same run: nothing of the first stays beside the second.
#include "farm/FarmWorld.h"

#include "PLAnimalManager.h"
#include "PLDeltaManager.h"
#include "PLSocialQuestManager.h"
#include "engine/Scheduler.h"

namespace {

// Loads one game after another within a single run and compares what stands on the farm by five
// counts: patches, habitats, trees, decorations and animals. The tests cover a load that fails at
// its end, the timers of a game that is given up, and two visits to a neighbour and back. They
// work on the shared game state and farm, so leftovers of an earlier game show as a higher count,
// a remaining timer or a changed snapshot.
class ReloadTest : public FarmWorld {
protected:
    static std::array<std::size_t, 5> counts() {
        // A farm may have no list of a kind; that counts as 0.
        const auto count = [](const WTArray* list) { return list ? list->count() : 0; };
        const Ref<WTArray> habitats = Ref<WTArray>::adopt(currentFarm()->getHabitatsR()),
                           trees = Ref<WTArray>::adopt(currentFarm()->getTreesR());
        return {count(currentFarm()->getPatches()), count(habitats), count(trees), count(currentFarm()->getDecorations()),
                static_cast<std::size_t>(state()->getAnimalManager()->getAllAnimalsCount())};
    }
    // Parsed anew at each call, so the game that a test breaks on purpose leaves the next one
    // whole.
    static Ref<WTMap> game() {
        return Ref<WTMap>::adopt(
            WTJsonUtil::createWTMapFromString(Files::read(source() + "/build/deployment/neighbours/3001.json").value_or("")));
    }
};

TEST_F(ReloadTest, AGameThatCannotBeReadLeavesNothingOnTheNextOne) {
    controller()->flushMainController();
    state()->flushGameState();
    ASSERT_TRUE(state()->loadGameStateFromServer(game()));
    // The counts of a clean load are the measure. The check for animals below makes sure that
    // there is something that could be left over.
    const auto expected = counts();
    EXPECT_GT(expected[4], 0u);

    state()->flushGameState();
    const Ref<WTMap> broken = game();
    auto* grid = broken->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("grid_objs");
    const Ref<WTArray> obstacles = makeRef<WTArray>();       // the last section of the farm
    // An empty map cannot be read as an obstacle. As the section comes last, the rest of the farm
    // already stands when the load fails.
    obstacles->addValue(makeRef<WTMap>());
    grid->setKeyValue("obstacles", obstacles);
    EXPECT_FALSE(state()->loadGameStateFromServer(broken));
    // No flush stands between the two loads on purpose: getting rid of the half-loaded farm is up
    // to the loading itself.
    EXPECT_TRUE(state()->loadGameStateFromServer(game()));      // the save before it, or the other copy
    EXPECT_EQ(counts(), expected);
}

TEST_F(ReloadTest, TimersOfAGameEndWithIt) {
    // The reference keeps the manager alive beyond the flush, so that the scheduler can still be
    // asked about it. The count of 1 shows that there was a timer to end.
    const Ref<PLSocialQuestManager> quests = state()->getSocialQuestManager();
    EXPECT_EQ(Director::shared()->scheduler()->count(quests), 1u);
    controller()->flushMainController();
    state()->flushGameState();
    EXPECT_EQ(Director::shared()->scheduler()->count(quests), 0u);
}

// To a neighbour and home again, as the farm screen sees it.
TEST_F(ReloadTest, AVisitThereAndBack) {
    const auto expected = counts();
    // The number of views on the map shows what the counts cannot: pictures whose objects are
    // gone.
    const std::size_t views = map()->getChildren().size();
    const int coins = player()->getCoins();
    // Twice, since something left by the first visit may only show at the second.
    for (int visit = 0; visit < 2; ++visit) {
        const Ref<WTMap> own = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
        const std::string before = WTJsonUtil::getStringFromMap(own->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("grid_objs"));
        state()->setGameMode(kModeVisiting);
        // The views go before the state is reset, the new game is loaded next, and only then are
        // its objects shown. The way home keeps the same order.
        state()->getFarmManager()->removeAllFarmObjects();
        state()->resetGameState();
        ASSERT_TRUE(state()->loadGameStateFromServer(game()));
        controller()->loadObjects();
        seconds(2);
        lookAt({9, 19});
        // A tap on the neighbour's farm must not reach the own game; the comparison of "grid_objs"
        // at the end would show it.
        tapCell({9, 19});
        // If both farms had equal counts, coming home would prove nothing.
        EXPECT_NE(counts(), expected);

        state()->setGameMode(kModeReturningHome);
        state()->getFarmManager()->removeAllFarmObjects();
        state()->resetGameState();
        ASSERT_TRUE(state()->loadGameStateFromServer(Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR())));
        controller()->loadObjects();
        state()->setGameMode(kModeOwnFarm);
        seconds(2);
        EXPECT_EQ(counts(), expected);
        EXPECT_EQ(map()->getChildren().size(), views);
        EXPECT_EQ(player()->getCoins(), coins);
        EXPECT_FALSE(state()->isPostingDisabled());
        const Ref<WTMap> after = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
        EXPECT_EQ(WTJsonUtil::getStringFromMap(after->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("grid_objs")), before);
    }
}

}
