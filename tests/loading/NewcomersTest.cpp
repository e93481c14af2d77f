// Who comes onto the farm from some level on comes when the player reaches it, not only after the next start.
#include "social/VisitWorld.h"

#include "PLLevelController.h"
#include "PLMysteryBoxManager.h"
#include "PLNpcVisitorManager.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerModel.h"

namespace {

// Runs the level-up tasks directly and looks at who has come: the mystery box at level 5, the
// peddler at 6, three visitors at 7. invited() puts the state of the three managers into one
// string, so a single comparison covers them. On another player's farm the newcomers hold back
// until the own farm is loaded.
class NewcomersTest : public VisitWorld {
protected:
    NewcomersTest() : VisitWorld("played") {}
    static void reach(int level) { PLLevelController::sharedPLLevelController(true)->performLevelUpTasks(0, level); }
    static std::string invited() {
        std::string all;
        if (state()->getMysteryBoxManager()->getModel()) all += "box ";
        if (state()->getPeddlerManager()->getPeddlerModel()) all += "peddler ";
        return all + std::to_string(state()->getNPCVisitorManager()->getCurrentNPCCount());
    }
};

TEST_F(NewcomersTest, ComeWithTheirLevel) {
    // From level 5 on somebody could be there since the start, and the first row, which expects
    // nobody, would not hold.
    ASSERT_LT(player()->getLevel(), 5);
    for (const auto& [level, expected] :
        std::vector<std::pair<int, std::string>>{{4, "0"}, {5, "box 0"}, {6, "box peddler 0"}, {7, "box peddler 3"}}) {
        reach(level);
        EXPECT_EQ(invited(), expected) << level;
    }
    // Taken before level 8, because a second invitation would set new times. The arrival has to
    // outlast the kill as well.
    const std::int64_t spawn = state()->getMysteryBoxManager()->getModel()->getSpawnTime(),
                       arrival = state()->getPeddlerManager()->getPeddlerModel()->getArrivalTime();
    reach(8);                                         // who is on his way is left alone
    EXPECT_EQ(invited(), "box peddler 3");
    EXPECT_EQ(state()->getMysteryBoxManager()->getModel()->getSpawnTime(), spawn);
    EXPECT_EQ(state()->getPeddlerManager()->getPeddlerModel()->getArrivalTime(), arrival);
    leave();
    kill();
    ASSERT_EQ(invited(), "box peddler 3");
    EXPECT_EQ(state()->getPeddlerManager()->getPeddlerModel()->getArrivalTime(), arrival);
}

TEST_F(NewcomersTest, WaitForTheOwnFarmWhenTheLevelIsReachedAway) {
    goTo("2001");
    reach(7);
    EXPECT_EQ(invited(), "0");
    visits()->loadHome();
    answerFarm("{}");
    EXPECT_EQ(invited(), "box peddler 3");
}

}
