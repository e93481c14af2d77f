// On the way to a neighbour and home again: whatever fails or comes between, the player is at one place, and his own game
// is whole.
#include "VisitWorld.h"

namespace {

class VisitManagerTest : public VisitWorld {};

TEST_F(VisitManagerTest, GoesOutOnAndHome) {
    const std::size_t own = patches();
    EXPECT_FALSE(visits()->visitNeighbor(player()->getUserId()));
    EXPECT_FALSE(visits()->visitNeighbor(""));
    goTo("2001");
    EXPECT_FALSE(visits()->visitNeighbor("2001")) << "he is there";
    goTo("3001");
    player()->setCoins(4221);
    controller()->updateAndLogCurrency(100, kOperationAdd, kPremiumCoins, "ROADSIDESOLDITEMREWARD");
    visits()->loadHome();
    EXPECT_FALSE(visits()->visitNeighbor("2001")) << "a switch runs";
    answerFarm(Files::read(source() + "/build/deployment/farms/level10.json").value_or(""));          // as it was once
    EXPECT_EQ(state()->getGameMode(), kModeOwnFarm);
    EXPECT_EQ(player()->getCoins(), 4321);
    EXPECT_EQ(patches(), own);
    EXPECT_TRUE(isOnFarm());
    leave();
    kill();
    EXPECT_EQ(player()->getCoins(), 4321);
    EXPECT_EQ(patches(), own);
}

TEST_F(VisitManagerTest, WithoutANetworkThePlayerStaysOrComesHome) {
    const std::size_t own = patches();
    ASSERT_TRUE(visits()->visitNeighbor("2001"));
    fail();
    answerDialog(0);        // once more
    fail();
    answerDialog(1);
    EXPECT_EQ(state()->getGameMode(), kModeOwnFarm);
    EXPECT_TRUE(isOnFarm());
    EXPECT_EQ(patches(), own);
    goTo("2001");
    visits()->loadHome();
    fail();
    answerDialog(1);        // he may as well stay
    EXPECT_EQ(state()->getGameMode(), kModeVisiting);
    EXPECT_TRUE(isOnFarm());
    visits()->loadHome();
    fail();
    answerDialog(0);
    fail();
    pass(2);
    EXPECT_EQ(state()->getGameMode(), kModeOwnFarm);
    EXPECT_EQ(patches(), own);
    EXPECT_TRUE(isOnFarm());
}

TEST_F(VisitManagerTest, AKillOnTheWayLeavesTheOwnGameWhole) {
    const std::size_t own = patches();
    for (const int moment : {0, 1, 2}) {
        SCOPED_TRACE(moment);
        player()->setCoins(1000 + moment);
        ASSERT_TRUE(visits()->visitNeighbor("2001"));
        if (moment > 0) answerFarm(neighbour("2001"));
        if (moment > 1) visits()->loadHome();
        leave();
        kill();
        EXPECT_EQ(state()->getGameMode(), kModeOwnFarm);
        EXPECT_EQ(player()->getCoins(), 1000 + moment);
        EXPECT_EQ(patches(), own);
    }
}

}
