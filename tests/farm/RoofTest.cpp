// A building at the edge of open land, before a meadow that is still locked.
#include "loading/SeamsWorld.h"

#include "PLExtendedGridController.h"
#include "PLObject.h"
#include "PLUIObject.h"
#include "engine/Sprite.h"
#include "engine/Texture.h"
#include "engine/Touch.h"

namespace {

// Finds out, point by point, whom a tap belongs to when a building's picture reaches over what
// lies behind it. One test moves a maker to the edge of locked land and compares the controller's
// answer with the maker's own isMyTouch(). The other hides each puff of smoke for a moment and
// looks whether a hit depended on it.
struct RoofTest : SeamsWorld {
    RoofTest() : SeamsWorld("level10") { start(); }
    Books books() const override { return {}; }
    // Returns a plain pointer, or null if there is none; the test holds it in a Ref while the
    // house is moved.
    static PLUIObject* first(pl_kObjectType kind) {
        for (int x = 0; x < kFarmWidth; ++x)
            for (int y = 0; y < kFarmHeight; ++y)
                if (PLUIObject* view = viewAt({x, y}); view && view->getObjectType() == kind) return view;
        return nullptr;
    }
};

// Whoever opens the third meadow before the second one can build there.
TEST_F(RoofTest, ATapOnItIsNotOneOnTheLandBehind) {
    const auto* land = PLExtendedGridController::sharedPLExtendedGridController();
    TileLayer* tiles = controller()->getBackgroundTMXLayer();
    PLGridController* grid = controller()->getGridController();
    const Ref<PLUIObject> house = first(kObjectMaker);
    ASSERT_TRUE(house);
    // The house extends towards smaller x, so its lowest column is 16 whatever its width: with a
    // width of 3 it covers 18, 17 and 16.
    const GridPoint cell{15 + house->getObjectSize().width, 41};
    controller()->removeExpandadObject(land->getUIObjectAtModelPoint(cell));
    // This needs the old location, so it comes before the view and its model get the new one. The
    // drawing order is set last, from the new place.
    grid->movePLUIObjectInObjectAreaGrid(house->getObjectLocation(), cell, tiles);
    house->setObjectAnUIModelLocation(cell, Settings::getPositionAt(tiles, cell));
    house->reOrder(controller()->getMainLayer(), kFarmZBase);
    lookAt(cell);
    int onRoof = 0, besideIt = 0;
    // 50 by 30 points around the cell and above it. Those with no locked plot under them are
    // skipped.
    for (float x = -250; x < 250; x += 10)
        for (float y = 0; y < 300; y += 10) {
            const Point at = pointOf(cell) + Point{x, y};
            const GridPoint under = Settings::getTileModelPointOnTouch(makeRef<Touch>(0, at), tiles);
            PLUIObject* plot = land->getUIObjectAtModelPoint(under);
            if (!plot || plot->getObjectType() != kObjectExpansion) continue;
            // The grid remembers a search that found nothing, and the neighbouring points often
            // share a cell.
            grid->forgetLastSearch();
            const bool roof = house->isMyTouch(at);
            EXPECT_EQ(controller()->getObjectUnder(under, at, *grid), roof ? house.get() : plot) << under.x << "," << under.y;
            ++(roof ? onRoof : besideIt);
        }
    // Without points of both kinds the comparison above would prove nothing.
    EXPECT_GT(onRoof, 0);
    EXPECT_GT(besideIt, 0);
}

// Whatever stands behind it answers.
TEST_F(RoofTest, ATapThroughItsSmokeIsNotOneOnIt) {
    int seen = 0, missed = 0;
    // A std::function, because it calls itself for the children.
    const std::function<void(PLUIObject*, Node*)> look = [&](PLUIObject* house, Node* part) {
        const auto* smoke = dynamic_cast<const Sprite*>(part);
        if (smoke && smoke->getTexture() && smoke->getTexture()->getFile() == "fx_smoke.png" && smoke->getOpacity() > 100) {
            const Size size = smoke->getContentSize();
            const Point at = smoke->convertToWorldSpace({size.width / 2, size.height / 2});
            const bool hit = house->isMyTouch(at);
            part->setVisible(false);
            // Counts a hit that is gone once the smoke is hidden. Where the walls lie behind the
            // puff both answers are yes, and nothing is counted.
            missed += hit && !house->isMyTouch(at);
            part->setVisible(true);
            ++seen;
        }
        for (const Ref<Node>& child : part->getChildren()) look(house, child);
    };
    for (int i = 0; i < 30; ++i) {
        pass(0.1f);
        // An object is looked at only from the cell that is its location, so a large one is not
        // visited again for its other cells.
        for (int x = 0; x < kFarmWidth; ++x)
            for (int y = 0; y < kFarmHeight; ++y)
                if (PLUIObject* view = viewAt({x, y}); view && view->getObjectLocation() == GridPoint{x, y}) look(view, view);
    }
    EXPECT_GT(seen, 0);
    EXPECT_EQ(missed, 0);
}

}
