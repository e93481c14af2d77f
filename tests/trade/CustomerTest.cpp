// Customers at the roadside: their records, and their walk from the far end of the road to the orders' board.
#include "WalkersWorld.h"

#include "PLCustomerAnimationUI.h"
#include "PLCustomerUI.h"
#include "PLMainController.h"
#include "Settings.h"

namespace {

class CustomerTest : public WalkersWorld {
protected:
    CustomerTest() : WalkersWorld([](WTMap&) {}) {}
    // An order for 3 pieces of bread that pays 40 coins and 5 experience points.
    static Ref<PLCustomerOrderModel> order(pl_kCustomerAvatarType avatar) {
        return makeRef<PLCustomerOrderModel>("7", BREAD, "Bread, please!", avatar, 3, 40, 5);
    }
};

TEST_F(CustomerTest, ARecordComesBackAsItWasWrittenAndNeedsItsGood) {
    const Ref<WTMap> map = Ref<WTMap>::adopt(order(kCustomerAvatar2)->getMapR());
    const auto read = makeRef<PLCustomerOrderModel>();
    ASSERT_TRUE(read->populate(map));
    EXPECT_EQ(read->getItemId(), BREAD);
    EXPECT_EQ(read->getCustomerMessage(), "Bread, please!");
    EXPECT_EQ(read->getAvatarType(), kCustomerAvatar2);
    EXPECT_EQ(std::tuple(read->getQuatity(), read->getRewardCoins(), read->geRewardXps()), std::tuple(3, 40, 5));
    // Each round spoils one key of a fresh map, so a refusal belongs to that key alone. The model
    // already holds a good record, and populate() must still report the failure.
    for (const char* key : {"item_meta_id", "cid"}) {
        const Ref<WTMap> poor = Ref<WTMap>::adopt(order(kCustomerAvatar2)->getMapR());
        poor->setString(key, "");
        EXPECT_FALSE(read->populate(poor)) << key;
    }
}

TEST_F(CustomerTest, HeWalksPastTheCrossingToTheBoard) {
    const auto customer = makeRef<PLCustomerUI>(order(kCustomerAvatar1), Point{});
    // Turns a tile of the background layer into a position, so the points below follow the map.
    const auto at = [](int x, int y) { return Settings::getPositionAt(controller()->getBackgroundTMXLayer(), x, y); };
    const Point start = at(34, 83), crossing = at(33, 14), board = at(19, 14);
    EXPECT_EQ(customer->getPosition().x, start.x);
    const auto carrier = makeRef<Node>();
    controller()->getMainLayer()->addChild(carrier);
    carrier->addChild(customer);
    customer->setParentNode(carrier);
    // The carrier is sorted by the tile of the board, where the walk ends, and not by the tile
    // where it starts.
    EXPECT_EQ(carrier->getZOrder(), Settings::getDrawOrder({19, 14}));
    const float first = customer->calculateRequiredTime(kCustomerAvatar1, crossing);
    // This avatar walks 300 points a second in a straight line.
    EXPECT_NEAR(first, std::hypot(crossing.x - start.x, crossing.y - start.y) / 300, 0.001f);
    seconds(first + 0.05f);
    // After the extra 0.05 seconds he is at most 15 points past the crossing, within the tolerance
    // of 20.
    EXPECT_NEAR(customer->getPosition().x, crossing.x, 20);
    seconds(customer->calculateRequiredTime(kCustomerAvatar1, board) + 0.1f);
    EXPECT_NEAR(customer->getPosition().x, board.x, 0.01f);
    EXPECT_NEAR(customer->getPosition().y, board.y, 0.01f);
    // The offset is 480 points long, as 288² + 384² = 480². The time is measured from where he
    // stands now, so 2 seconds mean 240 points a second, and an avatar outside the known ones gets
    // 48 seconds, or 10 points a second.
    const Point far = board + Point{288, 384};
    EXPECT_FLOAT_EQ(customer->calculateRequiredTime(kCustomerAvatar2, far), 2);
    EXPECT_FLOAT_EQ(customer->calculateRequiredTime(static_cast<pl_kCustomerAvatarType>(7), far), 48);
    carrier->removeFromParent();
}

}
