// Picking up, moving, buying and removing objects, and what the saved game knows of it.
#include "FarmWorld.h"
#include "PLDecoration.h"
#include "PLDeltaManager.h"
#include "PLInventoryManager.h"
#include "PLShopPurchaseObjectDto.h"
#include "PLText.h"
#include "PLUIHabitant.h"
#include "VGObject.h"
#include "engine/Label.h"
#include "engine/Touch.h"

#include <algorithm>
#include <typeinfo>

namespace {

// Googletest builds a fresh fixture for each test, so a test may move, buy or remove things
// without putting them back. The helpers fall into two kinds: hold and carry go through touches,
// while propose and dropAt call the controller directly.
struct Placing : FarmWorld {
    explicit Placing(const GameStart& start = {}) : FarmWorld(start) { lookAt({10, 19}); }

    // Presses without lifting, so the finger is still down on return and the caller has to lift or
    // cancel it. The 0.6 seconds matter: after 0.3 an object is only selected, not yet picked up.
    void hold(Point at) {
        press(at);
        seconds(0.6f);
    }
    // A long press picks the object up, then the finger carries it to the cell.
    void carry(GridPoint from, GridPoint to, bool drop = true) {
        // Both ends are shifted by the same 5 in y, so the path keeps the exact distance between
        // the two cells.
        const Point start = pointOf(from) - Point{0, 5}, end = pointOf(to) - Point{0, 5};
        hold(start);
        // Twelve equal steps make a drag out of what would otherwise be one jump. The last factor
        // is 12/12, so the finger ends exactly on end, where it is lifted.
        for (int i = 1; i <= 12; ++i) move(start + (end - start) * (static_cast<float>(i) / 12));
        frames(4);
        // With drop set to false, finger 0 stays down at end and the object is still being
        // dragged. The caller then decides how the drag finishes.
        if (drop) lift(end);
    }
    // Looks up an object's entry in the current document, under "data", then "grid_objs", then the
    // section. The pointer is a plain one into that document, so ask again after each change
    // instead of keeping it.
    static const WTMap* saved(const char* section, const std::string& cid) {
        const auto* document = PLDeltaManager::sharedDeltaManager(true)->getDocument();
        const auto* grid =
            dynamic_cast<const WTMap*>(dynamic_cast<const WTMap*>(document->getValueForKey("data"))->getValueForKey("grid_objs"));
        const WTObject* found = grid->getValueForKey(section);
        // A section may be one map instead of a list. Such an entry is returned without comparing
        // its cid, so for it the cid proves nothing.
        if (const auto* one = dynamic_cast<const WTMap*>(found)) return one;
        const auto* list = dynamic_cast<const WTArray*>(found);
        // A dynamic_cast that fails gives null, so a section that is neither map nor list skips
        // the loop and ends in nullptr.
        for (std::size_t i = 0; list && i < list->count(); ++i)
            if (const auto* entry = list->getValueAtIndex<WTMap>(i); WTMap::getStringValueForKey(entry, "cid", "") == cid) return entry;
        return nullptr;
    }
    static GridPoint savedCell(const char* section, const std::string& cid) {
        // A missing entry and missing coordinates both come out as -1, which matches none of the
        // cells the tests expect. An object absent from the saved game therefore fails a
        // comparison instead of passing by chance.
        const WTMap* entry = saved(section, cid);
        return entry ? GridPoint{WTMap::getIntValueForKey(entry, "pos_x", -1), WTMap::getIntValueForKey(entry, "pos_y", -1)}
                     : GridPoint{-1, -1};
    }
    // A new object out of the shop, under a finger.
    PLUIObject* propose(const char* key, pl_kObjectType kind, GridPoint cell) {
        // The result is a plain pointer to whatever the controller is moving. Tests that look at
        // the object after a refusal hold it in a Ref, since by then it has left its parent.
        const auto finger = makeRef<Touch>(0, pointOf(cell));
        controller()->createAndProposeUIObject(VGObject::getObjectForKey(key), kind, finger);
        return controller()->getMovingObject();
    }
    // Moves to the cell first and lets go there second, as a finger would. True means the object
    // was placed. False covers both a refused cell and a purchase that still waits for an answer,
    // and getMovingObject tells these apart.
    bool dropAt(GridPoint cell) {
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(cell);
        return controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(cell, false);
    }
};

TEST_F(Placing, AFieldIsCarriedAndStaysThereAfterAReload) {
    PLUIObject* field = viewAt({9, 19});
    ASSERT_TRUE(field);
    const std::string cid = field->getobjectModel()->getClientId();
    // Remembered before the lift, because the image is raised inside the view while the object is
    // carried and has to come back to exactly this height.
    const float ground = field->getImageNode()->getPositionY();
    carry({9, 19}, {16, 22});
    EXPECT_EQ(controller()->getMovingObject(), field) << "it waits for a confirming tap";
    EXPECT_GT(field->getImageNode()->getPositionY(), ground) << "it hangs over its shadow";
    EXPECT_EQ(field->getObjectLocation(), (GridPoint{16, 22}));
    EXPECT_EQ(savedCell("patches", cid), (GridPoint{9, 19})) << "the saved game has it where it stood";
    EXPECT_FALSE(state()->isPostingDisabled()) << "all else is saved meanwhile";
    // A tap on another cell confirms the move. Only then does the saved cell change from {9, 19}
    // to {16, 22}.
    tapCell({10, 8});
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_FALSE(state()->isPostingDisabled());
    EXPECT_EQ(field->getImageNode()->getPositionY(), ground);
    EXPECT_EQ(savedCell("patches", cid), (GridPoint{16, 22}));
    // An object's location is the corner with the highest x and y, and a field reaches at least
    // one cell back from it. From {9, 19} it also covered {8, 18}, and from {16, 22} it covers
    // {15, 21}.
    EXPECT_FALSE(viewAt({8, 18}));
    EXPECT_EQ(viewAt({15, 21}), field);

    // The document has to be taken before the farm is emptied, or the reload would have nothing to
    // restore. adopt takes over the reference that the call hands out.
    const auto document = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
    // Emptying the farm makes sure that what is found later comes from the document. From here on
    // the field is identified by its cell and its copied cid, no longer by the old pointer.
    state()->getFarmManager()->removeAllFarmObjects();
    EXPECT_FALSE(viewAt({15, 21}));
    ASSERT_TRUE(state()->loadGameStateFromServer(document));
    controller()->loadObjects();
    ASSERT_TRUE(viewAt({15, 21}));
    EXPECT_EQ(viewAt({15, 21})->getobjectModel()->getClientId(), cid);
}

TEST_F(Placing, TheBarnMovesToo) {
    lookAt({21, 15});
    PLUIObject* barn = viewAt(BARN);
    ASSERT_TRUE(barn);
    carry({BARN.x - 1, BARN.y - 1}, {24, 20});      // the order board hides its foremost corner
    tapCell({17, 19});
    const std::string cid = barn->getobjectModel()->getClientId();
    // Compared with the view's own location, because the barn was gripped one cell behind its
    // corner and so does not end on the cell under the finger. The next check makes sure that it
    // moved at all.
    EXPECT_EQ(savedCell("barn", cid), barn->getObjectLocation());
    EXPECT_FALSE(savedCell("barn", cid) == BARN);
    EXPECT_FALSE(state()->isPostingDisabled());
}

// Buildings whose own features are not loaded keep every field of theirs.
TEST_F(Placing, TheRoadsideShopTakesItsRecordAlong) {
    lookAt({26, 24});
    PLUIObject* shop = viewAt({31, 26});
    ASSERT_TRUE(shop);
    const std::string cid = shop->getobjectModel()->getClientId();
    // The grip keeps its distance from the corner. The finger goes from {30, 25} to {26, 25}, four
    // cells down in x, so the shop goes from {31, 26} to {27, 26}.
    carry({30, 25}, {26, 25});
    tapCell({24, 19});
    EXPECT_EQ(savedCell("shop", cid), (GridPoint{27, 26}));
    // Moving must change the position inside the existing record. If the record were written anew
    // with only its cell, the slots would read as the default 0.
    EXPECT_EQ(WTMap::getIntValueForKey(saved("shop", cid), "available_slots", 0), 6);
}

TEST_F(Placing, OnAnOccupiedPlaceItGoesBack) {
    PLUIObject* field = viewAt({9, 19});
    // On a free cell the object would wait for a confirming tap. Here the drop itself ends the
    // move, so no tap follows.
    carry({9, 19}, {11, 19});
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_EQ(field->getObjectLocation(), (GridPoint{9, 19}));
    // Location and drawn position are checked separately, since the view could be left hanging at
    // the drop point while its model is already back.
    EXPECT_EQ(field->getPosition(), Settings::getPositionAt(controller()->getBackgroundTMXLayer(), {9, 19}));
    EXPECT_EQ(viewAt({8, 18}), field);
    EXPECT_FALSE(state()->isPostingDisabled());
    EXPECT_FALSE(viewAt({11, 19}) == field);
}

TEST_F(Placing, ACancelledDragEndsEveryPauseOfSaving) {
    PLUIObject* field = viewAt({9, 19});
    carry({9, 19}, {16, 22}, false);
    // Saving is paused only while the finger holds the object. After a drop it runs again, even
    // though the move is not yet confirmed.
    EXPECT_TRUE(state()->isPostingDisabled());
    // Cancels finger 0, the one carry left down. No lift follows, so the cancellation alone has to
    // return the field and end the pause.
    Director::shared()->touches()->inject(TouchPhase::Cancelled, 0, 0, 0);
    frames(2);
    EXPECT_FALSE(state()->isPostingDisabled());
    EXPECT_EQ(field->getPosition(), Settings::getPositionAt(controller()->getBackgroundTMXLayer(), {9, 19}));
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_EQ(viewAt({8, 18}), field);
}

TEST_F(Placing, LeavingTheGameKeepsWhatWasPutDown) {
    const std::string cid = viewAt({9, 19})->getobjectModel()->getClientId();
    carry({9, 19}, {16, 22});
    // Pausing the game stands in for the confirming tap: the field was dropped but not confirmed,
    // and its new cell must be saved all the same.
    controller()->performGamePauseTasks();
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_FALSE(state()->isPostingDisabled());
    EXPECT_EQ(savedCell("patches", cid), (GridPoint{16, 22}));
}

TEST_F(Placing, ALongPressCanBeGivenUp) {
    const Point at = pointOf({9, 19});
    press(at);
    // Long enough to select the field but too short to pick it up, so lifting now must leave
    // nothing in the hand.
    seconds(0.3f);
    EXPECT_TRUE(controller()->getSelectedObject());
    lift(at);
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_FALSE(state()->isPostingDisabled());
    // A full hold this time, to show that the length of the press is not enough without an object
    // under it.
    hold(pointOf({15, 24}));                          // bare ground
    EXPECT_FALSE(controller()->getSelectedObject());
    lift(pointOf({15, 24}));
}

// Two fingers zoom, wherever they rest meanwhile.
TEST_F(Placing, ASecondFingerEndsTheLongPress) {
    const Point at = pointOf({9, 19});
    press(at);
    seconds(0.3f);
    ASSERT_TRUE(controller()->getSelectedObject());
    press(at + Point{0, 150}, 1);
    // The first finger has now been down for 0.9 seconds, more than the 0.6 that hold needs. Only
    // the second finger explains why nothing was picked up.
    seconds(0.6f);
    EXPECT_FALSE(controller()->getSelectedObject());
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_FALSE(state()->isPostingDisabled());
    lift(at + Point{0, 150}, 1);
    lift(at);
}

TEST_F(Placing, ASecondFingerPutsTheObjectDown) {
    carry({9, 19}, {16, 22}, false);
    const Point end = pointOf({16, 22});
    press(end + Point{0, 150}, 1);
    // The second finger has to move, not merely rest, for the object to be put down. The next test
    // shows that a still one leaves it in the hand.
    move(end + Point{0, 160}, 1);
    move(end + Point{0, 170}, 1);
    EXPECT_FALSE(controller()->getMovingObject());
    lift(end);
    lift(end + Point{0, 170}, 1);
    EXPECT_FALSE(state()->isPostingDisabled());
}

// A thumb that touches the screen for a moment takes nothing out of the hand.
TEST_F(Placing, ASecondFingerThatTapsLeavesTheObjectUnderTheFirst) {
    PLUIObject* field = viewAt({9, 19});
    carry({9, 19}, {16, 22}, false);
    // The local map holds the position of the map before the second finger comes and hides the
    // fixture's method of that name, hence this->map() here and below.
    const Point end = pointOf({16, 22}) - Point{0, 5}, further = pointOf({15, 23}) - Point{0, 5}, map = this->map()->getPosition();
    press(end + Point{0, 150}, 1);
    move(end + (further - end) * 0.5f);
    lift(end + Point{0, 150}, 1);
    // Carries on from the halfway point reached while both fingers were down: the factors run from
    // 0.6 to 1.0, so the drag ends on {15, 23} without a jump.
    for (int i = 6; i <= 10; ++i) move(end + (further - end) * (static_cast<float>(i) / 10));
    frames(4);
    EXPECT_EQ(controller()->getMovingObject(), field);
    EXPECT_EQ(this->map()->getPosition(), map);
    EXPECT_EQ(field->getPosition(), Settings::getPositionAt(controller()->getBackgroundTMXLayer(), {15, 23}));

    // And the finger that carries may lift while another one rests.
    press(end + Point{0, 150}, 1);
    // The carrying finger goes first and the resting one after it. That second lift must not be
    // taken for the confirming tap, so the object still waits until tapCell.
    lift(further);
    EXPECT_EQ(field->getObjectLocation(), (GridPoint{15, 23}));
    EXPECT_FALSE(controller()->isDragging());
    lift(end + Point{0, 150}, 1);
    EXPECT_EQ(controller()->getMovingObject(), field) << "a finger that rested confirms nothing";
    tapCell({10, 8});
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(Placing, CarriedToTheEdgeTheMapScrolls) {
    const Point start = pointOf({9, 19}), edge{955, 320};
    const Point before = map()->getPosition();
    hold(start);
    for (int i = 1; i <= 10; ++i) move(start + (edge - start) * (static_cast<float>(i) / 10));
    // The finger does not move during this half second, so the map has to go on scrolling by
    // itself, frame by frame.
    seconds(0.5f);
    EXPECT_LT(map()->getPosition().x, before.x - 100);
    lift(edge);
}

// Buying

TEST_F(Placing, ABoughtPieceIsPaidAndSaved) {
    player()->updateCoins(kOperationAdd, 1000);
    // Read after the 1000 coins are added, so the later comparison shows only the price.
    const int coins = player()->getCoins();
    Ref<PLUIObject> piece = propose("1_1_1", kObjectDecoration, {15, 24});
    ASSERT_TRUE(piece);
    // Unlike a moved object, a bought one needs no confirming tap: once it can be paid, the drop
    // settles it and the hand is empty.
    EXPECT_TRUE(dropAt({15, 24}));
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_EQ(viewAt({15, 24}), piece.get());
    EXPECT_LT(player()->getCoins(), coins);
    EXPECT_EQ(savedCell("decorations", piece->getobjectModel()->getClientId()), (GridPoint{15, 24}));
    EXPECT_FALSE(state()->isPostingDisabled());
}

// Not the small picture of its card in the shop.
TEST_F(Placing, OnTheFingerHangsWhatWillStandThere) {
    player()->updateCoins(kOperationAdd, 1000);
    struct Case { const char* key; pl_kObjectType kind; GridPoint cell; };
    for (const auto& [key, kind, cell] : {Case{"1_5_1", kObjectTree, {16, 25}}, Case{"1_4_1", kObjectAnimal, PEN_INSIDE}}) {
        SCOPED_TRACE(key);
        const Ref<PLUIObject> view = propose(key, kind, {14, 22});
        // Names the actual type of the first part under the image node. Comparing it before and
        // after the drop shows whether another kind of picture was swapped in.
        const auto look = [&] {
            const std::vector<Ref<Node>> parts = view->getImageNode()->getChildren();
            return parts.empty() ? std::string() : typeid(*parts.front()).name();
        };
        const std::string carried = look();
        // Without this check, two views with no parts at all would both give an empty string and
        // count as equal.
        EXPECT_FALSE(carried.empty());
        EXPECT_TRUE(dropAt(cell));
        EXPECT_EQ(look(), carried);
    }
}

// Its house must not cover it where it is to be let go.
TEST_F(Placing, AnAnimalThatComesFromBehindLiesAboveItsPen) {
    const Ref<PLUIObject> hen = propose("1_4_1", kObjectAnimal, {14, 22});
    // The hen first comes to a cell four below the pen's corner in x and then goes inside, without
    // being let go. Her drawing order must follow each step, or she would keep the one from behind
    // the house.
    for (const GridPoint cell : {GridPoint{PEN.x - 4, PEN_INSIDE.y}, PEN_INSIDE})
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(cell);
    EXPECT_GT(hen->getZOrder(), viewAt(PEN)->getZOrder());
}

// The build shop keeps its finger to itself: the map only hears where it is.
TEST_F(Placing, AFingerOfTheShopCarriesWhateverOthersDo) {
    player()->updateCoins(kOperationAdd, 1000);
    const Ref<PLUIObject> piece = propose("1_1_1", kObjectDecoration, {14, 22});
    map()->carryUnder(makeRef<Touch>(0, pointOf({15, 24}) - Point{0, 5}));
    frames(3);
    EXPECT_EQ(piece->getPosition(), Settings::getPositionAt(controller()->getBackgroundTMXLayer(), {15, 24}));
    // This tap would confirm a move at other times. While the shop's finger carries, it must
    // neither place the piece nor take it away.
    tapCell({10, 8});
    EXPECT_EQ(controller()->getMovingObject(), piece.get());
    // The map has to stop following the finger before the drop is reported. The drop itself is
    // still a separate call to the controller.
    map()->stopCarrying();
    EXPECT_TRUE(controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint({15, 24}, false));
    EXPECT_EQ(viewAt({15, 24}), piece.get());

    const Ref<PLUIObject> other = propose("1_1_1", kObjectDecoration, {14, 22});
    map()->carryUnder(makeRef<Touch>(0, pointOf({16, 26})));
    map()->stopCarrying();
    // Cancelling returns a moved object to its old cell, but a new one has none. It stays in the
    // scene and in the hand instead.
    controller()->cancelDrag();
    EXPECT_TRUE(other->getParent());
    EXPECT_EQ(controller()->getMovingObject(), other.get()) << "the next finger carries it on";
}

TEST_F(Placing, OnOccupiedGroundNothingIsBought) {
    player()->updateCoins(kOperationAdd, 1000);
    const int coins = player()->getCoins();
    const Ref<PLUIObject> piece = propose("1_1_1", kObjectDecoration, {9, 19});
    EXPECT_FALSE(dropAt({9, 19}));
    EXPECT_FALSE(controller()->getMovingObject());
    // The Ref keeps the refused piece alive, so it can still be asked whether it has left the
    // scene.
    EXPECT_FALSE(piece->getParent());
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_FALSE(viewAt({9, 19}) == piece.get());
}

TEST_F(Placing, WithoutTheMoneyItWaitsForTheAnswer) {
    // Takes away exactly what the player has, leaving 0 coins. The cell itself is free, so money
    // is the only reason for the false below.
    player()->updateCoins(kOperationSubtract, player()->getCoins());
    const Ref<PLUIObject> piece = propose("1_1_1", kObjectDecoration, {15, 24});
    EXPECT_FALSE(dropAt({15, 24}));
    EXPECT_EQ(controller()->getMovingObject(), piece.get()) << "proposed until the player decides";
    // Held in a Ref because the answer makes the controller drop its own purchase info, and the
    // object must outlive its own callback.
    const Ref<PLShopPurchaseObjectDto> purchase = controller()->getPurchaseObjectInfo();
    ASSERT_TRUE(purchase);
    // False is the player's refusal. It clears all three at once: the piece, the moving object and
    // the waiting purchase.
    purchase->resourceNeededCallback(false, 0);
    EXPECT_FALSE(piece->getParent());
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_FALSE(viewAt({15, 24}));
    EXPECT_FALSE(controller()->getPurchaseObjectInfo());
}

// It hangs on a finger again when the phone is turned: nothing is paid or lost, and the next finger carries it on.
TEST_F(Placing, ANewThingStaysInTheHandWhenItsFingerIsLost) {
    player()->updateCoins(kOperationAdd, 1000);
    const int coins = player()->getCoins();
    const Ref<PLUIObject> piece = propose("1_1_3", kObjectDecoration, {15, 24});
    controller()->applyCurrentActionOnTouchesMovedAtModelPoint({15, 24});
    // The first pass carries to {16, 23} and loses the finger. The second carries on to {16, 22}
    // and leaves the loop with the finger still down, so that the lift after it completes the
    // purchase.
    for (const bool lost : {true, false}) {
        // The starting cell is worked out from where the piece is drawn, so the second pass grips
        // it wherever the lost finger left it.
        const GridPoint from = Settings::getPointAt(piece->getPosition(), controller()->getBackgroundTMXLayer()->getTileSize(),
            controller()->getBackgroundTMXLayer()->getLayerSize());
        const Point start = pointOf(from) + Point{0, 20}, end = pointOf({16, lost ? 23 : 22}) + Point{0, 20};
        press(start);
        // The drag starts with the press itself. A thing already in the hand needs no second long
        // press.
        ASSERT_TRUE(controller()->isDragging());
        for (int i = 1; i <= 12; ++i) move(start + (end - start) * (static_cast<float>(i) / 12));
        if (!lost) break;
        Director::shared()->touches()->cancelAll();
        seconds(1);
        EXPECT_EQ(controller()->getMovingObject(), piece.get());
        EXPECT_FALSE(controller()->isDragging());
        EXPECT_TRUE(piece->getParent());
        EXPECT_EQ(player()->getCoins(), coins);
    }
    lift(pointOf({16, 22}) + Point{0, 20});
    EXPECT_EQ(viewAt({16, 22}), piece.get());
    EXPECT_LT(player()->getCoins(), coins);
    EXPECT_FALSE(controller()->getMovingObject());
}

// The phone rings while a popup offers gems for the missing coins.
TEST_F(Placing, LeavingTheGameKeepsAPurchaseThatWaits) {
    player()->updateCoins(kOperationSubtract, player()->getCoins());
    player()->updateBucks(kOperationAdd, 1000);
    const Ref<PLUIObject> piece = propose("1_1_1", kObjectDecoration, {15, 24});
    EXPECT_FALSE(dropAt({15, 24}));
    // The pause must leave the open purchase alone. If it took the piece back, the player's yes
    // afterwards would have nothing to place.
    controller()->performGamePauseTasks();
    const Ref<PLShopPurchaseObjectDto> purchase = controller()->getPurchaseObjectInfo();
    ASSERT_TRUE(purchase);
    purchase->resourceNeededCallback(true, 0);
    EXPECT_EQ(viewAt({15, 24}), piece.get());
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(Placing, APlaceThatWasTakenMeanwhileIsNotBuiltOn) {
    player()->updateCoins(kOperationSubtract, player()->getCoins());
    const Ref<PLUIObject> piece = propose("1_1_1", kObjectDecoration, {15, 24});
    EXPECT_FALSE(dropAt({15, 24}));
    PLUIObject* field = viewAt({9, 19});
    TileLayer* tiles = controller()->getBackgroundTMXLayer();
    // Moves the field through the grid directly, while the purchase is waiting. With its corner on
    // {16, 25} it also covers {15, 24}, the very cell the piece was meant for.
    controller()->getGridController()->movePLUIObjectInObjectAreaGrid({9, 19}, {16, 25}, tiles);
    player()->updateCoins(kOperationAdd, 1000);
    const Ref<PLShopPurchaseObjectDto> purchase = controller()->getPurchaseObjectInfo();
    ASSERT_TRUE(purchase);
    // The answer is yes and the money is there, so the place must be checked again at this moment.
    // The unchanged 1000 coins show that nothing is paid for a place that is gone.
    purchase->resourceNeededCallback(true, 0);
    EXPECT_EQ(viewAt({15, 24}), field);
    EXPECT_FALSE(piece->getParent());
    EXPECT_EQ(player()->getCoins(), 1000);
}

TEST_F(Placing, ATurnedBenchIsTouchedWhereItIsDrawnAndSavedSo) {
    player()->updateCoins(kOperationAdd, 1000);
    propose("1_1_3", kObjectDecoration, {16, 22});
    dropAt({16, 22});
    const Ref<PLUIObject> bench = viewAt({16, 22});
    ASSERT_TRUE(bench);
    const Point middle = pointOf({16, 22});
    const auto touched = [&] {
        std::vector<bool> hits;
        // Probes 26 points from -50 to 50 in steps of 4. They lie evenly around the middle, so
        // reversing the list of hits mirrors it.
        for (int x = -50; x <= 50; x += 4) hits.push_back(bench->isMyTouch(middle + Point{static_cast<float>(x), 25}));
        return hits;
    };
    std::vector<bool> before = touched();
    hold(middle);
    lift(middle);
    ASSERT_EQ(controller()->getMovingObject(), bench);
    // The bench may be turned only while it is in the hand, which the hold and lift above made
    // sure of. Putting it down then saves the orientation.
    bench->rotateClockWise();
    controller()->putDownMovingObject();
    // A turned bench is drawn mirrored, so a point that hit at -50 before must now hit at 50. If
    // touches still followed the old picture, the lists would differ.
    std::reverse(before.begin(), before.end());
    EXPECT_EQ(touched(), before);
    EXPECT_EQ(WTMap::getIntValueForKey(saved("decorations", bench->getobjectModel()->getClientId()), "orientation", -1), kOrientation2);
}

TEST_F(Placing, FencesJoinAndTheSavedGameKnows) {
    player()->updateCoins(kOperationAdd, 1000);
    const auto put = [&](GridPoint cell) {
        propose("1_1_1", kObjectDecoration, cell);
        dropAt(cell);
        return viewAt(cell)->getobjectModel()->getClientId();
    };
    const auto form = [&](const std::string& cid) { return WTMap::getIntValueForKey(saved("decorations", cid), "fence_type", -1); };
    // The first piece gets one neighbour at higher x and one at higher y, which makes it the
    // corner. The other two have only the first piece, on their lower side, and keep the plain
    // form: each link is drawn by the piece with the lower coordinate.
    const std::string first = put({15, 22}), beside = put({16, 22}), below = put({15, 23});
    const int alone = form(below), corner = form(first);
    EXPECT_NE(corner, alone);
    EXPECT_EQ(form(beside), alone);
    // Reads the form from the live model, which also changes while a piece is merely held nearby.
    // The lambda form reads the saved game instead. The cell must hold a decoration.
    const auto shownAt = [&](GridPoint cell) { return dynamic_cast<PLDecoration*>(viewAt(cell)->getobjectModel())->getFenceTextureType(); };
    carry({16, 22}, {11, 21});                        // onto a field: it is back, and so is the corner
    EXPECT_EQ(shownAt({15, 22}), corner);
    seconds(4);
    // The piece beside it is carried away, and the corner is none any more.
    carry({16, 22}, {18, 25});
    tapCell({10, 8});
    ASSERT_TRUE(viewAt({18, 25}));
    EXPECT_NE(form(first), corner);
    // The first piece still has its neighbour at {15, 23}, so it is neither a corner nor plain.
    EXPECT_NE(form(first), alone);

    // A piece that was tried beside one and refused leaves no gap in the picture.
    propose("1_1_1", kObjectDecoration, {19, 25});
    controller()->applyCurrentActionOnTouchesMovedAtModelPoint({19, 25});
    // {19, 25} lies on the higher side of {18, 25}, so the standing piece joins already while the
    // new one is only carried.
    EXPECT_NE(shownAt({18, 25}), alone);
    EXPECT_FALSE(dropAt({9, 19}));
    EXPECT_EQ(shownAt({18, 25}), alone);
    // Nor does one that was not paid.
    player()->updateCoins(kOperationSubtract, player()->getCoins());
    propose("1_1_1", kObjectDecoration, {19, 25});
    EXPECT_FALSE(dropAt({19, 25}));
    // While the purchase waits, the new piece is still there and the fence stays joined. Only the
    // refusal below separates it again.
    EXPECT_NE(shownAt({18, 25}), alone);
    const Ref<PLShopPurchaseObjectDto> purchase = controller()->getPurchaseObjectInfo();
    ASSERT_TRUE(purchase);
    purchase->resourceNeededCallback(false, 0);
    EXPECT_EQ(shownAt({18, 25}), alone);
}

TEST_F(Placing, AnimalsGoIntoTheirOwnPen) {
    player()->updateCoins(kOperationAdd, 1000);
    auto* pen = dynamic_cast<PLUIHabitant*>(viewAt(PEN));
    ASSERT_TRUE(pen);
    // Gives the text of the message on the control layer, or an empty text when no such label is
    // there.
    const auto said = [] {
        const auto* label = PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildByTag<Label>(102);
        return label ? label->getString() : "";
    };
    int coins = player()->getCoins();
    const Ref<PLUIObject> hen = propose("1_4_1", kObjectAnimal, PEN_INSIDE);
    ASSERT_TRUE(hen);
    EXPECT_TRUE(dropAt(PEN_INSIDE));
    EXPECT_EQ(pen->getAnimalCount(), 1);
    EXPECT_EQ(hen->getParent(), pen);
    EXPECT_LT(player()->getCoins(), coins);
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_FALSE(state()->isPostingDisabled());

    coins = player()->getCoins();
    propose("1_4_2", kObjectAnimal, PEN_INSIDE);        // a cow
    EXPECT_FALSE(dropAt(PEN_INSIDE));
    // Only the beginning is compared, since more text follows the fixed part of this message.
    EXPECT_EQ(said().find(text("CAN_NOT_MANAGE") + " "), 0u) << said();
    seconds(4);
    propose("1_4_1", kObjectAnimal, {15, 24});
    EXPECT_FALSE(dropAt({15, 24}));
    EXPECT_EQ(said(), text("PLACE_IN_PENS"));
    seconds(4);
    // The pen's own limit decides how many hens are bought. ASSERT matters here: a refused hen
    // would leave the count as it is, and the loop would never end.
    while (pen->getAnimalCount() < pen->getAnimalLimitCount()) {
        propose("1_4_1", kObjectAnimal, PEN_INSIDE);
        ASSERT_TRUE(dropAt(PEN_INSIDE));
    }
    coins = player()->getCoins();
    propose("1_4_1", kObjectAnimal, PEN_INSIDE);
    EXPECT_FALSE(dropAt(PEN_INSIDE));
    EXPECT_EQ(said(), text("ANIMAL_MAX_LIMIT"));
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_FALSE(controller()->getMovingObject());
}

// Its house covers free cells behind it: who lets a hen go on the roof means the pen, and sees so while he carries it.
TEST_F(Placing, AnAnimalCanBeLetGoOnTheRoofOfItsPen) {
    auto* pen = dynamic_cast<PLUIHabitant*>(viewAt(PEN));
    ASSERT_TRUE(pen);
    lookAt(PEN);
    GridPoint roof{-1, -1};
    // Searches the 9 by 9 cells up to the pen's corner for one that is free in the grid although
    // the pen is drawn over it. The last match wins, and -1 remains if there is none.
    for (int x = PEN.x - 8; x <= PEN.x; ++x)
        for (int y = PEN.y - 8; y <= PEN.y; ++y)
            if (!viewAt({x, y}) && pen->isDrawnAt(pointOf({x, y}))) roof = {x, y};
    ASSERT_GE(roof.x, 0);
    player()->setCoins(1000);
    propose("1_4_2", kObjectAnimal, roof);            // a cow
    EXPECT_FALSE(dropAt(roof));
    EXPECT_EQ(player()->getCoins(), 1000);
    const Ref<PLUIObject> hen = propose("1_4_1", kObjectAnimal, roof);
    controller()->applyCurrentActionOnTouchesMovedAtModelPoint(roof);
    // The colour of this child is what the player sees while carrying, so it has to be checked
    // before the hen is let go.
    EXPECT_EQ(hen->getChildByTag(5000)->getColor(), (Color3{255, 225, 0}));
    EXPECT_TRUE(dropAt(roof));
    EXPECT_EQ(hen->getParent(), pen);
    EXPECT_EQ(pen->getAnimalCount(), 1);
    EXPECT_LT(player()->getCoins(), 1000);
    // The hen belongs to the pen now, so the free cell under the roof must stay empty in the grid.
    EXPECT_FALSE(viewAt(roof));
    EXPECT_FALSE(state()->isPostingDisabled());
}

// The phone rings while the hen hangs over her pen, where there is room for her.
TEST_F(Placing, LeavingTheGameTakesAnAnimalBackWithoutAWord) {
    lookAt(PEN);
    player()->setCoins(1000);
    const Ref<PLUIObject> hen = propose("1_4_1", kObjectAnimal, PEN_INSIDE);
    controller()->applyCurrentActionOnTouchesMovedAtModelPoint(PEN_INSIDE);
    // Confirms without a drop. The hen goes back unpaid even though the pen would take her, and
    // the log must show no message about it.
    controller()->confirmMove();
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_FALSE(hen->getParent());
    EXPECT_EQ(player()->getCoins(), 1000);
    EXPECT_EQ(getLog().find("a bubble says"), std::string::npos);
}

TEST_F(Placing, AnAnimalFromTheInventoryCostsNothing) {
    PLInventoryManager* inventory = state()->getInventoryManager();
    inventory->addItemForKey("1_4_1", 1, {}, true);
    // With 0 coins the first hen can only come from the inventory, which holds one. The second
    // finds it empty and has to be paid from the 1000.
    for (const int coins : {0, 1000}) {                 // the second hen is a bought one
        player()->setCoins(coins);
        propose("1_4_1", kObjectAnimal, PEN_INSIDE);
        EXPECT_TRUE(dropAt(PEN_INSIDE));
        EXPECT_EQ(inventory->getInventoryCountForItem("1_4_1"), 0);
        // Compares two truths: the coins are unchanged exactly when there were none. In the first
        // pass both sides are true, in the second the price makes both false.
        EXPECT_EQ(player()->getCoins() == coins, coins == 0);
    }
    EXPECT_EQ(dynamic_cast<PLUIHabitant*>(viewAt(PEN))->getAnimalCount(), 2);
}

// Removing

TEST_F(Placing, ARemovedTreeIsGoneFromTheSavedGameAndAFieldCannotGo) {
    PLUIObject* tree = viewAt(TREE);
    ASSERT_TRUE(tree);
    // Copied before the removal, since the saved entry must still be looked up when the tree may
    // be gone.
    const std::string cid = tree->getobjectModel()->getClientId();
    EXPECT_TRUE(saved("trees", cid));
    tree->removeSelfFromGrid(kRemoveForGood);
    // Compares whether the view and the saved entry are missing, so they have to agree: a tree
    // gone from the map but still saved would come back on the next load.
    EXPECT_EQ(viewAt(TREE) == nullptr, saved("trees", cid) == nullptr) << "both or none";
    PLUIObject* field = viewAt({9, 19});
    field->removeSelfFromGrid(kRemoveForGood);
    EXPECT_EQ(viewAt({9, 19}), field);
}

}
