// What covers which cell, what fits where, and where one can walk; and the farm's books beside it.
#include "FarmWorld.h"
#include "PLFeaturedItem.h"
#include "PLPetsGridController.h"
#include "PLPoint.h"
#include "engine/Array.h"

namespace {

// Puts things on a loaded farm and asks the grids which cells they cover, where they may go, where
// one can walk and which of two is drawn in front. The helpers make a view from a model and a
// cell; stand also adds it to the map and enters it in the grid, while view leaves both to the
// caller, as the test with the pets needs. The later tests count what the farm holds, feed the
// loader a broken entry and look for growing fields.
struct Grid : FarmWorld {
    static PLGridController* grid() { return controller()->getGridController(); }
    static PLExtendedGridController* plots() { return controller()->getExtendedGridController(); }
    static TileLayer* tiles() { return controller()->getBackgroundTMXLayer(); }
    // Neither on the map nor in a grid yet. The cid matters where several views share a cell,
    // since the pets' grid tells them apart by it.
    static Ref<PLUIObject> view(const char* key, GridPoint cell, pl_kObjectType kind = kObjectDecoration, const char* cid = "x") {
        return makeRef<PLUIObject>(makeRef<PLObject>(cid, cell, key, kind), Settings::getPositionAt(tiles(), cell), 0);
    }
    // The view is added without a call to reOrder; a test that depends on who is in front makes
    // that call afterwards.
    static Ref<PLUIObject> stand(const char* key, GridPoint cell, pl_kObjectType kind = kObjectDecoration) {
        const Ref<PLUIObject> made = view(key, cell, kind);
        map()->addChild(made);
        grid()->updateObjectAreaGrid(made, cell, made->getObjectSize(), tiles());
        return made;
    }
};

TEST_F(Grid, ThePlaceOfAnObjectEndsAtItsAnchor) {
    // The anchor is the cell with the highest x and y, so this one covers x 15 to 16 and y 22 to
    // 23.
    const Ref<PLUIObject> fountain = stand("1_1_4", {16, 23});      // 2 x 2
    for (const GridPoint cell : {GridPoint{15, 22}, {16, 22}, {15, 23}, {16, 23}})
        EXPECT_EQ(grid()->getUIObjectAtModelPoint(cell), fountain.get());
    EXPECT_FALSE(grid()->getUIObjectAtModelPoint({17, 23}));
    // Each anchor is tried with the whole 2 x 2: {0, 0} would reach to -1, and {17, 24} covers 16
    // to 17 by 23 to 24, of which {16, 23} is the fountain's own cell.
    struct { GridPoint anchor; bool fits; const char* why; } cases[] = {
        {{17, 24}, true, "onto itself, one cell on"}, {{0, 0}, false, "over the upper edge"}, {{16, 14}, true, "beside the road"},
        {{18, 14}, false, "on the road"}, {{19, 15}, false, "on the road"}, {{32, 30}, false, "on the eastern road"},
        {{9, 19}, false, "on a field"},
            {{10, 40}, false, "on locked land"}};
    for (const auto& c : cases) EXPECT_EQ(plots()->isValidLocationToMove(c.anchor, fountain, tiles()), c.fits) << c.why;
    // A move to a place that does not fit leaves the entry in the old cells.
    grid()->movePLUIObjectInObjectAreaGrid({16, 23}, {0, 0}, tiles());
    EXPECT_EQ(grid()->getUIObjectAtModelPoint({15, 22}), fountain.get()) << "never lost";
    grid()->removeObject(fountain->getobjectModel());
    EXPECT_FALSE(grid()->getUIObjectAtModelPoint({15, 22}));
    EXPECT_FALSE(fountain->getParent());
}

// Overrides the size, so that a thing can have any side without a real object of that size.
struct Square : PLObject {
    explicit Square(int cells) : PLObject("", {0, 0}, "", kObjectDecoration), side(cells) {}
    GridSize getSize() const override { return {side, side}; }
    int side;
};

// Of all sizes, and beside any part of them.
TEST_F(Grid, WhatStandsBeforeANearSideOfAThingIsDrawnOverIt) {
    std::vector<Ref<PLUIObject>> things;
    for (int side = 1; side <= 8; ++side) things.push_back(makeRef<PLUIObject>(makeRef<Square>(side), Point{}, 0));
    const auto orderOf = [](PLUIObject* thing, GridPoint cell) {
        thing->setObjectLocation(cell);
        return thing->calculateNewZIndex(kFarmZBase);
    };
    for (const auto& behind : things)
        for (const auto& before : things) {
            const int size = behind->getObjectSize().width, nearer = before->getObjectSize().width;
            // From 1 - size to nearer - 1 the two still share at least one cell's length of edge.
            // For a size of 2 and a nearer one of 1 that is -1 and 0; one step further they would
            // touch at a corner at most.
            for (int along = 1 - size; along < nearer; ++along) {
                // Kept as a number before the other is placed: with equal sizes both are the same
                // view, and the second call moves it.
                const int order = orderOf(behind, {16, 30});
                EXPECT_GT(orderOf(before, {16 + nearer, 30 + along}), order) << nearer << " before " << size << ", right, " << along;
                EXPECT_GT(orderOf(before, {16 + along, 30 + nearer}), order) << nearer << " before " << size << ", left, " << along;
            }
        }
}

// Some plots are longer than wide.
TEST_F(Grid, TheWoodsOfANearerPlotAreDrawnLater) {
    std::vector<PLUIObject*> land;
    for (const Ref<Node>& child : map()->getChildren())
        if (auto* view = dynamic_cast<PLUIObject*>(child.get()); view && view->getObjectType() == kObjectExpansion) land.push_back(view);
    int beside = 0;
    for (const PLUIObject* far : land)
        for (const PLUIObject* near : land) {
            const GridPoint a = far->getObjectLocation(), b = near->getObjectLocation();
            const GridSize x = near->getObjectSize();
            // A plot's anchor minus its own size is the anchor of the neighbour behind it, so this
            // keeps the pairs that line up along x or y. It is the size of the nearer one that
            // counts, which is how plots of unequal sides still match.
            if (!(b.x - x.width == a.x && b.y == a.y) && !(b.y - x.height == a.y && b.x == a.x)) continue;
            EXPECT_GT(near->getZOrder(), far->getZOrder()) << b.x << "," << b.y << " before " << a.x << "," << a.y;
            ++beside;
        }
    // Without a fixed number of pairs the loop would also pass on a farm where nothing lines up.
    EXPECT_EQ(beside, 24);
}

// Whoever is drawn in front hears the finger, also where a pen's fence runs on behind it.
TEST_F(Grid, ATapOnABenchBeforeAPenMeansTheBench) {
    PLUIObject* pen = viewAt(PEN);
    int overPen = 0;
    // Cells one step beyond the pen's anchor in x or y, thus on the sides nearer to the viewer.
    for (const GridPoint cell : {GridPoint{PEN.x - 3, PEN.y + 1}, {PEN.x, PEN.y + 1}, {PEN.x + 1, PEN.y}, {PEN.x + 1, PEN.y - 3}}) {
        const Ref<PLUIObject> bench = stand("1_1_3", cell);
        bench->reOrder(map(), kFarmZBase);
        lookAt(cell);
        for (float x = -60; x <= 60; x += 6)
            for (float y = -20; y <= 80; y += 6) {
                const Point at = pointOf(cell) + Point{x, y};
                if (!bench->isMyTouch(at)) continue;
                EXPECT_EQ(controller()->getFrontAt(at), bench.get()) << cell.x << "," << cell.y << " at " << x << "," << y;
                overPen += pen->isMyTouch(at);
            }
        grid()->removeObject(bench->getobjectModel());
    }
    // Some points must lie on both pictures, or the test would say nothing about who wins.
    EXPECT_GT(overPen, 10);
}

TEST_F(Grid, LockedLandIsOpenedFromItsEdge) {
    PLUIObject* near = plots()->getUIObjectAtModelPoint({7, 35});
    PLUIObject* far = plots()->getUIObjectAtModelPoint({15, 51});
    ASSERT_TRUE(near && far);
    EXPECT_TRUE(plots()->isConnectedWithUnlockLand(near));
    EXPECT_FALSE(plots()->isConnectedWithUnlockLand(far));
    EXPECT_TRUE(plots()->isExpansionAreaOnGridPoint({0, 30}));
    EXPECT_FALSE(plots()->isExpansionAreaOnGridPoint({33, 30}));
    const GridPoint free = grid()->getAvailableModelPointInObjectAreaGrid(true, true, nullptr);
    EXPECT_FALSE(viewAt(free));
}

TEST_F(Grid, WalkersGoRoundBuildingsAndThroughObstacles) {
    EXPECT_TRUE(grid()->getIsValidAndEmptyPoint({15, 24}, false));
    EXPECT_TRUE(grid()->getIsValidAndEmptyPoint({9, 19}, false)) << "fields are walked over";
    EXPECT_TRUE(grid()->getIsValidAndEmptyPoint({3, 3}, false)) << "a rock";
    EXPECT_FALSE(grid()->getIsValidAndEmptyPoint(PEN_INSIDE, false)) << "a habitat";
    // The second argument lets a walker out of a building, but neither locked land nor a cell
    // outside the grid becomes passable by it.
    EXPECT_FALSE(grid()->getIsValidAndEmptyPoint({3, 30}, true)) << "locked land";
    EXPECT_FALSE(grid()->getIsValidAndEmptyPoint({-1, 5}, true));
    // The barn's own rim may be stepped on, its middle not.
    EXPECT_TRUE(grid()->getIsValidAndEmptyPoint(BARN, false));
    EXPECT_FALSE(grid()->getIsValidAndEmptyPoint({BARN.x - 1, BARN.y - 1}, false));

    // The method hands over a reference, which adopt takes without adding one. Counted before the
    // fountain stands, as that would cover two of the eight, {15, 23} and {16, 23}.
    const auto around = Ref<WTArray>::adopt(grid()->getVacantNeighborPointsForR({16, 24}, false));
    ASSERT_EQ(around->count(), 8u);
    EXPECT_EQ(around->getValueAtIndex<PLPoint>(0)->getGridPoint(), (GridPoint{16, 23}));
    EXPECT_EQ(around->getValueAtIndex<PLPoint>(7)->getGridPoint(), (GridPoint{17, 25}));
    const Ref<PLUIObject> fountain = stand("1_1_4", {16, 23});
    EXPECT_FALSE(grid()->getIsValidAndEmptyPoint({15, 22}, false)) << "one goes round water";
    EXPECT_TRUE(grid()->getIsValidAndEmptyPoint({15, 22}, true)) << "but out of it";
    grid()->removeObject(fountain->getobjectModel());
    stand("1_1_3", {16, 23});                         // a bench: steps past its corner are cut
    EXPECT_TRUE(grid()->getIsValidAndEmptyPoint({16, 23}, false));
    // The first two cells flank the step and the third is where it leads, here from {16, 24}. A
    // bench on one side forbids it, benches on both sides do not, and a bench on the target
    // forbids it again.
    EXPECT_FALSE(grid()->canAddDiagonalPointBetweenPoints({16, 23}, {15, 24}, {15, 23}));
    stand("1_1_3", {15, 24});
    EXPECT_TRUE(grid()->canAddDiagonalPointBetweenPoints({16, 23}, {15, 24}, {15, 23})) << "between two";
    stand("1_1_3", {15, 23});
    EXPECT_FALSE(grid()->canAddDiagonalPointBetweenPoints({16, 23}, {15, 24}, {15, 23})) << "onto one";
}

TEST_F(Grid, PetsShareACell) {
    PLPetsGridController* pets = PLPetsGridController::sharedPLPetsGridController();
    const Ref<PLUIObject> first = view("1_1_8", {16, 24}, kObjectDecoration, "a"), second = view("1_1_8", {16, 24}, kObjectDecoration, "b");
    for (const auto& pet : {first, second}) {
        map()->addChild(pet);
        pets->updateObjectAreaGrid(pet, {16, 24}, {1, 1}, tiles());
    }
    EXPECT_EQ(pets->getUIObjectAtModelPoint({16, 24}), first.get());
    EXPECT_EQ(pets->getAlreadyStoredObjectAtPoint({16, 24}, "b"), second.get());
    pets->movePLUIObjectInObjectAreaGrid("c", {16, 24}, {17, 24}, tiles());
    EXPECT_EQ(pets->getUIObjectAtModelPoint({16, 24}), first.get()) << "a pet that is not there moves nobody";
    lookAt({16, 24});
    EXPECT_EQ(pets->findObjectInGridTouchWindowNearModelPointAndTouchPoint({16, 24}, pointOf({16, 24})), first.get());
    // The key picks the pet: a leaves although b shares the cell, and b then answers for it.
    pets->movePLUIObjectInObjectAreaGrid("a", {16, 24}, {17, 24}, tiles());
    EXPECT_EQ(pets->getUIObjectAtModelPoint({17, 24}), first.get());
    EXPECT_EQ(pets->getUIObjectAtModelPoint({16, 24}), second.get()) << "the second one moves up";
    EXPECT_FALSE(pets->getAlreadyStoredObjectAtPoint({16, 24}, ""));
    pets->clearAllGridObjects();
    EXPECT_FALSE(first->getParent() || second->getParent());
}

// The farm's models

TEST_F(Grid, TheFarmKnowsWhatItHolds) {
    EXPECT_EQ(currentFarm()->getPatchesCount(), 6);
    EXPECT_EQ(currentFarm()->getRocksCount(), 6);
    EXPECT_EQ(currentFarm()->getCactiCount(), 6);
    EXPECT_EQ(currentFarm()->getStoreItemCount("1_2_2", kObjectHabitat), 1);
    EXPECT_EQ(currentFarm()->getStoreItemCount("1_5_2", kObjectTree), 0);
    EXPECT_EQ(currentFarm()->getStoreItemCount("1_1_1", kObjectDecoration), 100);
    const auto trees = Ref<WTArray>::adopt(currentFarm()->getTreesJsonR());
    ASSERT_EQ(trees->count(), 1u);
    EXPECT_EQ(WTMap::getStringValueForKey(trees->getValueAtIndex<WTMap>(0), "tree_id", ""), "1_5_1");
    EXPECT_EQ(WTMap::getIntValueForKey(trees->getValueAtIndex<WTMap>(0), "tree_num", 0), 1);
    // Gift box and event board come with every farm.
    EXPECT_EQ(currentFarm()->getFeaturedItems()->count(), 5u);
    // -1 asks for fields in whatever state; the test with growing fields asks for a single state
    // with 2.
    EXPECT_EQ(Ref<Array>::adopt(state()->getFarmManager()->getPlowPatchesByStateR(-1))->count(), 6u);

    PLObject* tree = viewAt(TREE)->getobjectModel();
    currentFarm()->removeObject(tree, kObjectTree);
    EXPECT_EQ(currentFarm()->getStoreItemCount("1_5_1", kObjectTree), 0);
    currentFarm()->removeObject(viewAt({9, 19})->getobjectModel(), kObjectCrop);
    EXPECT_EQ(currentFarm()->getPatchesCount(), 6) << "fields stay";
}

TEST_F(Grid, OneBrokenEntryEndsTheLoadButAFieldIsPassedOver) {
    // Builds a list of one entry that lacks a coordinate, under the section given, so that the two
    // calls differ in nothing but the section.
    const auto load = [&](const char* section) {
        const auto grids = makeRef<WTMap>();
        const auto list = makeRef<WTArray>();
        const auto entry = makeRef<WTMap>();
        entry->setString("cid", "1");
        entry->setString("meta_id", "1_2_1");
        entry->setInt("pos_x", 4);                    // no pos_y
        list->add(entry);
        grids->set(section, list);
        return state()->getFarmManager()->loadGridObjectsFromServer(grids);
    };
    EXPECT_TRUE(load("patches"));
    EXPECT_FALSE(load("trees"));
    EXPECT_FALSE(state()->getFarmManager()->loadGridObjectsFromServer(nullptr));
}

struct Growing : FarmWorld {
    // Edits the saved data that the farm is then loaded from: fields 0 and 2 were begun five
    // seconds before the start, so they are growing and the other four are not.
    Growing() : FarmWorld({.change = [](WTMap& data) {
        auto* patches = static_cast<WTArray*>(static_cast<WTMap*>(data.getValueForKey("grid_objs"))->getValueForKey("patches"));
        for (const std::size_t i : {0u, 2u}) patches->getValueAtIndex<WTMap>(i)->setLong("started_at", START - 5);
    }}) {}
};

TEST_F(Growing, TheNearestGrowingFieldComesFirst) {
    // From {12, 19} the field at {13, 19} is one cell off and that at {9, 19} three. Asked from
    // {13, 19} itself, the answer is the other one, so the cell one asks from is left out.
    EXPECT_EQ(currentFarm()->getNearestGrowingCropModelPoint({12, 19}), (GridPoint{13, 19}));
    EXPECT_EQ(currentFarm()->getNearestGrowingCropModelPoint({13, 19}), (GridPoint{9, 19}));
    EXPECT_EQ(Ref<Array>::adopt(state()->getFarmManager()->getPlowPatchesByStateR(2))->count(), 4u);
}

}
