// Trades and help meet on the way to the server, and in saved games that were damaged.
#include "StallWorld.h"

#include "PLHelpRequestQueue.h"
#include "PLOwedHelp.h"
#include "PLQuestManager.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersHelpManager.h"
#include "PLTrainOrdersManager.h"

namespace {

// Lets purchases, ended sales, help for friends' trains and posts of the game overlap, and damages
// what is saved about them. In truth_ a test holds answers back with prompt or loses them by path
// with fate; then it goes home, visits again or kills the game and checks what was paid. After a
// kill it must call logIn() again. The sales to end and the help owed are kept in the saved game,
// so they have to survive this without paying twice.
class TradesAndHelpTest : public StallWorld {
protected:
    static constexpr int COINS = 1000, PRICE = 30;
    TradesAndHelpTest() : StallWorld("level14") {}
    void visit() {
        ASSERT_TRUE(visits()->visitNeighbor("3001"));
        pass(3);
        ASSERT_TRUE(isVisiting() && isOnFarm());
    }
    void goHome() {
        visits()->loadHome();
        pass(3);
        ASSERT_TRUE(::isAtHome() && isOnFarm());
    }
};

// A friend's goods are soon gone, and help can wait.
TEST_F(TradesAndHelpTest, APurchaseWaitsForOneRequestAboutHelpNotForAll) {
    empty("3_1_3");
    for (const char* good : {"3_4_1", "3_4_2", "3_2_1"}) storage()->addItem(good, 6);
    player()->setCoins(COINS);
    visit();
    // The first round sends two requests for help, so one still waits when the purchase comes. In
    // the second round the only request loses its answer and has to be repeated.
    for (const bool lost : {false, true}) {
        SCOPED_TRACE(lost ? "the first answer gets lost" : "all are answered");
        // From here on requests pile up at the server until answerNext() is called.
        truth_.prompt = false;
        truth_.fate = [lost](const std::string& path) {
            return lost && path.ends_with("/help") ? TruthfulServer::AnswerLost : TruthfulServer::Answered;
        };
        for (const char* order : lost ? std::vector{"3"} : std::vector{"0", "1"})
            ASSERT_TRUE(trainOrders()->checkAndFillOrderForOrderId(order, nullptr));
        pass(0.3f);
        ASSERT_TRUE(last().ends_with("/train/help")) << last();
        // Place 0 was bought in the first round, so the second takes place 1.
        buy(lost ? 1 : 0);
        ASSERT_TRUE(state()->getSocialPostInProgress());
        // Exactly one request is finished, and the purchase must be the next one sent, ahead of
        // the help that is left.
        truth_.answerNext();
        pass(0.5f);
        EXPECT_TRUE(last().ends_with("/shop/purchase")) << last();
        truth_.fate = nullptr;
        truth_.prompt = true;
        while (truth_.waiting() > 0) truth_.answerNext();
        pass(1);
        // The help that was overtaken or had lost its answer has to go through in the end as well.
        EXPECT_EQ(PLHelpRequestQueue::sharedQueue(true)->count(), 0u);
        EXPECT_FALSE(state()->getSocialPostInProgress());
    }
}

// What a thrown-away sale pays at a friend's is the stall's income as at home.
TEST_F(TradesAndHelpTest, WhatTheStallPaysOnAVisitCountsForItsGoal) {
    // A goal that does not exist counts as 0.
    const auto counted = [] {
        const PLQuestModel* goal = state()->getQuestManager()->getModelForKey("2_3_8");
        return goal ? goal->getCount() : 0;
    };
    for (const bool killed : {false, true}) {
        SCOPED_TRACE(killed ? "killed there" : "home");
        player()->setCoins(COINS);
        const int before = counted();
        clear(0);
        putUp(0, PRICE);
        // The server has to know the sale before somebody can buy it there.
        state()->getGameStateHandler()->postGameStateToServer();
        pass(1);
        for (const WTMap* sale : truth_.salesOpen()) truth_.buy(sale);
        // Every request is lost while the sale is thrown away, so the game cannot learn yet that
        // it had been sold. It finds out on the visit, when requests get through again, and is
        // paid 1000 + 30 coins.
        truth_.fate = [](const std::string&) { return TruthfulServer::RequestLost; };
        throwAway(0);
        truth_.fate = nullptr;
        visit();
        EXPECT_EQ(player()->getCoins(), COINS + PRICE);
        if (killed) {
            leave();
            kill();
            logIn();
        } else {
            goHome();
        }
        pass(10);
        EXPECT_EQ(counted(), before + PRICE);
        EXPECT_EQ(player()->getCoins(), COINS + PRICE);
        // A second start must not count the same 30 again.
        leave();
        kill();
        logIn();
        pass(10);
        EXPECT_EQ(counted(), before + PRICE);
    }
}

// A visitor tells that a friend's train has left; the server keeps nothing of the game that this brings. It refuses to end a sale that
// it has never seen, and nobody has bought that.
TEST_F(TradesAndHelpTest, ASaleThatTheServerNeverSawDoesNotPay) {
    player()->setCoins(COINS);
    clear(0);
    // The server now knows an empty slot. The sale that follows stays unknown to it, since each
    // later post of the game is lost.
    state()->getGameStateHandler()->postGameStateToServer();
    pass(1);
    putUp(0, PRICE);
    truth_.fate = [](const std::string& path) {
        return path.ends_with("/gamestate") ? TruthfulServer::RequestLost : TruthfulServer::Answered;
    };
    state()->getGameStateHandler()->postGameStateToServer();
    pass(1);
    throwAway(0);
    visit();
    const Ref<WTArray> asked = Ref<WTArray>::adopt(trainOrders()->getHelpRequiredOrdersR());
    // Gives the server a request from the visit to deal with while the unknown sale is still
    // waiting.
    ASSERT_GT(trainOrders()->getHelpManager()->cancelAllHelpsOnOrders(asked, 1), 0);
    pass(5);
    ASSERT_TRUE(last().ends_with("3001/train/cancel")) << last();
    goHome();
    pass(5);
    // Still 1000 and not 1030: a refusal to end the sale is no proof that somebody bought it.
    EXPECT_EQ(player()->getCoins(), COINS);
    truth_.fate = nullptr;
    state()->getGameStateHandler()->postGameStateToServer();
    pass(2);
    EXPECT_EQ(player()->getCoins(), COINS);
    // Once a post gets through, the sale must no longer wait to be ended.
    EXPECT_FALSE(PLDeltaManager::sharedDeltaManager(true)->getWaiting(PLDeltaManager::SALES_TO_END));
}

// The friend's next train has the same orders.
TEST_F(TradesAndHelpTest, HelpOnItsWayIsShownOnTheTrainThatItWasFor) {
    int train = 1;
    // Writes the number of the train into the farm and into each of its orders. The variable is
    // captured by reference, so a new value takes effect on the next visit.
    truth_.neighbour = [&train](const std::string& id) {
        const Ref<WTMap> farm = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(neighbour(id)));
        WTMap* data = mapIn(farm, "data");
        mapIn(data, "train")->setInt("session_num", train);
        const WTArray* orders = listIn(data, "train_orders");
        for (std::size_t i = 0; orders && i < orders->count(); ++i) orders->getValueAtIndex<WTMap>(i)->setInt("session_num", train);
        return WTJsonUtil::getStringFromMap(farm);
    };
    // The help never reaches the server, so the game still owes it during both later visits.
    truth_.fate = [](const std::string& path) { return path.ends_with("/help") ? TruthfulServer::RequestLost : TruthfulServer::Answered; };
    storage()->addItem("3_4_1", 6);
    visit();
    ASSERT_TRUE(trainOrders()->checkAndFillOrderForOrderId("0", nullptr));
    pass(1);
    // Train 1 is the one he helped, so order 0 is shown as filled although the server does not
    // know it. On train 2 the same order id is a new order and still asks for help.
    for (const auto& [next, state] : {std::pair{1, kTrainOrderFilledByFriend}, {2, kTrainOrderHelpAsked}}) {
        goHome();
        train = next;
        visit();
        ASSERT_FALSE(PLOwedHelp::getAll().empty());
        const PLTrainOrderModel* order = trainOrders()->getTrainOrderForId("0");
        ASSERT_TRUE(order) << "train " << next;
        EXPECT_EQ(order->getOrderState(), state) << "train " << next;
    }
}

// Reminders need the own post.
TEST_F(TradesAndHelpTest, APostThatWaitsIsNotReplacedByOneFromAVisit) {
    storage()->addItem("3_4_1", 6);
    visit();
    truth_.prompt = false;
    ASSERT_TRUE(trainOrders()->checkAndFillOrderForOrderId("0", nullptr));
    pass(0.5f);
    ASSERT_TRUE(last().ends_with("/train/help")) << last();
    // Both posts have to wait behind the request for help. The own one came first and must still
    // be sent as such, under the player's id 1001.
    state()->getGameStateHandler()->postGameStateToServer();
    state()->getGameStateHandler()->postGameStateOnNeighbor();
    truth_.answerNext();
    pass(0.5f);
    EXPECT_TRUE(last().ends_with("1001/gamestate")) << last();
}

// Whatever stands in the two lists, the farm is there, nothing is paid for it, and the next post clears it away.
TEST_F(TradesAndHelpTest, NonsenseAmongWhatWaitsDoesNoHarm) {
    leave();
    PLSaveFile::shared().flush();
    // Read once while it is intact; each round damages a fresh copy.
    const std::string game = Files::read(document("SampleGameState.json")).value_or("");
    // Wrong types in a list, no list at all, unknown kinds, missing or misplaced fields, negative
    // numbers, and two entries with the same id.
    const char* nonsense[] = {R"([7,"x",null,[],{}])", R"({"cid":"a"})", R"("text")", "-1",
        R"([{"cid":"a"},{"cid":"a","kind":99,"body":7},{"cid":"b","kind":2,"body":{"helped_uid":{}},"order":{}},{"cid":{},"kind":2}])",
        R"([{"cid":"c","kind":2,"order":{"cid":"0"},"bought":-5},{"cid":"d","kind":"4","body":[],"sent":"x"},{"cid":"e","kind":6}])",
        R"([{"cid":"1","created_at":5,"gems":"x"},{"cid":"1","created_at":5,"behind":{}},{"cid":"2","position":-9,"price":-3,"behind":4}])"};
    for (const char* section : {PLDeltaManager::SALES_TO_END, PLDeltaManager::HELP_OWED})
        for (const char* value : nonsense) {
            SCOPED_TRACE(std::string(section) + " " + value);
            // The game is ended before its file is written, so that it cannot save over the
            // damage.
            end();
            truth_.forgetAll();
            std::string damaged = game;
            const std::size_t data = damaged.find("\"data\":{");
            ASSERT_NE(data, std::string::npos);
            // The 8 is the length of the text searched for, so the section becomes the first entry
            // in the data. The comma at its end relies on others following.
            damaged.insert(data + 8, "\"" + std::string(section) + "\":" + value + ",");
            WTFileUtil::writeStringToFile(damaged, document("SampleGameState.json"));
            start();
            logIn();
            pass(1);
            // The farm was really loaded: a new game would not have level 14.
            ASSERT_EQ(player()->getLevel(), 14);
            const Books before = books();
            const int gems = player()->getBucks();
            // Several posts, so that an entry which is never cleared away would show by its
            // repeated requests.
            for (int round = 0; round < 3; ++round) {
                state()->getGameStateHandler()->postGameStateToServer();
                pass(2);
            }
            EXPECT_EQ(listed(books()), listed(before));
            EXPECT_EQ(player()->getBucks(), gems);
            EXPECT_TRUE(PLOwedHelp::getAll().empty());
            EXPECT_LT(truth_.paths.size(), 60u) << "it asks again and again";
            EXPECT_EQ(PLHelpRequestQueue::sharedQueue(true)->count(), 0u);
            EXPECT_FALSE(state()->getSocialPostInProgress());
            // The game as saved after the cleaning has to load, too.
            leave();
            kill();
            EXPECT_EQ(player()->getLevel(), 14);
        }
}

}
