/*
 * Answers questions about cells from the locked plots first and passes the rest to the main grid.
 * plotAt() calls the base class lookup directly and so sees this grid alone, while the overridden
 * lookup falls through to the shared main grid. The methods about locked land rest on plotAt(), so
 * ordinary objects don't count there.
 */
#include "PLExtendedGridController.h"

#include "PLUIObject.h"
#include "Settings.h"
#include "WTMap.h"

static Ref<PLExtendedGridController> theExtendedGridController;

PLExtendedGridController* PLExtendedGridController::sharedPLExtendedGridController() {
    if (!theExtendedGridController) theExtendedGridController = makeRef<PLExtendedGridController>();
    return theExtendedGridController;
}

void PLExtendedGridController::releaseShared() { theExtendedGridController = nullptr; }

PLUIObject* PLExtendedGridController::getUIObjectAtModelPoint(GridPoint cell) const {
    PLUIObject* plot = plotAt(cell);
    return plot ? plot : PLGridController::sharedPLGridController()->getUIObjectAtModelPoint(cell);
}

bool PLExtendedGridController::isValidLocationToMove(GridPoint anchor, PLUIObject* view, TileLayer* layer) const {
    if (!view) return false;
    const GridSize size = view->getObjectSize();
    // The anchor is the highest cell: a 2 by 2 view at (5,5) covers 4 and 5 both ways. Its own
    // plot is passed over, or it would block itself when moved.
    for (int x = anchor.x; x > anchor.x - size.width; --x)
        for (int y = anchor.y; y > anchor.y - size.height; --y)
            if (const PLUIObject* plot = plotAt({x, y}); plot && plot != view) return false;
    return PLGridController::sharedPLGridController()->isValidLocationToMove(anchor, view, layer);
}

bool PLExtendedGridController::isExpansionAreaOnGridPoint(GridPoint cell) const {
    // A road cell does not count as locked land, even when a plot covers it.
    return !Settings::isModelPointOnRoadPath(cell) && plotAt(cell);
}

// A side ends at its first cell that is off the map or on the road.
bool PLExtendedGridController::isConnectedWithUnlockLand(PLUIObject* expansion) const {
    const GridPoint a = expansion->getObjectLocation();
    const auto [w, h] = expansion->getObjectSize();
    // The rows of cells just outside the plot. At (10,10), 3 wide and 2 high, they lie on y 11, x
    // 11, y 8 and x 7.
    const struct { GridPoint from, step; int count; } sides[] = {
        {{a.x, a.y + 1}, {-1, 0}, w}, {{a.x + 1, a.y}, {0, -1}, h}, {{a.x, a.y - h}, {-1, 0}, w}, {{a.x - w, a.y}, {0, -1}, h}};
    for (const auto& side : sides) {
        for (int i = 0; i < side.count; ++i) {
            const GridPoint cell{side.from.x + i * side.step.x, side.from.y + i * side.step.y};
            if (!isPointInsideGridArea(cell) || Settings::isModelPointOnRoadPath(cell)) break;
            // One cell without a plot is enough, whatever else stands on it.
            if (!plotAt(cell)) return true;
        }
    }
    return false;
}

WTMap* PLExtendedGridController::getExpansionAreaGridPointsMapR() const {
    auto* cells = new WTMap();
    // Open cells get no entry, so the presence of a key such as "3_7" is the answer.
    for (int x = 0; x < kFarmWidth; ++x)
        for (int y = 0; y < kFarmHeight; ++y)
            if (plotAt({x, y})) cells->setBool(std::to_string(x) + "_" + std::to_string(y), true);
    return cells;
}
