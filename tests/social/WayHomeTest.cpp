// On a dead line each request hangs for minutes. Whatever hangs, the player is soon at home, and nothing is lost or paid twice when the
// answers come after all.
#include "StallWorld.h"

#include "PLHelpRequestQueue.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLRoadSideItemSelectionPanel.h"
#include "PLTrainOrdersManager.h"

namespace {

// Each test lets requests hang by switching off truth_.prompt, passes a measured time and then
// calls answerAll(), so that the late answers come in too. Position, dialogs and purse are checked
// against that.
class WayHomeTest : public StallWorld {
protected:
    // The purse at the start, and what may change it: a purchase takes CAKE, a filled train order
    // brings ORDER, and a sale that was bought before it was thrown away brings SOLD.
    static constexpr int COINS = 1000, CAKE = 132, ORDER = 40, SOLD = 30;
    WayHomeTest() : StallWorld("level14") { begin(); }
    // Needed again after each restart in the first test, since the restored file brings back its
    // own coins and goods.
    static void begin() {
        player()->setCoins(COINS);
        empty("3_1_3");
        pass(1);
    }
    // Somebody has bought it by now.
    void throwSoldAway() {
        // The sale has to be posted before the loop can find it among the server's open ones. It
        // is bought there without the game being told, so throwAway() cancels something already
        // sold, which ends in coins.
        clear(0);
        putUp(0, SOLD);
        state()->getGameStateHandler()->postGameStateToServer();
        pass(1);
        for (const WTMap* sale : truth_.salesOpen())
            if (WTMap::getStringValueForKey(sale, "cid", "") == "1") truth_.buy(sale);
        throwAway(0);
    }
    static bool isAsked() { return WTDialogView::isOpen(); }
};

// Each case starts from the same saved game, lets its requests hang during a visit and goes home.
// Within 25 seconds the player must be there without a question, and the late answers must then
// settle each action exactly once.
TEST_F(WayHomeTest, TakesAtMost25SecondsWhateverHangs) {
    struct Case {
        const char *name, *hangs;                     // the path of what waits for its answer
        bool buys, helps, posts, throwsAway;
    };
    // Where several things wait, the path is that of the one holding up the rest. With help and a
    // purchase the last request is still the help, although buy() came half a second later.
    const Case cases[] = {{"nothing but the farm", "", false, false, false, false},
        {"a purchase", "/shop/purchase", true, false, false, false}, {"help", "/train/help", false, true, false, false},
        {"a post", "/gamestate", false, false, true, false}, {"a cancel", "/shop/cancel", false, false, false, true},
        {"help and a purchase", "/train/help", true, true, false, false}, {"all", "/shop/cancel", true, true, true, true}};
    const std::string first = Files::read(document("SampleGameState.json")).value_or("");
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        const int gems = player()->getBucks();
        int coins = player()->getCoins();
        if (one.throwsAway) {
            // The cancel is lost here while everything else is answered. The rule is lifted again
            // before the visit, so the second attempt is not lost but hangs with the others.
            truth_.fate = [](const std::string& path) {       // so it is asked again after the next post, which is that of the visit
                return path.ends_with("/shop/cancel") ? TruthfulServer::RequestLost : TruthfulServer::Answered;
            };
            throwSoldAway();
            pass(1);
            truth_.fate = nullptr;
        }
        ASSERT_TRUE(visits()->visitNeighbor("3001"));
        // Switched off after the visit was asked for: the neighbour's farm still arrives, as the
        // check below demands, but what is sent from now on waits for answerAll().
        truth_.prompt = false;
        pass(3);
        ASSERT_TRUE(isVisiting() && isOnFarm());
        if (one.posts) {
            player()->setExperience(player()->getExperience() + 1);
            state()->getGameStateHandler()->postGameStateOnNeighbor();
        }
        if (one.helps) { ASSERT_TRUE(trainOrders()->checkAndFillOrderForOrderId("0", nullptr)); }
        pass(0.5f);
        if (one.buys) buy(0);
        pass(0.5f);
        EXPECT_TRUE(last().ends_with(one.hangs)) << last();
        visits()->loadHome();
        pass(25);
        EXPECT_TRUE(isAtHome() && isOnFarm());
        EXPECT_FALSE(isAsked());
        answerAll();
        // With all four at once that is 1000 + 40 - 132 + 30 = 938. An answer counted twice, or an
        // action dropped on the way home, would show here.
        coins += (one.helps ? ORDER : 0) - (one.buys ? CAKE : 0) + (one.throwsAway ? SOLD : 0);
        EXPECT_EQ(player()->getCoins(), coins);
        EXPECT_EQ(player()->getBucks(), gems);
        // Right coins are not enough: a help still queued, a post still marked as running or a
        // sale still waiting to end would hold up what the player does next.
        EXPECT_EQ(PLHelpRequestQueue::sharedQueue(true)->count(), 0u);
        EXPECT_FALSE(state()->getSocialPostInProgress());
        EXPECT_FALSE(PLDeltaManager::sharedDeltaManager(true)->getWaiting(PLDeltaManager::SALES_TO_END));
        end();
        truth_.forgetAll();
        // Put back between end() and start(), so that the next case loads the first state and not
        // what this one has saved.
        WTFileUtil::writeStringToFile(first, document("SampleGameState.json"));
        start();
        logIn();
        begin();
    }
}

// He may wait on: the farm may still come. Only who leaves home waits for a sale that is being ended, and for no second one.
TEST_F(WayHomeTest, OnTheWayToAnotherFarmThePlayerIsAsked) {
    // WaitsOn leaves the dialog open, AsksAgain presses its button 0 and Stays its button 1.
    enum Then { WaitsOn, AsksAgain, Stays };
    for (const bool sale : {false, true})
        for (const Then then : {WaitsOn, AsksAgain, Stays}) {
            SCOPED_TRACE(std::string(sale ? "a sale is being ended" : "nothing else") + ", " + std::to_string(then));
            truth_.prompt = true;
            // The requests up to the cancel are answered. The cancel itself switches the answers
            // off, so it is still open when the visit begins.
            truth_.fate = [this](const std::string& path) {
                if (path.ends_with("/shop/cancel")) truth_.prompt = false;
                return TruthfulServer::Answered;
            };
            if (sale) throwSoldAway();
            truth_.prompt = false;
            truth_.fate = nullptr;
            ASSERT_TRUE(visits()->visitNeighbor("3001"));
            // The question has to come between 19 and 21 seconds, with or without a sale being
            // ended; that wait adds nothing to the limit.
            pass(19);
            EXPECT_FALSE(isAsked());
            pass(2);
            ASSERT_TRUE(isAsked());
            if (then != WaitsOn) answerDialog(then == AsksAgain ? 0 : 1);
            EXPECT_EQ(isAsked(), then == WaitsOn);
            // Now the farm comes after all. It closes the question for who waited on, but must not
            // carry off who chose to stay.
            answerAll();
            EXPECT_TRUE(isOnFarm());
            EXPECT_EQ(isVisiting(), then != Stays);
            EXPECT_FALSE(isAsked());
            if (then != Stays) visits()->loadHome();
            pass(3);
            EXPECT_TRUE(isAtHome() && isOnFarm());
            answerAll();
        }
    // The game is not restarted between the rounds, so the coins add up: three rounds had a sale,
    // 1000 + 3 * 30 = 1090.
    EXPECT_EQ(player()->getCoins(), COINS + 3 * SOLD);
}

// A failure on the way, and what he does about it, count too. He is not asked when there is no time to read it.
TEST_F(WayHomeTest, TakesNoLongerWhenTheNetworkFailsOnTheWay) {
    enum Then { ReadsOn, AsksAgain, Stays };
    for (const float failsAfter : {1.0f, 14.0f, 18.0f})
        for (const Then then : {ReadsOn, AsksAgain, Stays}) {
            SCOPED_TRACE(std::to_string(failsAfter) + ", " + std::to_string(then));
            truth_.prompt = true;
            ASSERT_TRUE(visits()->visitNeighbor("3001"));
            pass(3);
            truth_.prompt = false;
            // Set just around loadHome(), so that it is the request for the way home that gets
            // lost. The failure is not noticed until answerNext() delivers it.
            truth_.losesFarms = [] { return true; };
            visits()->loadHome();
            truth_.losesFarms = nullptr;
            pass(failsAfter);
            truth_.answerNext();
            pass(1);
            // Stays can be chosen only where the question appeared. After 18 seconds there is
            // none, and that round must end at home like the others.
            const bool asked = isAsked(), stays = asked && then == Stays;
            EXPECT_EQ(asked, failsAfter < 15);
            if (asked && then != ReadsOn) answerDialog(then == AsksAgain ? 0 : 1);
            // With the second passed above this makes 25 in all, for example 14 + 1 + 10, whenever
            // the failure came and whatever was pressed.
            pass(24 - failsAfter);
            EXPECT_TRUE(isOnFarm());
            EXPECT_EQ(isAtHome(), !stays);
            EXPECT_FALSE(isAsked());
            answerAll();
            EXPECT_EQ(isAtHome(), !stays);
            if (stays) visits()->loadHome();
            pass(3);
            ASSERT_TRUE(isAtHome() && isOnFarm());
        }
}

// At home he may be about to sell them.
TEST_F(WayHomeTest, GoodsThatARefusalTakesBackAreNotPutUp) {
    clear(0);
    ASSERT_TRUE(visits()->visitNeighbor("3001"));
    pass(3);
    // Somebody else gets the goods first, so the server will refuse the purchase. With the answers
    // off, the game does not learn of it until answerAll().
    ASSERT_TRUE(truth_.sell("3001", slot(0)->getClientId()));
    truth_.prompt = false;
    buy(0);
    visits()->loadHome();
    pass(23);
    ASSERT_TRUE(isAtHome() && isOnFarm());
    // The purchase is counted before it is answered, which is why goods can be chosen for sale
    // that are taken back later.
    ASSERT_GT(held("3_1_3"), 0);
    const Ref<PLRoadSideItemSelectionPanel> panel(PLRoadSideItemSelectionPanel::getInstance(openStall(), 0));
    popUps()->open(panel, kPopUpNoTag);
    panel->select("3_1_3");
    answerAll();
    EXPECT_EQ(held("3_1_3"), 0);
    ASSERT_TRUE(pressInDialog(0)) << "he is told";
    // The panel was filled while the goods were still there. Confirming now must neither offer to
    // buy the missing ones nor fill the slot, and the price is back in the purse.
    panel->confirmSalePressed();
    pass(0.5f);
    EXPECT_FALSE(PLControlLayer::sharedControlLayer(true)->getChildByTag<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded));
    EXPECT_EQ(panel->getCount(), 0) << "and sees what he has";
    EXPECT_EQ(slot(0)->getStatus(), kShopSlotEmpty);
    EXPECT_EQ(player()->getCoins(), COINS);
}

}
