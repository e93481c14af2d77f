/*
 * Drives the scrolling table with touches, wheel turns and frames of chosen length, and compares
 * its offset and who was pressed. TablePopup is the layer around the table as well as its data
 * source and delegate; it notes in fired, touched and taps whether a row's button, a row or the
 * popup itself heard a finger. show() builds the fixture's popup, adds it to the scene and keeps a
 * plain pointer to its table, so tests that need a fresh list put a new popup in place first and
 * remove it at the end. Much of the arithmetic follows from a view 100 high with rows of 40: ten
 * rows from the top start at 100 - 400 = -300.
 */
#include "TestWorld.h"

#include "engine/Menu.h"
#include "engine/TableView.h"

namespace {

// A popup at -132 around a table of 200 x 100 at (100,100) with rows of 40, each with a button at its left.
class TablePopup : public Layer, public TableViewDataSource, public TableViewDelegate {
public:
    // Lower priorities are asked first: by default the table (-135), then a row's menu (-133),
    // then the popup (-132). Building is apart from adding to the scene, so that a test can still
    // change the table in between.
    void build(int rowCount, bool topDown, int priority = -135) {
        Layer::init();
        setTouchEnabled(true);
        rows = rowCount;
        table = TableView::create(this, {200, 100});
        table->setTopDown(topDown);
        table->setDelegate(this);
        table->setTouchPriority(priority);
        table->setPosition({100, 100});
        addChild(table);
    }

    void registerWithTouchDispatcher() override { Director::shared()->touches()->add(this, -132, true); }
    // Takes every touch that gets this far, so whatever lies behind the popup hears nothing while
    // its touches are on.
    bool ccTouchBegan(Touch*, Event*) override { return true; }
    void ccTouchEnded(Touch*, Event*) override { ++taps; }

    int numberOfCellsInTableView(TableView*) override { return rows; }
    Size cellSizeForTable(TableView*) override { return {200, 40}; }
    // The key tells the table who a row stands for, so a cell can follow its person through a
    // reload. Without names all keys are empty.
    std::string getRowKey(TableView*, int index) override { return names.empty() ? "" : names[static_cast<std::size_t>(index)]; }
    // Makes a cell only if none is free for use again, and counts those in "made". The button is
    // built once per cell and so can't know its row.
    TableViewCell* tableCellAtIndex(TableView* asked, int index) override {
        TableViewCell* cell = asked->dequeueCell();
        if (!cell) {
            ++made;
            cell = TableViewCell::create();
            MenuItem* item = MenuItem::create({60, 40}, BIND(this, pressed));
            item->setPosition({30, 20});
            Menu* menu = Menu::create({item});
            menu->setTouchPriority(-133);
            cell->addChild(menu);
        }
        // Must be set on used cells as well, because pressed() reads the row from here; otherwise
        // the button would report the row it showed before.
        cell->setTag(index);
        return cell;
    }
    void tableCellTouched(TableView*, TableViewCell* cell) override { touched.push_back(cell->getIndex()); }
    // A cell must still know its row when it is handed back.
    void tableCellWillRecycle(TableView*, TableViewCell* cell) override { EXPECT_GE(cell->getIndex(), 0); }
    // From the item up to its menu and on to the cell, whose tag is the row.
    void pressed(Object* item, unsigned) { fired.push_back(static_cast<Node*>(item)->getParent()->getParent()->getTag()); }

    Ref<TableView> table;
    int rows = 0, made = 0, taps = 0;
    std::vector<int> fired, touched;
    std::vector<std::string> names;                   // of whom the rows show
};

class TableViewTest : public TestWorld {
protected:
    TableViewTest() : popup(makeRef<TablePopup>()) {}
    void show(int rows, bool topDown = true, int priority = -135) {
        popup->build(rows, topDown, priority);
        scene->addChild(popup);
        table = popup->table;
    }
    Ref<TablePopup> popup;
    TableView* table = nullptr;
};

}

// The rule for every list: a finger presses or scrolls, never both, and on each screen after the same way.
TEST_F(TableViewTest, AFingerPressesOrScrolls) {
    constexpr Point BUTTON{130, 120}, BESIDE{200, 120}, ELSEWHERE{280, 120};   // of any row; the popup hears the second one
    // A finger scrolls when its way is longer than 10 and runs mainly along the list. (8,9) is 12
    // long and leans upwards, so it moves a vertical list and not a sideways one; (15,10) is 18
    // long and yet presses in a vertical one.
    struct Case { bool sideways; Point way; bool scrolls; };
    const Case cases[]{{false, {}, false}, {false, {0, 10}, false}, {false, {0, -11}, true}, {false, {0, 15}, true}, {false, {8, 9}, true},
        {false, {15, 10}, false}, {true, {10, 0}, false}, {true, {-11, 0}, true}, {true, {15, 3}, true}, {true, {8, 9}, false}};
    for (const float height : {640.0f, 1080.0f}) {
        // The limit grows with the screen: at 1080 the ways are multiplied by 1.6875, so that 10
        // becomes 16.9 and must still press.
        Director::shared()->setFrameSize(height * 1.5f, height);
        for (const Case& each : cases) for (const Point start : {BUTTON, BESIDE}) for (const int finger : {0, 1}) {
                    SCOPED_TRACE(::testing::Message() << height << (each.sideways ? " sideways " : " ") << each.way.x << "," << each.way.y
                                                      << " from " << start.x << " finger " << finger);
                    popup = makeRef<TablePopup>();
                    popup->build(10, false);
                    table = popup->table;
                    if (each.sideways) table->setDirection(ScrollDirection::Horizontal);
                    scene->addChild(popup);
                    // Leaves room in both directions and puts BUTTON on a button: 120 - 100 + 80 =
                    // 100 is the middle of row 2, and sideways 130 - 100 + 200 = 230 is the middle
                    // of the button in row 1.
                    table->setContentOffset({-200, -80});
                    const Point before = table->getContentOffset(), way = each.way * (height / 640);
                    if (finger == 1) press(ELSEWHERE.x, ELSEWHERE.y, 0); // another one rests
                    press(start.x, start.y, finger);
                    // The finger trembles before it goes. The pieces add up to 2.6 times the way,
                    // so a way of 10 would pass the limit if the path were summed up instead of
                    // measured from the start.
                    for (const float part : {0.2f, -0.2f, 0.2f, -0.2f, 0.5f, 1.0f})
                        move(start.x + way.x * part, start.y + way.y * part, finger);
                    EXPECT_EQ(table->getContentOffset() != before, each.scrolls);
                    lift(start.x + way.x, start.y + way.y, finger);
                    // Checked before the resting finger lifts, whose own tap would be counted too.
                    EXPECT_EQ(start == BUTTON ? static_cast<int>(popup->fired.size()) : popup->taps, each.scrolls ? 0 : 1);
                    if (finger == 1) lift(ELSEWHERE.x, ELSEWHERE.y, 0);
                    popup->removeFromParent();
                    seconds(0.4f); // the next finger is no second tap
        }
    }
}

TEST_F(TableViewTest, AListMayAskForALongerWay) {
    show(10);
    table->setScrollFrom(40);
    // 35 stays below the 40 asked for and is a tap for the popup; 45 scrolls and adds none.
    drag({250, 120}, {250, 155});
    EXPECT_EQ(table->getContentOffset().y, -300);
    EXPECT_EQ(popup->taps, 1);
    drag({250, 120}, {250, 165});
    EXPECT_GT(table->getContentOffset().y, -300);
    EXPECT_EQ(popup->taps, 1);
}

TEST_F(TableViewTest, AFingerThatWandersAcrossPressesNothing) {
    show(10);
    // 38 across still presses and 40 does not, so the counts stay at 1 after the second turn. At
    // 110 + 40 = 150 the finger is still on the button, which ends at 160: the length of the way
    // decides.
    for (const float way : {38.0f, 40.0f}) {
        drag({110, 180}, {110 + way, 180});
        drag({200, 180}, {200 + way, 180});
        EXPECT_EQ(table->getContentOffset().y, -300);
        EXPECT_EQ(popup->fired.size(), 1u);
        EXPECT_EQ(popup->taps, 1);
    }
}

TEST_F(TableViewTest, TheWheelScrollsTheListUnderTheMouse) {
    // Lies behind the list and notes when the wheel reaches it instead.
    struct Farm : Layer {
        void ccTouchesMoved(const std::vector<Touch*>&, Event*) override { zoomed = true; }
        bool zoomed = false;
    };
    const auto farm = makeRef<Farm>();
    farm->setTouchEnabled(true);
    scene->addChild(farm);
    constexpr Point ON{150, 150}, BESIDE{90, 150};
    constexpr float STEP = 61;                        // a tenth of the screen
    const auto turn = [this](Point mouse, int steps) {    // up, or down where there are fewer than none
        for (int i = 0; i < std::abs(steps); ++i) {
            Director::shared()->touches()->pinch(mouse, steps > 0 ? 1.1f : 1 / 1.1f);
            frames(1);
        }
    };
    // "way" is the change of offset expected. Two steps make 122; nine would make 549, but only
    // 300 are left to the last row; at scale 2 a step covers half as much of the list, so two make
    // 61.
    const struct {
        const char* what;
        int rows, steps;
        Point mouse, way;
        ScrollDirection direction = ScrollDirection::Vertical;
        float scale = 1, scrollFrom = 0;
    } CASES[] = {{"down", 10, -2, ON, {0, 2 * STEP}}, {"beside it", 10, -2, BESIDE, {}}, {"up from the first row", 10, 3, ON, {}},
        {"beyond the last row", 10, -9, ON, {0, 300}}, {"sideways", 10, -2, ON, {-2 * STEP, 0}, ScrollDirection::Horizontal},
        {"as far on a large screen", 10, -2, ON, {0, STEP}, ScrollDirection::Vertical, 2}, {"all rows are in view", 2, -2, ON, {}},
        {"held", 10, -2, ON, {}, ScrollDirection::Vertical, 1, TableView::NEVER}};
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.what);
        popup = makeRef<TablePopup>();
        show(each.rows);
        popup->setTouchEnabled(false);                // the farm is seen around the list
        table->setDirection(each.direction);
        table->setScale(each.scale);
        table->setScrollFrom(each.scrollFrom);
        table->reloadData();
        const Point before = table->getContentOffset();
        farm->zoomed = false;
        turn(each.mouse, each.steps);
        seconds(0.4f);
        EXPECT_LT((table->getContentOffset() - before).distance(each.way), 1);
        EXPECT_EQ(farm->zoomed, each.mouse == BESIDE);
        // After nine steps down the 249 that found no room must not be saved up, or the first step
        // back would seem to do nothing.
        turn(each.mouse, each.steps < 0 ? 1 : -1);    // at an end the way back begins at once
        seconds(0.4f);
        EXPECT_TRUE(each.way == Point{} || (table->getContentOffset() - before).length() < each.way.length());
        popup->removeFromParent();
    }
}

TEST_F(TableViewTest, ATapTouchesItsRow) {
    show(10);
    tap(250, 180);
    // This one scrolls, so only the tap on row 0 may be reported.
    drag({250, 120}, {250, 180});
    seconds(2);
    EXPECT_EQ(popup->touched, (std::vector<int>{0}));
}

// The server's answer comes between "began" and "ended": who is meant is pressed, and never who has come to that place.
TEST_F(TableViewTest, ALoadUnderAFingerPressesNobodyElse) {
    const struct { std::vector<std::string> now; const char* pressed; } CASES[] = {{{"Rose", "Joe"}, "Rose"}, {{"Rose"}, "Rose"},
        {{"Rose", "Mia", "Joe", "Ann"}, "Rose"}, {{"Mia", "Joe", "Ann"}, ""}, {{"Joe", "Mia"}, ""}, {{}, ""}};
    constexpr Point BUTTON{130, 180}, BESIDE{250, 180};
    for (const auto& [now, pressed] : CASES) for (const float rolls : {0.0f, 8.0f}) for (const Point at : {BUTTON, BESIDE}) {
                SCOPED_TRACE(
                    ::testing::Message() << now.size() << " rows, first " << (now.empty() ? "none" : now[0]) << ", rolls by " << rolls);
                popup = makeRef<TablePopup>();
                popup->names = {"Rose", "Joe"};
                show(2);
                // Holding the cell shows whether it goes with Joe: after the reload it must stand
                // in his row and in no other.
                const Ref<TableViewCell> joe = table->cellAtIndex(1);
                press(at.x, at.y);
                popup->names = now;
                popup->rows = static_cast<int>(now.size());
                table->reloadData();
                // At rest the view of 100 meets three rows of 40 at most.
                EXPECT_EQ(table->getContainer()->getChildrenCount(), std::min<std::size_t>(now.size(), 3));
                for (int row = 0; row < 2 && row < popup->rows; ++row)
                    EXPECT_EQ(table->cellAtIndex(row) == joe, popup->names[static_cast<std::size_t>(row)] == "Joe");
                // 8 is below the way that scrolls, so the finger still counts as pressing.
                move(at.x + rolls, at.y);
                lift(at.x + rolls, at.y);
                const std::vector<int>& heard = at == BUTTON ? popup->fired : popup->touched;
                EXPECT_EQ(heard.size(), *pressed ? 1u : 0u);
                for (const int row : heard) EXPECT_EQ(popup->names[static_cast<std::size_t>(row)], pressed);
                popup->removeFromParent();
                seconds(0.4f);
            }
}

TEST_F(TableViewTest, ListsFillFromEitherEnd) {
    for (const bool topDown : {true, false}) {
        popup = makeRef<TablePopup>();
        show(10, topDown);
        EXPECT_EQ(table->getContentOffset().y, topDown ? -300 : 0);
        ASSERT_TRUE(table->cellAtIndex(0));
        EXPECT_EQ(
            table->convertToWorldSpace(table->getContainer()->getPosition() + table->cellAtIndex(0)->getPosition()).y, topDown ? 160 : 100);
        EXPECT_TRUE(table->cellAtIndex(2));
        EXPECT_FALSE(table->cellAtIndex(3));
        // One point above the lower edge of the view. From the top that is 301 from the bottom of
        // the contents, in row 2 counted down from 400; from below it is 1, in row 0.
        const Point lowest = table->getContainer()->convertToNodeSpace({150, 101});
        EXPECT_EQ(table->indexFromOffset(lowest), topDown ? 2 : 0);
        EXPECT_EQ(table->indexFromOffset({150, -1}), -1);
        popup->removeFromParent();
    }
}

TEST_F(TableViewTest, ShortListsStayAtTheirEdge) {
    show(1);
    // 100 - 40 = 60: a single row hangs at the upper edge, and there is nowhere to scroll to.
    EXPECT_EQ(table->getContentOffset().y, 60);
    press(130, 180);
    move(130, 165);
    EXPECT_EQ(table->getContentOffset().y, 60);
    lift(130, 165);
    EXPECT_EQ(table->getContentOffset().y, 60);
    EXPECT_TRUE(popup->fired.empty()) << "the finger wanted to scroll";
}

TEST_F(TableViewTest, TheOffsetIsClampedAndOutlastsAReload) {
    show(10);
    table->setContentOffset({50, 1000});
    EXPECT_EQ(table->getContentOffset(), (Point{}));
    table->setContentOffset({0, -100}, true);
    seconds(1);
    EXPECT_EQ(table->getContentOffset(), (Point{0, -100}));
    table->reloadData();
    EXPECT_EQ(table->getContentOffset(), (Point{0, -100}));
    // The place is kept as the distance from the top, here 200. Three rows are 120 high and start
    // at -20, so that distance would lead to 180 and is cut to 0.
    popup->rows = 3;
    table->reloadData();
    EXPECT_EQ(table->getContentOffset(), (Point{0, 0})) << "the last of them";
    popup->rows = 0;
    table->reloadData();
    EXPECT_EQ(table->getContainer()->getChildrenCount(), 0u);
}

// Rows that come or go below what the player looks at change nothing, whatever the list is doing.
TEST_F(TableViewTest, AListThatIsFilledAnewStandsWhereItStood) {
    // At rest, on an animated way, and thrown: the reload comes 0.1 s into each.
    const std::function<void()> DOING[] = {[] {}, [&] { table->setContentOffset(table->getContentOffset() + Point{0, 400}, true); },
        [&] { drag({250, 190}, {250, 110}, 4); }};
    for (const bool topDown : {true, false}) for (const auto& start : DOING) {
            std::vector<float> distances;                     // from row 0
            for (const int rows : {100, 80, 140}) {
                popup = makeRef<TablePopup>();
                show(100, topDown);
                // Both are 1000 away from row 0, since 100 rows from the top start at 100 - 4000 =
                // -3900. Even with 80 rows that place exists.
                table->setContentOffset({0, topDown ? -2900.0f : -1000.0f});
                start();
                seconds(0.1f);
                popup->rows = rows;
                table->reloadData();
                seconds(3);
                // Listed from the top, row 0 shifts with the number of rows, so its own offset is
                // taken off before comparing.
                distances.push_back(table->getContentOffset().y - (topDown ? table->minOffset().y : 0));
                table->reloadFromStart();
                EXPECT_EQ(table->getContentOffset().y, topDown ? table->minOffset().y : 0) << "another list";
                popup->removeFromParent();
                seconds(0.4f);
            }
            for (const float distance : distances) EXPECT_NEAR(distance, distances[0], 0.1f) << (topDown ? "from the top" : "from below");
        }
}

// Whatever moves a list, once it is shorter no frame shows the emptiness where its rows were.
TEST_F(TableViewTest, AMovingListThatIsFilledAnewNeverLeavesItsRows) {
    // On an animated way, pulled beyond the end and let go, and held by a finger that is still
    // down.
    const std::function<void()> moves[] = {[&] { table->setContentOffset({0, -100}, true), seconds(0.1f); },
        [&] { table->setContentOffset({0, -50}), drag({250, 110}, {250, 190}, 2), seconds(0.1f); },
        [&] { press(250, 110), move(250, 125), seconds(0.1f); }};
    // -1 stands for reloadFromStart() with the number of rows unchanged.
    for (const bool topDown : {true, false}) for (const auto& start : moves) for (const int rows : {98, 10, 1, 0, -1}) {
                // The index of the move, which works because the loop goes over the array by
                // reference.
                SCOPED_TRACE(::testing::Message() << rows << " rows" << (topDown ? " from the top, move " : ", move ") << &start - moves);
                popup = makeRef<TablePopup>();
                show(100, topDown);
                table->setContentOffset({0, -3000});
                start();
                if (rows >= 0) popup->rows = rows;
                rows >= 0 ? table->reloadData() : table->reloadFromStart();
                if (&start == &moves[2]) move(250, 127);
                float furthest = 0;
                for (int frame = 0; frame < 60; ++frame) {
                    if (frame == 2) lift(250, 127);
                    const float y = table->getContentOffset().y;
                    // How far the list stands beyond either of its ends, taken in each frame; the
                    // few points of a swing are allowed below.
                    furthest = std::max({furthest, y - table->maxOffset().y, table->minOffset().y - y});
                    seconds(1 / 60.0f);
                }
                EXPECT_LT(furthest, 10);
                popup->removeFromParent();
                seconds(0.4f);
            }
}

TEST_F(TableViewTest, ListsMayLieOnTheirSide) {
    popup->build(5, false);
    popup->table->setDirection(ScrollDirection::Horizontal);
    scene->addChild(popup);
    // Five cells of 200 side by side make 1000, so the furthest offset is 200 - 1000 = -800.
    EXPECT_EQ(popup->table->getContainerSize().width, 1000);
    // The 40 points across must not shift the list upwards.
    drag({250, 150}, {150, 190});
    seconds(3);
    EXPECT_LT(popup->table->getContentOffset().x, -80);
    EXPECT_EQ(popup->table->getContentOffset().y, 0);
    popup->table->setContentOffset({-9999, 0});
    EXPECT_EQ(popup->table->getContentOffset().x, -800);
    EXPECT_EQ(popup->table->indexFromOffset({810, 50}), 4);
}

TEST_F(TableViewTest, CellsAreUsedAgain) {
    show(1000);
    Ref<TableViewCell> first = table->cellAtIndex(0);
    // Steps shorter than a row bring each one into view on the way through the list.
    for (float y = table->getContentOffset().y; y < 0; y += 35) table->setContentOffset({0, y});
    EXPECT_LE(popup->made, 5);
    // 100 high, the view can cut through four rows: 1 + 40 + 40 + 19.
    EXPECT_LE(table->getContainer()->getChildrenCount(), 4u);
    table->setContentOffset({0, 0});
    EXPECT_TRUE(table->cellAtIndex(999));
    // A cell has no index exactly when it hangs in no table, whether or not this one is in use
    // again.
    EXPECT_EQ(first->getIndex() == -1, first->getParent() == nullptr);
}

TEST_F(TableViewTest, AThrowRunsOutWithinTheEnds) {
    show(100);
    drag({250, 110}, {250, 190}, 3);
    const float released = table->getContentOffset().y;
    seconds(0.2f);
    EXPECT_GT(table->getContentOffset().y, released + 20);
    // 60 pulls of 89 are 5340, more than the 3900 the list is long, so it must end up at its last
    // row.
    for (int i = 0; i < 60; ++i) drag({250, 110}, {250, 199}, 2);
    seconds(3);
    EXPECT_EQ(table->getContentOffset().y, 0);
    EXPECT_TRUE(table->cellAtIndex(99));
}

// Pulled beyond its end a list swings back as soon as the finger lets go, also when that trembled or went inwards.
TEST_F(TableViewTest, SwingsBackAtOnce) {
    show(100);
    for (const float last : {0.0f, -1.0f, -20.0f}) {
        SCOPED_TRACE(last);
        table->setContentOffset({});
        // One touch and one frame of fixed length each time, so the speed at the moment of lifting
        // is exactly that of the last move.
        const auto frame = [](TouchPhase phase, float y) {
            Director::shared()->touches()->inject(phase, 0, 250, y);
            Director::shared()->step(1 / 60.0f);
        };
        frame(TouchPhase::Began, 110);
        for (const float y : {150.0f, 180.0f, 180 + last}) frame(TouchPhase::Moved, y);
        const float released = table->getContentOffset().y;
        ASSERT_GT(released, 10);
        frame(TouchPhase::Ended, 180 + last);
        seconds(0.15f);
        EXPECT_LT(table->getContentOffset().y, released / 2);
        seconds(1);
        EXPECT_EQ(table->getContentOffset().y, 0);
    }
}

// What has come to lie under a finger is pressed when one could aim at it, and not when the finger caught a list in flight.
TEST_F(TableViewTest, AFingerThatStopsAListPressesNothing) {
    constexpr Point BUTTON{130, 170};
    const auto toss = [this] { drag({250, 110}, {250, 190}, 3); };
    // "later" is the time between the start of the movement and the finger's arrival.
    const struct { const char* what; std::function<void()> move; float later; bool presses; } CASES[] = {
        {"thrown", toss, 0.1f, false},
        {"thrown, creeping to its rest", toss, 1, true},
        {"swinging back from beyond its end", [&] { table->setContentOffset({}), drag({250, 110}, {250, 300}, 3); }, 0.1f, false},
        {"on a way of its own", [&] { table->setContentOffset({0, -500}, true); }, 0.1f, false},
        {"there", [&] { table->setContentOffset({0, -500}, true); }, 0.3f, true},
        {"on its way to where it is", [&] { table->setContentOffset(table->getContentOffset(), true); }, FRAME, true},
        {"put elsewhere in flight", [&] { toss(), table->setContentOffset({0, -500}); }, FRAME, true},
        {"on its way below the same button", [&] {
            // The finger at 170 is 70 above the table's foot: 70 + 1931 = 2001 and 70 + 1967 =
            // 2037 both lie in row 50 (2000 to 2040). The same button stays under it all the way
            // and still must not be pressed, for the list is moving.
            table->setContentOffset({0, -1931});
            tap(BUTTON.x, BUTTON.y);
            popup->fired.clear();
            table->setContentOffset({0, -1967}, true);
        }, FRAME, false},
    };
    show(100, false);
    for (const auto& [what, start, later, presses] : CASES) {
        SCOPED_TRACE(what);
        table->setContentOffset({0, -2000});
        start();
        seconds(later);
        popup->touched.clear();
        press(BUTTON.x, BUTTON.y);
        seconds(0.12f);
        lift(BUTTON.x, BUTTON.y);
        EXPECT_EQ(popup->fired.size(), presses ? 1u : 0u);
        EXPECT_EQ(popup->touched.size(), presses ? 1u : 0u);
        popup->fired.clear();
        seconds(1);
    }
}

// What the game brings into view arrives there, though a hasty finger taps on its way; one that scrolls has the list for itself.
TEST_F(TableViewTest, ATapDoesNotEndTheListsOwnWay) {
    show(100, false);
    for (const float scrolls : {0.0f, 40.0f}) {
        table->setContentOffset({0, -2000});
        table->setContentOffset({0, -500}, true);
        seconds(0.1f);
        press(250, 120);
        move(250, 120 + scrolls);
        // Where the list is once the finger has it; if the finger scrolled, the animation must not
        // pull it away again.
        const float held = table->getContentOffset().y;
        seconds(0.5f);
        EXPECT_EQ(table->getContentOffset().y, scrolls > 0 ? held : -500);
        lift(250, 120 + scrolls);
        seconds(1);
        EXPECT_EQ(table->getContentOffset().y, scrolls > 0 ? held : -500);
    }
}

// However long the frames are: a throw is as far after each second, ends at the same place, and swings as far beyond an end.
TEST_F(TableViewTest, SlowFramesThrowNoFurther) {
    // Throws a list at a given speed and frame rate and returns its offsets, taken looksPerSecond
    // times in each of four seconds. The frame rate must be a multiple of the looks.
    const auto fling = [&](float speed, int framesPerSecond, int looksPerSecond) {
        popup = makeRef<TablePopup>();
        show(1000);
        table->setContentOffset({0, -10000});
        float y = 150;
        const float dt = 1 / static_cast<float>(framesPerSecond);
        const auto frame = [&](TouchPhase phase) {
            Director::shared()->touches()->inject(phase, 0, 250, y);
            Director::shared()->step(dt);
        };
        frame(TouchPhase::Began);
        for (int i = 0; i < 3; ++i) {
            y += speed * dt;
            frame(TouchPhase::Moved);
        }
        // Moves the container directly, since setContentOffset() would end the throw. 200 remain
        // to the end at 0.
        table->getContainer()->setPosition({0, -200});        // from the same place, for the finger's own way differs
        std::vector<float> course;
        for (int i = 0; i < 4 * framesPerSecond; ++i) {
            if (i == 0) frame(TouchPhase::Ended);
            else Director::shared()->step(dt);
            if ((i + 1) % (framesPerSecond / looksPerSecond) == 0) course.push_back(table->getContentOffset().y);
        }
        popup->removeFromParent();
        seconds(0.4f);
        return course;
    };
    for (const float speed : {300.0f, 1200.0f}) for (const auto& [slow, looks] : {std::pair{20, 20}, {1, 1}}) {
            SCOPED_TRACE(::testing::Message() << speed << " points a second, " << slow << " frames");
            const std::vector<float> usual = fling(speed, 60, looks), other = fling(speed, slow, looks);
            ASSERT_EQ(usual.size(), other.size());
            for (std::size_t i = 0; i < usual.size(); ++i) EXPECT_NEAR(usual[i], other[i], 0.5f) << i;
            // A throw runs (speed - 15) / 3 far: 300 gives 95 and ends at -105. 1200 would give
            // 395, more than the 200 left, so it swings back to 0.
            EXPECT_NEAR(usual.back(), speed > 600 ? 0 : -200 + (speed - 15) / 3, 0.5f);
        }
}

// A finger tells of itself 60 times a second, whatever the frames do: the same flick throws equally far, and one that came to
// rest before it lifts throws nothing.
TEST_F(TableViewTest, AFlickThrowsAtAnyFrameRate) {
    const auto flick = [&](int framesPerSecond, float rest) {
        popup = makeRef<TablePopup>();
        show(1000);
        table->setContentOffset({0, -20000});
        constexpr int EVENTS = 60, MOVES = 9;
        constexpr float STEP = 10;
        // Nine moves, then the rest: 0.02 s rounds to one event and lifts as number 10, 0.12 s to
        // seven and lifts as number 16.
        const int last = MOVES + static_cast<int>(std::lround(rest * EVENTS));
        float released = 0;
        for (int frame = 0, sent = -1; sent <= last; ++frame) {
            // Sends whatever has fallen due by this frame: at 25 frames a second two or three
            // events at once, at 120 one in every second frame.
            for (; sent <= last && (sent + 1) * framesPerSecond <= frame * EVENTS; ++sent) {
                const float y = 105 + STEP * static_cast<float>(std::clamp(sent, 0, MOVES));
                const TouchPhase phase = sent < 0 ? TouchPhase::Began : sent == last ? TouchPhase::Ended : TouchPhase::Moved;
                // A resting finger sends nothing until it lifts, so the table has to notice the
                // rest by the time that passes.
                if (phase != TouchPhase::Moved || sent <= MOVES) Director::shared()->touches()->inject(phase, 0, 250, y);
            }
            Director::shared()->step(1 / static_cast<float>(framesPerSecond));
            released = table->getContentOffset().y;
        }
        seconds(4);
        const float way = table->getContentOffset().y - released;
        popup->removeFromParent();
        seconds(0.4f);
        return way;
    };
    for (const int framesPerSecond : {25, 30, 60, 90, 120}) {
        SCOPED_TRACE(framesPerSecond);
        // 10 points 60 times a second; by the rule of the test above that runs (600 - 15) / 3 =
        // 195.
        EXPECT_NEAR(flick(framesPerSecond, 0.02f), 190, 30);      // 600 points a second
        EXPECT_EQ(flick(framesPerSecond, 0.12f), 0);
    }
}

TEST_F(TableViewTest, NothingOutsideTheTableIsTouched) {
    show(10);
    tap(110, 210);   // the button of the row above the first visible part
    // Begins above the table, whose upper edge is at 200, so it is a second tap for the popup
    // however far it goes.
    drag({110, 210}, {110, 300});
    EXPECT_TRUE(popup->fired.empty());
    EXPECT_EQ(table->getContentOffset().y, -300);
    EXPECT_EQ(popup->taps, 2);
}

TEST_F(TableViewTest, ATableBehindItsPopupHearsNothing) {
    // -125 comes after the popup's -132, which has already taken the touch.
    show(10, true, -125);
    drag({250, 110}, {250, 190});
    EXPECT_EQ(table->getContentOffset().y, -300);
}
