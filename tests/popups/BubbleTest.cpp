// Things that shrink under the finger and bounce back, and lists that know what a finger is on.
#include "BubbleAnimatedMenu.h"
#include "PLBubbleAnimationLayer.h"
#include "PLBubbleAnimationSprite.h"
#include "PLCustomTableView.h"
#include "TestWorld.h"

namespace {

// Keeps one letter per callback in the order they come, so a single string comparison checks both
// order and number: "be" is one press that ended, and nothing else.
struct MenuEars : BubbleAnimatedMenuTouchDelegate {
    std::string heard;
    void menuTouchBegan(Touch*, Event*, MenuItem*) override { heard += 'b'; }
    void menuTouchEnded(Touch*, Event*, MenuItem*) override { heard += 'e'; }
    void menuTouchCancelled(Touch*, Event*, MenuItem*) override { heard += 'c'; }
};

struct BubbleMenuTest : TestWorld {
    BubbleMenuTest() {
        // The callback looks up the member pressed when it fires, so a test can put its own
        // handler there after the menu is built.
        item = MenuItem::create(Size{100, 60}, {nullptr, "", [this](Object*, unsigned) { pressed(); }});
        item->setPosition({200, 200});
        menu = BubbleAnimatedMenu::createWithItem(item);
        menu->setTouchDelegate(&ears);
        scene->addChild(menu);
    }
    MenuEars ears;
    Ref<MenuItem> item;
    Ref<BubbleAnimatedMenu> menu;
    // Does nothing by default instead of being empty, since calling an empty std::function throws.
    std::function<void()> pressed = [] {};
};

TEST_F(BubbleMenuTest, ItemShrinksAndBouncesToItsFullSize) {
    // A start other than 1 shows that the press divides the scale it finds: 0.8 / 1.5 is about
    // 0.53. The way back leads to the rest scale, not to 0.8.
    item->setScale(0.8f);
    press(200, 200);
    seconds(0.2f);
    EXPECT_NEAR(item->getScale(), 0.8f / 1.5f, 0.01f);
    lift(200, 200);
    seconds(0.1f);
    press(200, 200);       // again while it bounces, and away
    move(600, 600);
    seconds(0.3f);
    EXPECT_NEAR(item->getScale(), 1, 0.01f);
    lift(600, 600);
    seconds(0.6f);
    EXPECT_NEAR(item->getScale(), 1, 0.01f);
    menu->setRestScale(1.25f);
    tap(200, 200);
    seconds(0.7f);
    EXPECT_NEAR(item->getScale(), 1.25f, 0.01f);
}

TEST_F(BubbleMenuTest, ItemThatItsHandlerDisablesIsFullSizeToo) {
    pressed = [this] { item->setEnabled(false); };
    press(200, 200);
    seconds(0.2f);
    lift(200, 200);
    // Compared right after the lift, so there is no time for a bounce: the item has to be at
    // exactly 1 already.
    EXPECT_EQ(item->getScale(), 1);
    tap(200, 200);
    EXPECT_EQ(ears.heard, "be") << "a disabled item is no button";
}

TEST_F(BubbleMenuTest, ItemThatLeavesTheSceneWhileItBouncesComesBackInItsFullSize) {
    const auto leaveAndReturn = [this] {
        menu->removeFromParent();
        scene->addChild(menu);
    };
    tap(200, 200);
    leaveAndReturn();
    seconds(0.7f);
    EXPECT_EQ(item->getScale(), 1);
    // The first round left after the tap was over. This one leaves from inside the handler, while
    // the lift is still being handled.
    pressed = leaveAndReturn;
    tap(200, 200);
    seconds(0.7f);
    EXPECT_EQ(item->getScale(), 1);
}

TEST_F(BubbleMenuTest, HandlerMayRemoveEverythingAround) {
    // Drops the fixture's references to menu and item while the item's own callback is still
    // running.
    pressed = [this] {
        menu->removeFromParent();
        menu = nullptr;
        item = nullptr;
    };
    tap(200, 200);
    EXPECT_EQ(ears.heard, "be");
}

struct LayerEars : PLBubbleAnimationLayerTouchDelegates {
    int pressed = 0;
    std::string ended;
    void layerTouchBegan(Touch*, Event*) override { ++pressed; }
    void layerTouchEnded(Touch*, Event*) override { ended += 'e'; }
    void layerTouchCancelled(Touch*, Event*) override { ended += 'c'; }
};

TEST_F(TestWorld, CardTakesOnePressAtATimeAndRecoversFromACancel) {
    LayerEars ears;
    PLBubbleAnimationLayer* card = PLBubbleAnimationLayer::create();
    card->setContentSize({100, 100});
    card->setPosition({300, 300});
    card->setTouchDelegate(&ears);
    scene->addChild(card);
    tap(350, 350);
    tap(350, 350);
    EXPECT_EQ(ears.pressed, 1) << "it still bounces";
    seconds(0.7f);
    EXPECT_NEAR(card->getScale(), 1, 0.01f);
    press(350, 350);
    seconds(0.1f);
    Director::shared()->touches()->cancelAll();
    frames(1);
    EXPECT_EQ(card->getScale(), 1);
    tap(350, 350);
    EXPECT_EQ(ears.pressed, 3);
    seconds(0.7f);
    // None of the next three taps may count: the first meets a disabled delegate, the others a
    // hidden card. The 3 are the first tap, the cancelled press and the tap after it.
    ears.setTouchDelegateEnabled(false);
    tap(350, 350);
    ears.setTouchDelegateEnabled(true);
    card->setVisible(false);
    tap(350, 350);
    tap(150, 350);
    EXPECT_EQ(ears.pressed, 3);
}

// The card is smaller by then, and counts with its full size.
TEST_F(TestWorld, AFingerThatSlidesOffACardDoesNotChooseIt) {
    LayerEars ears;
    PLBubbleAnimationLayer* card = PLBubbleAnimationLayer::create();
    card->setContentSize({100, 100});
    card->setPosition({300, 300});
    card->setTouchDelegate(&ears);
    scene->addChild(card);
    // The finger lands at x 350 and is lifted at four places. Up to 411 the press ends with 'e',
    // from 414 on it is cancelled with 'c', so the limit lies between the two.
    for (const float x : {398.0f, 411.0f, 414.0f, 500.0f}) {
        press(350, 350);
        seconds(0.1f);
        lift(x, 350);
        // Comes while the card still bounces and must leave no letter, or ended would be longer
        // than four.
        tap(350, 350);
        seconds(0.7f);
        EXPECT_EQ(card->getScale(), 1);
    }
    EXPECT_EQ(ears.ended, "eecc");
}

TEST_F(TestWorld, PictureTakesTouchesAroundItsAnchor) {
    struct Ears : PLBubbleAnimationSpriteTouchDelegates {
        int pressed = 0;
        void spriteTouchBegan(Touch*, Event*) override { ++pressed; }
    } ears;
    PLBubbleAnimationSprite* sprite = PLBubbleAnimationSprite::create();
    sprite->setPosition({300, 300});
    sprite->setTouchDelegate(&ears);
    scene->addChild(sprite);
    tap(310, 310);
    // The area lies around the position: 40 wide at 300 reaches from 280 to 320, so 310 hits and
    // 330 misses.
    sprite->setRectSize(40, 40);
    tap(310, 310);
    tap(330, 310);
    EXPECT_EQ(ears.pressed, 1);
}

struct Rows : TableViewDataSource {
    int numberOfCellsInTableView(TableView*) override { return 20; }
    TableViewCell* tableCellAtIndex(TableView* table, int) override {
        TableViewCell* cell = table->dequeueCell();
        // A null from dequeueCell means that no used cell is free, so a new one is made.
        return cell ? cell : TableViewCell::create();
    }
    Size cellSizeForTable(TableView*) override { return {200, 50}; }
};

TEST_F(TestWorld, ListKnowsTheCellUnderTheFinger) {
    Rows rows;
    PLCustomTableView* table = PLCustomTableView::create(&rows, {200, 200});
    table->setTopDown(true);
    table->setPosition({100, 100});
    scene->addChild(table);
    frames(2);
    const auto at = [](Point point) { return makeRef<Touch>(1, point); };
    const auto third = at({130, 185});     // 200 - 2 x 50 is the top of the third row
    ASSERT_TRUE(table->getCellForTouch(third));
    EXPECT_EQ(table->getCellForTouch(third)->getIndex(), 2);
    // Measured from the corner of the cell: 130 - 100 is 30 across, and 185 - 100 is 85 in the
    // list, 35 above the third row's lower edge at 50.
    EXPECT_EQ(table->convertTouchToCellRect(third), (Point{30, 35}));
    EXPECT_FALSE(table->getCellForTouch(at({130, 400})));

    const Point before = table->getContentOffset();
    // Neither call may move the list: -1 is no row, and row 3 is in view already, as four rows of
    // 50 fill the height of 200.
    table->scrollToIndex(-1, 4);
    table->scrollToIndex(3, 4);
    seconds(1);
    EXPECT_EQ(table->getContentOffset(), before);
    table->scrollToIndex(10, 4);
    seconds(1);
    EXPECT_TRUE(table->cellAtIndex(10));
    table->setVisible(false);
    EXPECT_FALSE(table->getCellForTouch(third));
    // The data source is a local of this test, so the list leaves the scene before rows is
    // destroyed.
    scene->removeAllChildren();
}

}
