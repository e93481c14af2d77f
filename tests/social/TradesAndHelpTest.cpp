// Trades and help meet on the way to the server, and in saved games that were damaged.
#include "TruthfulServer.h"
#include "VisitWorld.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLHelpRequestQueue.h"
#include "PLOwedHelp.h"
#include "PLRoadSideShopLayer.h"
#include "PLTrainOrdersManager.h"
#include "PLUIRoadsideShop.h"
#include "VXNSocialWrapper.h"

namespace {

class TradesAndHelpTest : public VisitWorld {
protected:
    TradesAndHelpTest() : VisitWorld("level14") {
        truth_.neighbour = neighbour;
        logIn();
    }
    static void logIn() { VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})"); }
    std::string last() const { return truth_.paths.empty() ? "" : truth_.paths.back(); }

    TruthfulServer truth_;
};

// The way home waits for a trade, and nobody waits for help.
TEST_F(TradesAndHelpTest, APurchaseWaitsForOneRequestAboutHelpNotForAll) {
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    storage->consumeItemForKey("3_1_3", std::max(0, storage->getCountForKey("3_1_3")), {});
    for (const char* good : {"3_4_1", "3_4_2", "3_2_1"}) storage->addItem(good, 6);
    player()->setCoins(1000);
    ASSERT_TRUE(visits()->visitNeighbor("3001"));
    pass(3);
    ASSERT_TRUE(isVisiting() && isOnFarm());
    for (const bool lost : {false, true}) {
        SCOPED_TRACE(lost ? "the first answer gets lost" : "all are answered");
        truth_.prompt = false;
        truth_.fate = [lost](const std::string& path) {
            return lost && path.ends_with("/help") ? TruthfulServer::AnswerLost : TruthfulServer::Answered;
        };
        for (const char* order : lost ? std::vector{"3"} : std::vector{"0", "1"})
            ASSERT_TRUE(trainOrders()->checkAndFillOrderForOrderId(order, nullptr));
        pass(0.3f);
        ASSERT_TRUE(last().ends_with("/train/help")) << last();
        popUps()->open(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop);
        pass(0.5f);
        auto* board = PLControlLayer::sharedControlLayer(true)->getChildByTag<PLRoadSideShopLayer>(kPopUpRoadsideShop);
        board->cellPressed(lost ? 1 : 0, {300, 300});
        ASSERT_TRUE(state()->getSocialPostInProgress());
        truth_.answerNext();
        pass(0.5f);
        EXPECT_TRUE(last().ends_with("/shop/purchase")) << last();
        truth_.fate = nullptr;
        truth_.prompt = true;
        while (truth_.waiting() > 0) truth_.answerNext();
        pass(1);
        EXPECT_EQ(PLHelpRequestQueue::sharedQueue(true)->count(), 0u);
        EXPECT_FALSE(state()->getSocialPostInProgress());
        popUps()->closePopUp(board);
    }
}

// Whatever stands in the two lists, the farm is there, nothing is paid for it, and the next post clears it away.
TEST_F(TradesAndHelpTest, NonsenseAmongWhatWaitsDoesNoHarm) {
    leave();
    PLSaveFile::shared().flush();
    const std::string game = Files::read(document("SampleGameState.json")).value_or("");
    const char* nonsense[] = {R"([7,"x",null,[],{}])", R"({"cid":"a"})", R"("text")", "-1",
        R"([{"cid":"a"},{"cid":"a","kind":99,"body":7},{"cid":"b","kind":2,"body":{"helped_uid":{}},"order":{}},{"cid":{},"kind":2}])",
        R"([{"cid":"c","kind":2,"order":{"cid":"0"},"bought":-5},{"cid":"d","kind":"4","body":[],"sent":"x"},{"cid":"e","kind":6}])",
        R"([{"cid":"1","created_at":5,"gems":"x"},{"cid":"1","created_at":5,"behind":{}},{"cid":"2","position":-9,"price":-3,"behind":4}])"};
    for (const char* section : {PLDeltaManager::SALES_TO_END, PLDeltaManager::HELP_OWED})
        for (const char* value : nonsense) {
            SCOPED_TRACE(std::string(section) + " " + value);
            end();
            truth_.forgetAll();
            std::string damaged = game;
            const std::size_t data = damaged.find("\"data\":{");
            ASSERT_NE(data, std::string::npos);
            damaged.insert(data + 8, "\"" + std::string(section) + "\":" + value + ",");
            WTFileUtil::writeStringToFile(damaged, document("SampleGameState.json"));
            start();
            logIn();
            pass(1);
            ASSERT_EQ(player()->getLevel(), 14);
            const Books before = books();
            const int gems = player()->getBucks();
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
            leave();
            kill();
            EXPECT_EQ(player()->getLevel(), 14);
        }
}

}
