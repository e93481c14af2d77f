// Something bought at a neighbour's stall, and then whatever can come before the server's answer: the player has the goods
// and has paid, or neither.
#include "VisitWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLUIRoadsideShop.h"

namespace {

class TradeAwayTest : public VisitWorld {
protected:
    static constexpr const char* BREAD = "3_1_1";
    static constexpr int COUNT = 5, PRICE = 40;       // Rose's first sale
    static int bread() { return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(BREAD); }
    static bool isPurchase(const Server::Request& request) { return request.url.ends_with("/shop/purchase"); }
    void answerLast(const std::string& response) {
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":)" + response + "}");
        pass(0.5f);
    }
};

TEST_F(TradeAwayTest, PaidAndHeldOrNeither) {
    struct Case {
        const char* name;
        std::function<void()> happens;
        bool bought;
    };
    const std::vector<Case> cases{
        {"an answer", [&] { answerLast("{}"); }, true},
        {"a refusal", [&] { fail(1005); }, false},
        {"no answer twice", [&] { fail(3); fail(3); }, true},
        {"a kill", [&] { leave(); kill(); }, true},
        {"the way home before the answer", [&] {
            visits()->loadHome();
            pass(1);
            EXPECT_TRUE(isPurchase(server.requests.back())) << "the way home waits for the trade";
            answerLast("{}");
            answerFarm("{}");
        }, true},
        {"the way home before a refusal", [&] {
            visits()->loadHome();
            pass(1);
            fail(1005);
            pass(0.5f);
            answerFarm("{}");
        }, false},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        goTo("2001");
        PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(BREAD, bread(), {});       // or the barn gets full
        const int coins = player()->getCoins(), held = bread();
        popUps()->open(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop);
        pass(0.5f);
        PLControlLayer::sharedControlLayer(true)->getChildByTag<PLRoadSideShopLayer>(kPopUpRoadsideShop)->cellPressed(0, {300, 300});
        pass(0.5f);
        ASSERT_TRUE(isPurchase(server.requests.back())) << server.requests.back().url;
        one.happens();
        EXPECT_EQ(player()->getCoins(), coins - (one.bought ? PRICE : 0));
        EXPECT_EQ(bread(), held + (one.bought ? COUNT : 0));
        EXPECT_FALSE(state()->isPostingDisabled());
        leave();
        kill();
        EXPECT_EQ(player()->getCoins(), coins - (one.bought ? PRICE : 0)) << "after the next start";
        EXPECT_EQ(bread(), held + (one.bought ? COUNT : 0));
    }
}

}
