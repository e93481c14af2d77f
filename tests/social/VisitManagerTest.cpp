// On the way to a neighbour and home again: whatever fails or comes between, the player is at one place, and his own game
// is whole.
#include "loading/SeamsWorld.h"

#include "PLNeighborVisitManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "WTArray.h"
#include "WTDialogView.h"

namespace {

class VisitManagerTest : public SeamsWorld {
protected:
    VisitManagerTest() : SeamsWorld("level10") { start(); }
    Books books() const override { return {{"coins", player()->getCoins()}, {"mode", state()->getGameMode()}, {"level", player()->getLevel()}}; }
    static PLNeighborVisitManager* visits() { return state()->getNeighborManager(); }
    static bool isOnFarm() { return Director::shared()->getRunningScene() == controller()->getMainScene(); }
    static std::size_t patches() { return state()->getFarmManager()->getCurrentFarm()->getPatches()->count(); }

    // The request for a farm is the last one, but a post of the game may run beside it.
    void answerFarm(const std::string& farm) {
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":)" + farm + "}");
        pass(2);
    }
    static std::string neighbour(const std::string& id) { return Files::read(source() + "/build/deployment/neighbours/" + id + ".json").value_or(""); }
    void goTo(const std::string& id) {
        ASSERT_TRUE(visits()->visitNeighbor(id));
        answerFarm(neighbour(id));
        ASSERT_EQ(state()->getGameMode(), kModeVisiting);
        ASSERT_EQ(state()->getNeighborUser()->getUserId(), id);
        ASSERT_TRUE(isOnFarm());
    }
    static WTDialogView* dialog() {
        for (const Ref<Node>& child : Director::shared()->getRunningScene()->getChildren())
            if (auto* found = dynamic_cast<WTDialogView*>(child.get())) return found;
        ADD_FAILURE() << "the player is not told";
        return nullptr;
    }
    void answerDialog(int button) {
        visits()->clickButtonAtIndex(button, dialog());
        pass(0.2f);
    }
    void fail(int code = 3) {
        server.fail(code);
        pass(0.2f);
    }
};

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
