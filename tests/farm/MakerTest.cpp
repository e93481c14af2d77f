// A bakery from its construction to the bread in the barn: queue, places, time that passes while the game is away.
#include "FarmWorld.h"
#include "PLAttributeWindow.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLGridController.h"
#include "PLMaker.h"
#include "PLMakerOperation.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOperationModel.h"
#include "PLMakerOutputManager.h"
#include "PLOutputSprite.h"
#include "PLPopUpManager.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLText.h"
#include "PLUIMaker.h"
#include "PLUseLastCrop.h"
#include "PLVGSlotsInfo.h"
#include "engine/Label.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"

#include <algorithm>
#include <map>
#include <vector>

namespace {

// Runs a bakery from a saved record through queue, baking, collecting and restart, and checks
// goods, coins, gems and the saved game on the way. startWith writes the record and its queue into
// the data before the farm loads; drop hands over a recipe directly, while open, press, move and
// lift go through the window as a finger would. pass runs the game step by step, leave moves just
// the clock, and restart loads the saved game anew after such a leap. Further fixtures derive from
// MakerTest to start with an odd queue, a building under construction or a rich player.
constexpr const char *BREAD = "3_1_1", *CORN_BREAD = "3_1_2", *WHEAT = "3_2_1", *BAKERY = "1_6_1";
constexpr std::int64_t BAKING = 120;                  // seconds for a bread
constexpr GridPoint PLACE{17, 24};

struct MakerTest : FarmWorld {
    using Change = std::function<void(WTMap&)>;       // of the bakery's saved record
    // The base is built from the result of startWith before this object is complete, so that
    // function has to do without the object. Without arguments the bakery is finished and idle.
    explicit MakerTest(const Change& change = {}, const std::vector<std::pair<std::string, int>>& queue = {})
        : FarmWorld(startWith(change, queue)) {
        lookAt(PLACE);
    }

    static GameStart startWith(const Change& change, const std::vector<std::pair<std::string, int>>& queue) {
        GameStart start;
        start.window = true;
        // Captured by value, because the function is called after startWith has returned, when the
        // arguments may be gone.
        start.change = [=](WTMap& data) {
            data.getValueForKey<WTMap>("user")->setInt("level", 4);
            const auto bakery = makeRef<WTMap>();
            bakery->setString("cid", "1001_900");
            bakery->setString("meta_id", BAKERY);
            bakery->setInt("pos_x", PLACE.x);
            bakery->setInt("pos_y", PLACE.y);
            bakery->setInt("state", PLMaker::COMPLETE);
            // Called after the defaults are set, so that a fixture can replace them, as
            // Construction does with the state.
            if (change) change(*bakery);
            const auto makers = makeRef<WTArray>(), operations = makeRef<WTArray>();
            makers->addValue(bakery);
            data.getValueForKey<WTMap>("grid_objs")->setKeyValue("makers", makers);
            for (const auto& [key, order] : queue) {
                const auto operation = makeRef<WTMap>();
                // The cid is built from the order, so 3 gives 1001_913 and the orders within one
                // queue have to differ. The maker_id ties the record to the cid of the bakery
                // above.
                operation->setString("cid", "1001_91" + std::to_string(order));
                operation->setInt("order_id", order);
                operation->setString("maker_id", "1001_900");
                operation->setString("meta_id", key);
                operations->addValue(operation);
            }
            if (!queue.empty()) data.setKeyValue("maker_operations", operations);
        };
        return start;
    }

    static const PLOperation* breadInWindow() {
        for (const Ref<Node>& child : window()->getChildren())
            if (const auto* recipe = dynamic_cast<PLOperation*>(child.get()); recipe && recipe->getKey() == BREAD) return recipe;
        return nullptr;
    }
    // Looks the bakery up anew, which matters after restart has replaced the views. Null while
    // nothing, or no maker, stands at PLACE.
    static PLUIMaker* maker() { return dynamic_cast<PLUIMaker*>(viewAt(PLACE)); }
    // Cuts the first four characters, so that 3_1_1 and 3_1_2 in a row read "1 2 ". No list gives
    // the empty string.
    static std::string keysOf(const WTArray* records) {
        std::string keys;
        for (std::size_t i = 0; records && i < records->count(); ++i)
            keys += records->getValueAtIndex<PLMakerOperationModel>(i)->getMetaId().substr(4) + " ";
        return keys;
    }
    static std::string queued() { return keysOf(maker()->getMakerOperations()); }
    static std::string finished() { return keysOf(maker()->getMakerOutPuts()); }
    static int held(const char* key) { return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key); }
    static void give(const char* key, int count) { PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(key, count); }
    // Skips window and finger. What becomes of the recipe is the maker's decision: it may queue
    // it, refuse it for want of a place or offer to buy the missing goods.
    static void drop(const char* key) {
        const Ref<PLMakerOperation> recipe = PLMakerOperation::spriteWithImage("base.png");
        recipe->setKey(key);
        maker()->handleInputOperation(recipe);
    }
    // Makes whole steps until the time is used up, so it may run over: 0.6 with steps of 0.25
    // takes three and lasts 0.75.
    static void pass(float time, float step = 0.25f) {
        for (; time > 0; time -= step) Director::shared()->stepWithoutDrawing(step);
    }
    // What a restart finds: the saved game, loaded anew after that many seconds.
    void restart(std::int64_t away) {
        // Has to be taken first, since the next lines clear the farm and the game state.
        const Ref<WTMap> saved = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
        state()->getFarmManager()->removeAllFarmObjects();
        state()->resetGameState();
        // The clock leaps before the load, so that the farm already finds the time gone when it is
        // set up.
        leave(away);
        ASSERT_TRUE(state()->loadGameStateFromServer(saved));
        controller()->loadObjects();
        frames(2);
        lookAt(PLACE);
    }
    // The clock goes on, the game's timers do not.
    static void leave(std::int64_t time) { Clock::pin(Clock::nowExact() + static_cast<double>(time)); }
    static PLAttributeWindow* window() { return controller()->getAttributeWindow(); }
    // The tap does more than open the window: it also collects a finished bread if the barn has
    // room. The wait lets the window settle.
    void open() {
        tapCell(PLACE);
        pass(0.6f);
    }
};

TEST_F(MakerTest, OneAfterTheOther) {
    give(WHEAT, 20);
    const int wheat = held(WHEAT);
    drop(BREAD);
    drop(BREAD);
    drop(BREAD);                                      // only two places
    EXPECT_EQ(queued(), "1 1 ");
    // Three wheat for each of the two that were accepted; the third drop cost nothing.
    EXPECT_EQ(held(WHEAT), wheat - 6);
    EXPECT_EQ(state()->getMakerOperationManager()->getRemainingTime("1001_900"), 2 * BAKING) << "the reminder of the last one";
    pass(BAKING - 2);
    EXPECT_EQ(finished(), "");
    pass(2);
    EXPECT_EQ(finished(), "1 ");
    EXPECT_EQ(queued(), "1 ");
    drop(BREAD);
    EXPECT_EQ(queued(), "1 1 ") << "what waits to be collected takes no place";
    // The second bread runs from 120 to 240 and the third from 240 to 360 seconds, which this
    // passes by two.
    pass(2 * BAKING + 2);
    EXPECT_EQ(finished(), "1 1 1 ");
    EXPECT_EQ(maker()->getStartTime(), 0);
    EXPECT_FALSE(state()->isPostingDisabled());

    const int xp = player()->getExperience();
    tapCell(PLACE);
    EXPECT_EQ(held(BREAD), 1);
    EXPECT_EQ(finished(), "1 1 ");
    EXPECT_EQ(player()->getExperience(), xp + 3);
}

// Whether a message comes while the window opens, as when the barn refuses what the tap took, or later: it can be read.
TEST_F(MakerTest, WhatIsSaidLiesInFrontOfTheWindow) {
    // Gives the floating message, or nothing when none is shown. When there is one, it also checks
    // that the label's parent comes after the window among the children of the scene, and is thus
    // in front.
    const auto said = [] {
        const auto* label = PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildByTag<Label>(kTagFloatingLabel);
        if (!label) return std::string();
        const std::vector<Ref<Node>> shown = controller()->getMainScene()->getChildren();
        EXPECT_LT(std::ranges::find(shown, window(), &Ref<Node>::get), std::ranges::find(shown, label->getParent(), &Ref<Node>::get));
        EXPECT_GT(label->getChildrenCount(), 0u) << "words on words";
        return label->getString();
    };
    give(WHEAT, 20);
    drop(BREAD);
    pass(BAKING + 1);
    // Fills the barn, so that the tap in open finds a finished bread that has no place to go.
    give(BREAD, 500);
    controller()->removeAttributeWindow(true);
    open();
    ASSERT_TRUE(window());
    EXPECT_EQ(said(), text("BARN_FULL_BUBBLE_MESSAGE"));
    EXPECT_EQ(finished(), "1 ");
    pass(4);
    EXPECT_EQ(said(), "");
    ASSERT_TRUE(window()) << "the recipes stay";
    // Two find a place and the third is refused; the bread that lies finished takes none.
    for (int i = 0; i < 3; ++i) drop(BREAD);
    EXPECT_EQ(said(), text("PRODUCTION_QUEUE_FULL"));
}

// On a tablet the window lies closer to the maker, whose picture then reaches behind the recipes. Who only touches one to
// read about it bakes nothing, wherever on the card the finger is.
TEST_F(MakerTest, ATouchedRecipeStaysOnItsCard) {
    give(WHEAT, 20);
    for (const float inches : {5.0f, 10.0f}) {
        // Answers in place of the platform's call, so that the window is laid out for a small
        // screen and then for a large one.
        Java::standIn(HELPER, "getScreenSizeInches", [inches](const Java::Arguments&) { return inches; });
        for (const float zoom : {map()->minScale(), 1.0f, map()->maxScale()}) {
            map()->setScale(zoom);
            lookAt(PLACE);
            for (const float x : {-30.0f, 0.0f, 30.0f}) {
                open();
                ASSERT_TRUE(window());
                const PLOperation* recipe = breadInWindow();
                ASSERT_TRUE(recipe);
                const Point card = window()->convertToWorldSpace(recipe->getPosition()) + Point{x, 0};
                press(card);
                // A shift of 3 and 2 points is a touch, not a drag: the recipe must not count as
                // dropped on the maker behind the card.
                move(card + Point{3, 2});
                lift(card + Point{3, 2});
                EXPECT_EQ(queued(), "") << inches << " inches, zoom " << zoom << ", " << x << " from the middle";
                controller()->removeAttributeWindow(true);
            }
        }
    }
}

// Each empty place that the window shows takes a recipe, also the large one for what is made next.
TEST_F(MakerTest, ARecipeMayLieAnywhereOnAnEmptyPlace) {
    // Enough for the six rounds, which take 3 each, 18 in all.
    give(WHEAT, 20);
    for (std::size_t place = 0; place < 2; ++place) {
        for (const float x : {-40.0f, 0.0f, 30.0f}) {
            open();
            ASSERT_TRUE(window());
            const PLOperation* recipe = nullptr;
            std::vector<Node*> places;
            for (const Ref<Node>& child : window()->getChildren()) {
                if (const auto* each = dynamic_cast<PLOperation*>(child.get()); each && each->getKey() == BREAD) recipe = each;
                if (dynamic_cast<PLOutputSprite*>(child.get())) places.push_back(child.get());
            }
            ASSERT_TRUE(recipe && places.size() == 2);
            // Sorted by x, place 0 is the left one, whatever the order of the children.
            std::ranges::sort(places, {}, &Node::getPositionX);
            const Point from = window()->convertToWorldSpace(recipe->getPosition()), to = places[place]->convertToWorldSpace({x, 18});
            press(from);
            for (int i = 1; i <= 6; ++i) move(from + (to - from) * (static_cast<float>(i) / 6));
            lift(to);
            EXPECT_EQ(queued(), "1 ") << "place " << place << ", " << x << " from its middle";
            controller()->removeAttributeWindow(true);
            pass(BAKING + 1);
            // The bread is collected and the window closed before the next round, which then
            // starts with two empty places and a tap that has nothing to collect.
            while (!finished().empty()) {
                tapCell(PLACE);
                controller()->removeAttributeWindow(true);
                pass(0.6f);
            }
        }
    }
}

// Both drops end on one cell, which is empty: the roof hangs over it.
TEST_F(MakerTest, ARecipeThatMissedTheRoofIsTakenAMomentLater) {
    give(WHEAT, 20);
    open();
    ASSERT_TRUE(window());
    const PLOperation* recipe = breadInWindow();
    ASSERT_TRUE(recipe);
    const Point from = window()->convertToWorldSpace(recipe->getPosition());
    PLGridController* grid = controller()->getGridController();
    // The window's position plus 500 of its own units is taken as where the places begin; the
    // finger has to come down left of that.
    const float places = window()->getPositionX() + 500 * PLAttributeWindow::getWindowScale();
    // For each cell one point that misses the building and one that hits its picture; a later
    // point of the same cell replaces the earlier.
    std::map<std::pair<int, int>, Point> beside, roof;
    for (float x = -200; x <= 200; x += 5)
        for (float y = -50; y <= 250; y += 5) {
            const Point at = pointOf(PLACE) + Point{x, y};
            // Left of the places, where the roof itself has to be hit
            if (at.x < places - 135 || at.x > places - 50 * PLAttributeWindow::getWindowScale()) continue;
            const GridPoint cell = Settings::getTileModelPointOnTouch(makeRef<Touch>(0, at), controller()->getBackgroundTMXLayer());
            // Each point is to be searched afresh, not answered from the one before.
            grid->forgetLastSearch();
            const PLUIObject* hit = grid->findObjectInGridTouchWindowNearModelPointAndTouchPoint(cell, at);
            // Cells that hold something, and points that hit another thing, would say nothing
            // about the bakery's roof.
            if (viewAt(cell) || (hit && hit != maker())) continue;
            (hit ? roof : beside)[{cell.x, cell.y}] = at;
        }
    grid->forgetLastSearch();
    int tried = 0;
    for (const auto& [cell, miss] : beside) {
        if (!roof.contains(cell)) continue;
        // The miss comes first: a recipe once taken stays in the queue, and a miss after it could
        // not be told by an empty one.
        for (const Point to : {miss, roof[cell]}) {
            press(from);
            for (int i = 1; i <= 6; ++i) move(from + (to - from) * (static_cast<float>(i) / 6));
            lift(to);
            EXPECT_EQ(queued(), to == miss ? "" : "1 ") << cell.first << "," << cell.second;
        }
        // One cell with both kinds of points is enough, but there has to be one.
        ++tried;
        break;
    }
    EXPECT_EQ(tried, 1);
}

// The box with a recipe comes down at the top of the screen, beneath the window: cards and name of a maker that stands high
// there stay clear of it.
TEST_F(MakerTest, ItsWindowLeavesTheRecipeToRead) {
    // Searches depth first, the root included, and gives null when no node bears the name. It is a
    // std::function because the lambda has to call itself.
    const std::function<const Node*(const Node*, std::string_view)> find = [&](const Node* root, std::string_view name) {
        if (root->getMemberName() == name) return root;
        for (const Ref<Node>& child : root->getChildren())
            if (const Node* found = find(child, name)) return found;
        // The cast gives the returns one type, which the lambda's deduced return type requires.
        return static_cast<const Node*>(nullptr);
    };
    for (const float inches : {5.0f, 10.0f}) {
        Java::standIn(HELPER, "getScreenSizeInches", [inches](const Java::Arguments&) { return inches; });
        lookAt(PLACE);
        // Lifts the map by up to 200 points, within its limits, so that the bakery stands high and
        // the window comes near the box.
        map()->setPosition(Settings::getMainLayerMovablePos(map()->getPosition() + Point{0, 200}));
        open();
        ASSERT_TRUE(window());
        PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
        hud->showInformationBox(BREAD, kInformationIngredients, 1);
        pass(1);
        const auto* name = dynamic_cast<const Label*>(find(window(), "makerNameLabel"));
        const Node* box = find(hud, "boxBG");
        ASSERT_TRUE(name && name->isShown() && box);
        // Both rectangles are brought into world coordinates, where y grows upwards: the top of
        // the name must lie at or below the bottom of the box.
        const Rect letters = name->nodeToWorld().apply(name->getTextBounds());
        const Rect recipe = box->nodeToWorld().apply(Rect({}, box->getContentSize()));
        EXPECT_LE(letters.maxY(), recipe.origin.y) << inches << " inches";
        const Node* cards = find(window(), "bigInputWindowBg");
        ASSERT_TRUE(cards && cards->isShown());
        EXPECT_LE(cards->nodeToWorld().apply(Rect({}, cards->getContentSize())).maxY(), recipe.origin.y) << inches << " inches";
        // A box still above the screen would pass the two comparisons without meaning anything.
        EXPECT_LT(recipe.origin.y, Director::shared()->getWindowSize().height) << "the box is down";
        controller()->removeAttributeWindow(true);
    }
}

// The next finger goes where the recipes have just been.
TEST_F(MakerTest, TheRecipesStayWhereTheyAreWhenOneIsBegun) {
    give(WHEAT, 20);
    open();
    pass(1);
    ASSERT_TRUE(window());
    const Point before = window()->getPosition();
    drop(BREAD);
    pass(1);
    ASSERT_TRUE(window() && window()->isSpeedUpOptionAvailable());
    EXPECT_EQ(window()->getPosition(), before);
}

// The queue is the same after any kind of absence, and nothing is made twice.
TEST_F(MakerTest, TheQueueGoesOnWhileTheGameIsAway) {
    give(WHEAT, 20);
    drop(BREAD);
    drop(BREAD);
    const std::int64_t start = maker()->getStartTime();
    // After 60 of 120 seconds nothing is done. After another 120 the first is done and the second
    // has baked for 60; 120 more finish that too.
    restart(BAKING / 2);
    EXPECT_EQ(queued(), "1 1 ");
    EXPECT_EQ(maker()->getStartTime(), start);
    restart(BAKING);
    EXPECT_EQ(queued(), "1 ");
    EXPECT_EQ(finished(), "1 ");
    EXPECT_EQ(maker()->getStartTime(), start + BAKING) << "the second began when the first was done";
    leave(BAKING);                                    // in the background
    // Here the game comes back without being loaded: the timers are stopped and the queue is
    // worked out from the clock, on the same view.
    maker()->unscheduleSelectors();
    maker()->populateSlotsFromServer();
    EXPECT_EQ(queued(), "");
    EXPECT_EQ(finished(), "1 1 ");
    restart(5);
    EXPECT_EQ(finished(), "1 1 ");
    EXPECT_EQ(maker()->getStartTime(), 0);
    EXPECT_FALSE(state()->isPostingDisabled());
}

// Starts with the orders 3, 1, 2, 4 and a negative number of places. Sorted, the corn bread with
// order 1 comes first.
struct SavedQueue : MakerTest {
    SavedQueue() : MakerTest([](WTMap& bakery) { bakery.setInt("available_slots", -9); bakery.setLong("started_at", START - 700); },
                             {{BREAD, 3}, {CORN_BREAD, 1}, {BREAD, 2}, {BREAD, 4}}) {}
};

TEST_F(SavedQueue, OrderAndPlacesThatCannotBe) {
    // The corn bread takes 600 seconds, so the first bread has had 100 of its 120 when the farm
    // loads.
    EXPECT_EQ(finished(), "2 ") << "600 of 700 seconds";
    EXPECT_EQ(queued(), "1 1 1 ");
    EXPECT_EQ(maker()->getAvailableSlots(), 2) << "what cannot be is the least";
    EXPECT_LE(maker()->getEmptySlots(), 0);
    // Three breads need at most 360 seconds, 100 of which are already gone.
    pass(3 * BAKING + 2);
    EXPECT_EQ(finished(), "2 1 1 1 ") << "a queue that is longer than its places still comes to its end";
    maker()->speedUpCurrentProcess();
    EXPECT_EQ(finished(), "2 1 1 1 ") << "nothing is left to hurry";
    ASSERT_TRUE(maker()->canAddSlot());
    EXPECT_TRUE(maker()->addSlot());
    EXPECT_EQ(maker()->getAvailableSlots(), 3);
}

TEST_F(MakerTest, MissingIngredientsAreOffered) {
    const auto offer = [] {
        return dynamic_cast<PLResourceNeedPopUpLayer*>(PLControlLayer::sharedControlLayer(true)->getChildByTag(10007));
    };
    PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(WHEAT, held(WHEAT), {});
    // Refuses first and then buys, both times from 20 gems, so that the difference can be put down
    // to the button.
    for (const bool buys : {false, true}) {
        player()->setBucks(20);
        drop(BREAD);
        pass(0.5f);
        ASSERT_TRUE(offer());
        if (buys) offer()->purchaseButtonPressed();
        else state()->getPopUpManager()->removeCurrentPopUp();
        pass(0.5f);
        EXPECT_EQ(queued(), buys ? "1 " : "");
        EXPECT_EQ(held(WHEAT), 0);
        EXPECT_EQ(player()->getBucks() < 20, buys);
        EXPECT_FALSE(state()->isPostingDisabled());
    }
}

TEST_F(MakerTest, AFullBarnRefuses) {
    give(WHEAT, 20);
    drop(BREAD);
    maker()->speedUpCurrentProcess();
    // Fills the barn after the bread is done, so that collecting it with the tap in open is what
    // fails.
    give("3_5_1", 200);
    open();
    EXPECT_EQ(finished(), "1 ");
    EXPECT_EQ(held(BREAD), 0);
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(MakerTest, PricesOfTheWindow) {
    // Hides the fixture's press within this test, hence the qualified calls further down.
    const auto press = [&](const char* member) {
        pass(0.5f, 0.1f);                             // he looks first
        const Node* button = memberOf(window(), member);
        const Point at = button->convertToWorldSpace({button->getContentSize().width / 2, button->getContentSize().height / 2});
        tap(at.x, at.y);
        pass(0.6f);
    };
    // Labels may write thousands with a comma; left in, stoi would stop there and read 2 from
    // 2,500.
    const auto shown = [&](const char* member) {
        std::string price = dynamic_cast<Label*>(memberOf(window(), member))->getString();
        std::erase(price, ',');
        return std::stoi(price);
    };
    give(WHEAT, 20);
    player()->setBucks(100);
    player()->setCoins(30'000);
    ASSERT_TRUE(maker()->addSlot());                  // the price of the fourth lies over free ground
    open();
    int price = shown("outputSlotBuyPriceLabel");
    for (int taps = 0; taps < 2; ++taps) {            // the second one 0.35 s later, before its owner has seen the next price
        // Found anew for the second tap, as the price may have moved on with the purchase.
        const Node* place = memberOf(window(), "outputSlotBuySprite");
        const Point middle = place->nodeToWorld().apply(Point{place->getContentSize().width, place->getContentSize().height} * 0.5f);
        MakerTest::press(middle);
        seconds(0.1f);
        lift(middle);
        seconds(0.22f);
    }
    EXPECT_EQ(player()->getCoins(), 30'000 - price);
    EXPECT_EQ(player()->getBucks(), 100) << "a place costs coins";
    EXPECT_EQ(maker()->getAvailableSlots(), 4);
    EXPECT_GT(shown("outputSlotBuyPriceLabel"), price) << "the next place costs more";
    EXPECT_EQ(unsaved(), "");

    player()->setBucks(100);
    price = shown("boostUpPriceLabel");
    press("boostUpButton");
    EXPECT_EQ(player()->getBucks(), 100 - price);
    press("boostUpButton");
    EXPECT_EQ(player()->getBucks(), 100 - price) << "once is enough";
    EXPECT_EQ(unsaved(), "");
    drop(BREAD);
    // The boost halves the time of a recipe added after it: 60 seconds instead of 120.
    EXPECT_EQ(maker()->getMakerOperations()->getValueAtIndex<PLMakerOperationModel>(0)->getDuration(), BAKING / 2);

    player()->setBucks(100);
    price = shown("speedUpPriceLabel");
    press("speedUpButton");
    EXPECT_EQ(player()->getBucks(), 100 - price);
    EXPECT_EQ(finished(), "1 ");

    // The finger comes down on the price of one bread and lifts when the next one is in the oven.
    drop(BREAD);
    drop(BREAD);
    // 57 of the boosted 60 seconds. The finger comes down shortly before the bread is ready, and
    // holding it for six seconds carries it past the change.
    pass(static_cast<float>(BAKING) / 2 - 3);
    open();
    const Node* button = memberOf(window(), "speedUpButton");
    const Point at = button->nodeToWorld().apply(Point{button->getContentSize().width, button->getContentSize().height} * 0.5f);
    MakerTest::press(at);
    pass(6);
    EXPECT_EQ(queued(), "1 ");
    // Read while the finger is still down, so that a payment on lifting would show.
    const int gems = player()->getBucks();
    lift(at);
    EXPECT_EQ(player()->getBucks(), gems);
    EXPECT_EQ(queued(), "1 ");
}

struct FurtherPlace : MakerTest {
    FurtherPlace() { player()->setCoins(30'000); }
    static PLUseLastCrop* question() {
        return dynamic_cast<PLUseLastCrop*>(PLControlLayer::sharedControlLayer(true)->getChildByTag(kPopUpUseLastCrop));
    }
    // height is a share of the tile counted from its lower edge: 0.5 is the middle, 0.1 close to
    // the bottom.
    static Point priceAt(float height) {
        const Node* tile = memberOf(window(), "outputSlotBuySprite");
        return tile->convertToWorldSpace({tile->getContentSize().width / 2, tile->getContentSize().height * height});
    }
    // Lets the finger slip a little before it lifts, and waits so that a further tap would follow
    // about next seconds after this one began.
    void finger(Point at, float next) {
        press(at);
        pass(0.1f, 0.02f);
        lift(at + Point{5, -4});
        pass(next - 0.13f, 0.02f);
    }
    // Leaves the question open and the action window hidden; the answer is up to the caller. The
    // second before the tap gives the price time to be seen.
    void ask() {
        if (!window()) open();
        pass(1, 0.1f);
        finger(priceAt(0.5f), 1);
        ASSERT_TRUE(question());
        EXPECT_FALSE(controller()->isActionWindowVisible());
    }
};

// Who empties one maker after another taps on where the price has come, and it lies on a building.
TEST_F(FurtherPlace, TapsOnAPriceOverTheBuildingPayNothing) {
    // edge is the share of the screen's height at which the bakery is to stand, places the number
    // it owns before the taps.
    struct Case { int width, height; float inches; int places; float edge; };
    for (const auto& [width, height, inches, places, edge] :
         {Case{960, 640, 5.5f, 2, 0}, {960, 640, 6.5f, 2, 0}, {1024, 768, 10, 2, 0}, {960, 640, 5.5f, 4, 0.5f}}) {
        Java::standIn(HELPER, "getScreenSizeInches", [inches = inches](const Java::Arguments&) { return inches; });
        Director::shared()->setFrameSize(width, height);
        Director::shared()->setDesignSize(static_cast<float>(width), static_cast<float>(height));
        // Comes after the new inches and sizes, so that it can take them up.
        PLUtil::calculateScalingFactors();
        while (maker()->getAvailableSlots() < places) maker()->addSlot();
        for (const float gap : {0.4f, 0.8f, 1.5f}) {
            lookAt(PLACE);
            const Point wanted{0.49f * static_cast<float>(width), edge * static_cast<float>(height)};
            // Shifts the map by the distance between where the bakery is and where it is wanted,
            // as far as the map's limits allow.
            map()->setPosition(Settings::getMainLayerMovablePos(map()->getPosition() + wanted - pointOf(PLACE)));
            controller()->setSelectedObject(maker());
            controller()->createAttributeWindow(controller()->getMainScene(), {});
            ASSERT_TRUE(window());
            pass(1, 0.1f);
            // Measured once: the finger keeps to this spot even if something else comes to lie
            // under it.
            const Point low = priceAt(0.1f);
            for (int taps = 0; taps < 3; ++taps) finger(low, gap);
            // addSlot itself takes no coins, so the case with four places starts from 30,000 too.
            EXPECT_EQ(player()->getCoins(), 30'000) << width << " wide, " << inches << " inches, " << places << " places, " << gap << " s";
            EXPECT_EQ(maker()->getAvailableSlots(), places);
            state()->getPopUpManager()->removeAllPopUps();
            controller()->removeAttributeWindow(true);
        }
    }
}

TEST_F(FurtherPlace, OnlyWhoAgreesPaysAndTheWindowIsBack) {
    ask();
    shot("another-place");
    question()->cancelButtonPressed();
    EXPECT_TRUE(controller()->isActionWindowVisible());
    ask();
    // Closing by key counts as a refusal like the button: the window returns and nothing is
    // bought.
    EXPECT_TRUE(state()->getPopUpManager()->closeByKey());
    EXPECT_TRUE(controller()->isActionWindowVisible());
    EXPECT_EQ(maker()->getAvailableSlots(), 2);

    const Point price = memberOf(window(), "outputSlotBuySprite")->getPosition();
    ask();
    question()->confirmButtonPressed();
    EXPECT_EQ(player()->getCoins(), 30'000 - 2500);
    EXPECT_EQ(maker()->getAvailableSlots(), 3);
    ASSERT_TRUE(controller()->isActionWindowVisible());
    EXPECT_TRUE(std::ranges::any_of(window()->getChildren(), [price](const Ref<Node>& child) {
        return dynamic_cast<PLOutputSprite*>(child.get()) && child->getPosition() == price;
    })) << "the new place stands where its price was";
    EXPECT_FALSE(state()->isPostingDisabled());
}

// What changed while the question was read is looked at again.
TEST_F(FurtherPlace, NothingIsBoughtOnOtherTermsThanAsked) {
    ask();
    maker()->addSlot();                               // now the next one is asked for, which is dearer
    question()->confirmButtonPressed();
    EXPECT_EQ(player()->getCoins(), 30'000);
    EXPECT_EQ(maker()->getAvailableSlots(), 3);
    EXPECT_TRUE(controller()->isActionWindowVisible());

    maker()->addSlot();
    controller()->removeAttributeWindow(true);
    ask();
    // The question for the fifth place was asked while there were coins enough; now they go while
    // it is open.
    player()->setCoins(100);
    question()->confirmButtonPressed();
    EXPECT_TRUE(PLControlLayer::sharedControlLayer(true)->getChildByTag(kPopUpNotEnoughCurrency));
    EXPECT_EQ(player()->getCoins(), 100);
    EXPECT_EQ(player()->getBucks(), 20) << "nor do gems pay for the rest unasked";
    EXPECT_EQ(maker()->getAvailableSlots(), 4);
    EXPECT_FALSE(window());
    EXPECT_FALSE(state()->isPostingDisabled());
}

// The action window closes when the game goes to the background, the question stays. With the farm both go.
TEST_F(FurtherPlace, TheQuestionOutlivesAPauseAndGoesWithTheFarm) {
    ask();
    controller()->performGamePauseTasks();
    ASSERT_TRUE(question());
    question()->confirmButtonPressed();
    EXPECT_EQ(player()->getCoins(), 30'000 - 2500);
    EXPECT_EQ(maker()->getAvailableSlots(), 3);
    ASSERT_TRUE(maker()->addSlot());
    ask();
    PLControlLayer::sharedControlLayer(true)->removeAllPopups();
    EXPECT_FALSE(question() || window());
    EXPECT_EQ(maker()->getAvailableSlots(), 4);
    EXPECT_EQ(player()->getCoins(), 30'000 - 2500);
}

// The oldest output stands in front, the others behind it in the order in which they came.
TEST_F(MakerTest, PlacesOfTheOutputs) {
    // Collects, from the whole tree below the maker, the positions of sprites scaled 0.55 or 0.65,
    // the two sizes by which outputs are known here.
    const auto places = [] {
        std::vector<Point> found;
        const std::function<void(const Node*)> search = [&](const Node* node) {
            for (const Ref<Node>& child : node->getChildren()) {
                const auto* sprite = dynamic_cast<const Sprite*>(child.get());
                if (sprite && (std::abs(sprite->getScale() - 0.55f) < 0.001f || std::abs(sprite->getScale() - 0.65f) < 0.001f))
                    found.push_back(sprite->getPosition());
                search(child);
            }
        };
        search(maker());
        return found;
    };
    give(WHEAT, 40);
    const auto bake = [&](int count) {
        for (int i = 0; i < count; ++i) {
            drop(BREAD);
            maker()->speedUpCurrentProcess();
        }
    };
    bake(4);
    EXPECT_EQ(places(), (std::vector<Point>{{60, 110}, {-40, 80}, {40, 80}, {0, 60}}));
    bake(3);
    // Seven breads share five places; {0, 60} and {40, 80} are used twice.
    EXPECT_EQ(places(), (std::vector<Point>{{-60, 110}, {60, 110}, {-40, 80}, {40, 80}, {0, 60}, {40, 80}, {0, 60}}));
}

struct Construction : MakerTest {
    Construction()
        : MakerTest([](WTMap& bakery) {
              bakery.setInt("state", PLMaker::UNDER_CONSTRUCTION);
              bakery.setLong("created_at", START);
          }) {}
};

TEST_F(Construction, TheClothComesOffWithATap) {
    const std::int64_t needed = maker()->getMakerModel()->getConstructionTime();
    ASSERT_GT(needed, 20);
    pass(static_cast<float>(needed - 10));
    EXPECT_EQ(maker()->getState(), PLMaker::UNDER_CONSTRUCTION);
    pass(12);
    EXPECT_EQ(maker()->getState(), PLMaker::BUILT) << "by itself, on a farm that was loaded";
    // Neither time nor a restart takes the cloth off. The tap in open does, and the second restart
    // finds that saved.
    restart(1000);
    EXPECT_EQ(maker()->getState(), PLMaker::BUILT) << "it waits for the player";
    open();
    EXPECT_TRUE(maker()->isConstructionComplete());
    restart(0);
    EXPECT_TRUE(maker()->isConstructionComplete());
}

// The bread gets ready while the bakery stands on trial elsewhere: its record then names that place.
TEST_F(MakerTest, ATrialOfAnotherPlaceLeavesNothingInTheSavedGame) {
    constexpr GridPoint ELSEWHERE{22, 24};
    // The finger stays down for a second before it moves, so that the building is picked up and
    // not just tapped. The target is worked out after that, when the map has come to rest.
    const auto carry = [&](GridPoint from, GridPoint to) {
        const Point start = pointOf(from) - Point{0, 5};
        press(start);
        pass(1, 0.02f);                               // the map moves as the window opens
        const Point end = pointOf(to) - Point{0, 5};
        for (int i = 1; i <= 12; ++i) move(start + (end - start) * (static_cast<float>(i) / 12));
        frames(4);
        lift(end);
    };
    give(WHEAT, 20);
    drop(BREAD);
    // Held by reference, since maker looks at PLACE and finds nothing there while the bakery is
    // elsewhere.
    const Ref<PLUIMaker> bakery = maker();
    lookAt({20, 24});
    carry(PLACE, ELSEWHERE);
    ASSERT_EQ(bakery->getObjectLocation(), ELSEWHERE);
    // The bread is finished during the trial, with the view standing at ELSEWHERE; the restart at
    // the end shows which cell was saved.
    pass(BAKING);
    ASSERT_EQ(bakery->getStartTime(), 0);
    carry(ELSEWHERE, PLACE);
    controller()->confirmMove();
    ASSERT_EQ(bakery->getObjectLocation(), PLACE);
    ASSERT_FALSE(controller()->getMovingObject());
    restart(0);
    EXPECT_TRUE(maker());
    EXPECT_FALSE(viewAt(ELSEWHERE));
}

// Out of the shop: carried, it is no part of the game yet; put down and paid, it is being built.
TEST_F(MakerTest, ABoughtOneIsBuiltWhereItStands) {
    // Counts the makers that the saved game would hold at this moment.
    const auto saved = [] {
        const Ref<WTMap> game = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
        return game->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("grid_objs")->getValueForKey<WTArray>("makers")->count();
    };
    constexpr GridPoint CELL{22, 24};
    player()->setLevel(9);
    player()->setCoins(5000);
    controller()->createAndProposeUIObject(VGObject::getObjectForKey("1_6_2"), kObjectMaker, makeRef<Touch>(0, pointOf(CELL)));
    controller()->applyCurrentActionOnTouchesMovedAtModelPoint(CELL);
    // Three seconds of being carried must not bring the mill into the saved game; it enters when
    // the finger lets go of it.
    pass(3);
    EXPECT_EQ(saved(), 1u);
    controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(CELL, false);
    EXPECT_EQ(saved(), 2u);
    const auto* mill = dynamic_cast<PLUIMaker*>(viewAt(CELL));
    ASSERT_TRUE(mill);
    EXPECT_EQ(mill->getState(), PLMaker::UNDER_CONSTRUCTION);
    pass(static_cast<float>(mill->getMakerModel()->getConstructionTime()));
    EXPECT_EQ(mill->getState(), PLMaker::BUILT);
    EXPECT_FALSE(state()->isPostingDisabled());
}

// A neighbour's maker shows what it has done; the own game hears nothing of it.
struct VisitedQueue : SavedQueue {};
TEST_F(VisitedQueue, RecordsNothingOnANeighboursFarm) {
    const auto game = [] { return Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR()); };
    // Makes one text from the grid objects and both lists of records, so that a change in any of
    // them shows in a plain comparison.
    const auto makersIn = [](const WTMap& document) {
        const auto* data = document.getValueForKey<WTMap>("data");
        std::string text = WTJsonUtil::getStringFromMap(data->getValueForKey<WTMap>("grid_objs"));
        for (const char* key : {"maker_operations", "maker_outputs"})
            for (const auto& record : *data->getValueForKey<WTArray>(key))
                text += WTJsonUtil::getStringFromMap(static_cast<const WTMap*>(record.get()));
        return text;
    };
    const Ref<WTMap> theirs = game();                 // with the very ids of the own makers
    const std::string own = makersIn(*theirs);
    // Set before the farm is loaded, so that loading already counts as part of the visit.
    state()->setGameMode(kModeVisiting);
    state()->getFarmManager()->removeAllFarmObjects();
    state()->resetGameState();
    leave(BAKING);
    ASSERT_TRUE(state()->loadGameStateFromServer(theirs));
    controller()->loadObjects();
    pass(BAKING);
    // The neighbour's queue did move on in those 240 seconds; otherwise the unchanged record would
    // prove nothing.
    EXPECT_NE(finished(), "2 ");
    EXPECT_EQ(makersIn(*game()), own);
    state()->setGameMode(kModeOwnFarm);
}

}
