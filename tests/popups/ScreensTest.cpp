// What code and key frames place must hold on screens of any size, as the layout files do by themselves.
#include "storage/StorageWorld.h"

#include "PLShopScene.h"
#include "PLTimerWindow.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainStation.h"

namespace {

// Opens the shop, the friends panel and the timer of the station's repair at three screen sizes
// and measures where they land. The constructor edits the start data and hands the size from the
// parameter to the window. The tests act through the control layer or the train manager, let the
// key frames run with pass(), and compare the rectangles from placeOf() with the screen or with
// each other.
class ScreensTest : public StorageWorld, public ::testing::WithParamInterface<std::pair<int, int>> {
protected:
    // The station is being repaired.
    ScreensTest() : StorageWorld({.change = [this](WTMap& data) {
        // The text goes right behind the opening brace, and its trailing comma relies on another
        // entry following there.
        application.insert(application.find('{') + 1, "\"is_Dunmeadow_Reskin\":true,");
        data.getValueForKey<WTMap>("user")->setInt("level", 12);
        const auto train = makeRef<WTMap>();
        train->setString("cid", "1");
        for (const char* key : {"arrived_at", "session_num", "help_used_count", "reward_xps", "reward_vouchers", "reward_train_points"})
            train->setInt(key, 0);
        train->setInt("train_repair_status", 2);
        train->setLong("train_repair_start_time", START);
        data.set("train", train);
    }, .window = true, .width = GetParam().first, .height = GetParam().second}) {}

    static PLControlLayer* hud() { return PLControlLayer::sharedControlLayer(true); }
    // The node's own rectangle starts at (0, 0); the transform carries it through its parents, so
    // a panel that moves or scales takes its buttons along.
    static Rect placeOf(const Node* node) { return node->nodeToWorld().apply(Rect({}, node->getContentSize())); }
    // The edges count as inside: a node that just touches the border is still whole.
    static bool isWhole(const Rect& place) {
        const Size screen = Director::shared()->getWindowSize();
        return place.minX() >= 0 && place.minY() >= 0 && place.maxX() <= screen.width && place.maxY() <= screen.height;
    }
    // Drawing so many pixels takes most of the time.
    static void pass(float time) {
        // Steps until nothing is left, so the last frame may overshoot by up to 1/30 s.
        for (constexpr float FRAME = 1 / 30.0f; time > 0; time -= FRAME) Director::shared()->stepWithoutDrawing(FRAME);
    }
    static std::string name() { return std::to_string(GetParam().first) + "x" + std::to_string(GetParam().second); }
};

TEST_P(ScreensTest, AShopThatWasPutAwayIsGone) {
    hud()->openShop(kShopAnimals, "");
    pass(1);
    // Asked for again after closing, so the shop's node has to outlive being put away.
    Node* shop = hud()->getChildByTag(kPopUpBuildShop);
    const char* const tabs[] = {"treeTabButton", "makerTabButton", "animalTabButton", "containerTabButton", "decorationTabButton"};
    for (const char* tab : tabs) EXPECT_TRUE(isWhole(placeOf(memberOf(shop, tab)))) << tab;
    hud()->closeShopIfOpen(false);
    pass(1);
    for (const char* tab : tabs) EXPECT_LE(placeOf(memberOf(shop, tab)).maxX(), 0) << tab;
}

TEST_P(ScreensTest, TheFriendsButtonStaysWholeAndComesBack) {
    const Node* button = memberOf(hud(), "socialButton_");
    const Point before = button->getPosition();
    hud()->socialClicked();
    pass(1);
    EXPECT_TRUE(isWhole(placeOf(button)));
    shot("friends-" + name());
    hud()->socialClicked();
    pass(1);
    // Compared without tolerance, so a second click must end exactly where the first began.
    EXPECT_EQ(button->getPosition(), before);
}

TEST_P(ScreensTest, TheRepairsTimeStandsBesideTheStation) {
    constexpr int TAG = 11;
    const Node* station = memberOf(PLTrainStation::onMap(), "stationImg_");
    for (const GridPoint seen : {GridPoint{20, 0}, GridPoint{28, 4}, GridPoint{10, 0}}) {
        lookAt(seen);
        // The point handed over stays the same in each round; what changes is the part of the map
        // in view.
        state()->getTrainOrdersManager()->showTrainOrders({20, -3});
        pass(1);
        ASSERT_TRUE(map()->getChildByTag(TAG));
        const Rect time = placeOf(memberOf(map()->getChildByTag(TAG), "speedUpTimerBg")), building = placeOf(station);
        EXPECT_TRUE(isWhole(time)) << time.minX() << ", " << time.minY() << " to " << time.maxX() << ", " << time.maxY();
        // The inner half of the building in both directions. One of 400 x 200 at (100, 50) gives
        // 200 x 100 at (200, 100), so the timer may overlap the outer quarter on each side.
        const Rect middle{building.minX() + building.size.width / 4, building.minY() + building.size.height / 4, building.size.width / 2,
            building.size.height / 2};
        EXPECT_FALSE(time.intersects(middle));
    }
    // Taken after the loop, so the picture shows the last view, {10, 0}.
    shot("repair-" + name());
}

// The names use the width alone, as in At800, so two sizes of equal width would clash.
INSTANTIATE_TEST_SUITE_P(, ScreensTest, ::testing::Values(std::pair{800, 480}, std::pair{2048, 1536}, std::pair{2560, 1600}),
                         [](const auto& screen) { return "At" + std::to_string(screen.param.first); });

}
