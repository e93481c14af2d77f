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

}
