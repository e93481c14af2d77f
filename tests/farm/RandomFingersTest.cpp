// A child with a phone: any touches, anywhere, at any time. Afterwards every object stands alone on its cells, where
// the saved game has it, and the game can be saved.
#include "AppDelegate.h"
#include "FarmWorld.h"
#include "PLDecoration.h"
#include "PLDeltaManager.h"
#include "PLGameRestartManager.h"
#include "PLUIPllowPatch.h"
#include "VGObject.h"
#include "catalogue/Server.h"
#include "engine/Touch.h"

#include <map>
#include <random>
#include <set>

namespace {

// Plays random touches and game calls on a farm, then holds three records against each other: the
// grid's cells, the locations in the models and the saved document. step() draws one action;
// put(), carry() and raise() keep down and at in line with the fingers on the screen, so that
// moves and lifts start where the finger really is. After each round check() compares the saved
// sections with models and grid, then the same document is loaded again and whatStands() must give
// what it gave before. The random numbers start from a fixed seed, so their sequence is the same
// in each run.
struct RandomFingers : FarmWorld {
    std::mt19937 random{1};
    Server server;
    AppDelegate app;
    std::set<int> down;
    // Indexed by the finger's number, so only fingers 0 and 1 may be used. An entry counts only
    // while that finger is in down.
    Point at[2];

    // Gives 0 to count - 1. The count must be above zero, since the remainder of a division by
    // zero is undefined.
    int below(int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); }
    Point anywhere() { return {static_cast<float>(below(960)), static_cast<float>(below(640))}; }
    // Columns 2 to 33 and rows 4 to 35.
    GridPoint anyCell() { return {2 + below(32), 4 + below(32)}; }
    // The foot of something that stands there.
    Point anyObject() {
        // Cells are drawn until one holds something other than locked land. After 200 misses any
        // point will do, so an empty farm cannot hang the test.
        for (int i = 0; i < 200; ++i)
            if (PLUIObject* view = viewAt(anyCell()); view && view->getObjectType() != kObjectExpansion) {
                const GridPoint cell = view->getObjectLocation();
                const GridSize size = view->getObjectSize();
                // Half of the time the map stays where it is, and the point may then lie off the
                // screen.
                if (below(2)) lookAt(cell);
                // An object's location is its highest cell, and the rest lies towards smaller x
                // and y. A 3 x 3 object at {10, 10} is touched at {9, 9}; with a width of 2 the
                // halving gives 0 and the location itself is taken.
                return pointOf({cell.x - (size.width - 1) / 2, cell.y - (size.height - 1) / 2});
            }
        return anywhere();
    }

    void put(Point where, int finger = 0) {
        // insert() tells whether the finger was up. One that is down already is not pressed again
        // and keeps its place.
        if (down.insert(finger).second) press(at[finger] = where, finger);
    }
    void carry(Point to, int finger = 0) {
        if (!down.contains(finger)) return;
        // Six equal moves, from 0 to 60 by way of 10, 20 and so on. They are reckoned from the old
        // place, so at may change only after the loop.
        for (int i = 1; i <= 6; ++i) move(at[finger] + (to - at[finger]) * (static_cast<float>(i) / 6), finger);
        at[finger] = to;
    }
    void raise() {
        for (const int finger : down) lift(at[finger], finger);
        down.clear();
    }
    void buy() {
        // The goods are proposed to the controller directly, without the shop. step() raises all
        // fingers before, otherwise put() would ignore the press and at[0] would be the place of
        // an older one.
        static const std::pair<const char*, pl_kObjectType> GOODS[] = {
            {"1_1_1", kObjectDecoration}, {"1_1_2", kObjectDecoration}, {"1_4_1", kObjectAnimal}, {"1_4_2", kObjectAnimal},
            {"1_2_1", kObjectCrop}, {"1_6_1", kObjectMaker}, {"1_5_1", kObjectTree}, {"1_1_3", kObjectDecoration},
            {"1_1_7", kObjectDecoration}, {"1_2_2", kObjectHabitat}, {"1_11_1", kObjectPetHouse}, {"1_12_1", kObjectPet}};
        const auto& [key, kind] = GOODS[below(static_cast<int>(std::size(GOODS)))];
        const GridPoint cell = anyCell();
        lookAt(cell);
        put(pointOf(cell));
        const auto touch = makeRef<Touch>(0, at[0]);
        controller()->createAndProposeUIObject(VGObject::getObjectForKey(key), kind, touch);
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(cell);
        // One time in four this call is left out, and the lift in raise() comes without it.
        if (below(4)) controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(cell, false);
        raise();
    }

    void step() {
        // Sixteen equal chances. Only 15 reaches the default, and restart() goes on in one of
        // three cases, so a real restart comes about once in 48 steps.
        switch (below(16)) {
        case 0: return put(below(3) ? anyObject() : anywhere());
        case 1: return put(anywhere(), 1);
        // The comparison gives the finger's number: 1 in one of four cases, otherwise 0.
        case 2: return carry(below(2) ? pointOf(anyCell()) : anywhere(), below(4) == 0);
        case 3: return raise();
        case 4: case 5:                               // picked up, carried, perhaps put down
            raise();
            put(anyObject());
            seconds(0.6f);
            carry(pointOf(anyCell()));
            // One time in three the finger stays down, and the next steps begin with it.
            return below(3) ? raise() : void();
        case 6: case 7: raise(); return buy();
        case 8: return Clock::advance(below(300));
        case 9: return seconds(static_cast<float>(below(10)) / 10);
        case 10:                                      // the system takes the fingers away
            // Sent past lift(), so down has to be emptied by hand. Otherwise a later raise() would
            // lift fingers that the game has already lost.
            for (const int finger : down) Director::shared()->touches()->inject(TouchPhase::Cancelled, finger, 0, 0);
            down.clear();
            return frames(1);
        case 11:                                      // into the inventory, as the window over it offers
            // The Ref keeps the view alive while it leaves the grid. What is only proposed has not
            // been bought yet and is passed over.
            if (const Ref<PLUIObject> held = controller()->getMovingObject(); held && !held->isNewlyProposed())
                held->removeSelfFromGrid(kRemoveToInventory);
            return;
        case 12: return PLControlLayer::sharedControlLayer(true)->removeAllPopups();
        case 13: return leaveAndComeBack();
        case 14:
            if (const Ref<PLUIObject> held = controller()->getMovingObject(); held && !held->isNewlyProposed() && held->getIsRotatable())
                held->rotateClockWise();
            return;
        default: return restart();
        }
    }

    void leaveAndComeBack() {
        app.applicationDidEnterBackground();
        app.applicationWillEnterForeground();
        frames(1);
    }

    // The server does not answer, the player does not wait.
    void restart() {
        if (below(3)) return;
        // Compared at the end: a restart that gets no answer, twice over, must leave the coins as
        // they were.
        const int coins = player()->getCoins();
        server.requests.clear();
        PLGameRestartManager::getSharedInstance(true)->restartGame(0);
        frames(below(3));
        if (below(2)) leaveAndComeBack();
        for (int attempt = 0; attempt < 3; ++attempt) server.fail(3);
        frames(2);
        PLGameRestartManager::getSharedInstance(true)->clickButtonAtIndex(0, nullptr);       // "Try again"
        frames(2);
        for (int attempt = 0; attempt < 3; ++attempt) server.fail(3);
        // If an earlier step left finger 0 down, this does nothing, and raise() below lifts that
        // finger instead.
        put(anywhere());
        seconds(2);
        raise();
        // A failed ASSERT leaves only this function. The round runs on, and the test's loop then
        // stops at HasFailure().
        ASSERT_TRUE(PLMainController::getMainController());
        EXPECT_EQ(player()->getCoins(), coins);
    }

    // One text for each occupied cell, so a 2 x 2 object gives four equal entries. Orientation
    // and, for a fence, its joined picture are part of the text, and a difference in either shows
    // in the comparison.
    static std::map<std::pair<int, int>, std::string> whatStands() {
        std::map<std::pair<int, int>, std::string> cells;
        for (int x = 0; x < kFarmWidth; ++x)
            for (int y = 0; y < kFarmHeight; ++y) {
                const PLUIObject* view = viewAt({x, y});
                const PLObject* model = view ? view->getobjectModel() : nullptr;
                if (!model || model->getStoreKey().empty()) continue;             // the raccoon's place
                const auto* fence = dynamic_cast<const PLDecoration*>(model);
                cells[{x, y}] = model->getStoreKey() + " " + model->getClientId() + " turned " + std::to_string(model->getOrientation()) +
                                (fence ? " joined " + std::to_string(fence->getFenceTextureType()) : "");
            }
        return cells;
    }

    // Takes one section of the save and the models that belong in it. Entries are gathered by
    // client id, so two with the same id become one and the count no longer matches. A section
    // that is missing is right only if there are no models.
    void check(const WTMap* grid, const char* section, const WTArray* models) {
        const auto* saved = grid->getValueForKey<WTArray>(section);
        std::map<std::string, GridPoint> cells;
        for (std::size_t i = 0; saved && i < saved->count(); ++i) {
            const auto* entry = saved->getValueAtIndex<WTMap>(i);
            cells[WTMap::getStringValueForKey(entry, "cid", "")] = {
                WTMap::getIntValueForKey(entry, "pos_x", -1), WTMap::getIntValueForKey(entry, "pos_y", -1)};
        }
        EXPECT_EQ(cells.size(), models ? models->count() : 0) << section;
        for (std::size_t i = 0; models && i < models->count(); ++i) {
            const auto* model = models->getValueAtIndex<PLObject>(i);
            const GridPoint cell = model->getLocation();
            const GridSize size = model->getSize();
            // For an id that was not saved the brackets add a default entry, which is why the
            // count is compared before this loop.
            EXPECT_TRUE(cells[model->getClientId()] == cell) << section << " at " << cell.x << "," << cell.y;
            // A 2 x 3 object at {10, 10} is looked for at x 10 and 9, and y 10, 9 and 8. If two
            // objects claimed one cell, the grid could name only one, and the other would fail
            // here.
            for (int x = cell.x; x > cell.x - size.width; --x)
                for (int y = cell.y; y > cell.y - size.height; --y) {
                    const PLUIObject* view = controller()->getGridController()->getUIObjectAtModelPoint({x, y});
                    EXPECT_EQ(view ? view->getobjectModel() : nullptr, model) << section << " at " << x << "," << y;
                }
        }
    }
};

TEST_F(RandomFingers, LeaveTheFarmWhole) {
    player()->setLevel(15);
    for (int round = 0; round < 10 && !HasFailure(); ++round) {
        SCOPED_TRACE(round);
        // The purse is emptied first, so the player has exactly 100 or 100000 coins, too few for
        // much or plenty.
        player()->updateCoins(kOperationSubtract, player()->getCoins());
        player()->updateCoins(kOperationAdd, below(2) ? 100 : 100000);
        for (int i = 0; i < 60; ++i) step();
        // What is still under way is ended before the state is read: fingers, windows, running
        // harvests, then the tasks of a pause. After that nothing may hang in the air.
        raise();
        PLControlLayer::sharedControlLayer(true)->removeAllPopups();
        frames(2);
        PLUIPllowPatch::finishHarvests(true);
        controller()->performGamePauseTasks();
        EXPECT_FALSE(controller()->getMovingObject());
        EXPECT_FALSE(controller()->isDragging());
        EXPECT_FALSE(state()->isPostingDisabled());
        const auto document = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
        const auto* grid = document->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("grid_objs");
        check(grid, "patches", currentFarm()->getPatches());
        check(grid, "decorations", currentFarm()->getDecorations());
        // The getters that end in R hand over a reference, which adopt() takes. Those without it,
        // as above, are not adopted.
        check(grid, "trees", Ref<WTArray>::adopt(currentFarm()->getTreesR()));
        check(grid, "makers", Ref<WTArray>::adopt(currentFarm()->getMakersR()));
        check(grid, "habitats", Ref<WTArray>::adopt(currentFarm()->getHabitatsR()));
        check(grid, "pet_houses", Ref<WTArray>::adopt(currentFarm()->getPetHousesR()));

        // And so it comes back with the next start, each piece of fence and each turned bench as it was seen.
        const std::map<std::pair<int, int>, std::string> before = whatStands();
        // The farm is emptied, so that what is found afterwards can only come from the document.
        // The picture to compare with had to be taken before this.
        state()->getFarmManager()->removeAllFarmObjects();
        ASSERT_TRUE(state()->loadGameStateFromServer(document));
        controller()->loadObjects();
        frames(2);
        EXPECT_EQ(whatStands(), before);
    }
}

}
