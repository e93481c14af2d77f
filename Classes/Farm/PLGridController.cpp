/*
 * Keeps a table of which view covers which cell, and works out from it placement, touches, fence
 * joints and walking. A footprint starts at its anchor and runs towards smaller x and y, so a 2 by
 * 2 view at (5, 5) covers (4, 4) to (5, 5). Placing and moving read and write this grid's own
 * cells, while touches and walking mostly ask the shared extended grid. A touch search that found
 * nothing is remembered by cell, so code that puts a view on the grid must also forget that
 * search.
 */
#include "PLGridController.h"

#include "PLExtendedGridController.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLOrderTruck.h"
#include "PLPoint.h"
#include "PLUIDecoration.h"
#include "PLUIObject.h"
#include "PLUtil.h"
#include "Settings.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Array.h"
#include "engine/Dictionary.h"

#include <utility>
#include <vector>

static Ref<PLGridController> theGridController;

PLGridController* PLGridController::sharedPLGridController() {
    // Built on first use, and again on the first call after releaseShared.
    if (!theGridController) theGridController = makeRef<PLGridController>();
    return theGridController;
}

void PLGridController::releaseShared() { theGridController = nullptr; }
PLGridController::~PLGridController() = default;

// Only lets go of the references; the views stay on screen. clearAllGridObjects is the one that
// also takes them off.
void PLGridController::initializeGridObjects() {
    for (auto& column : cells_) column.fill(nullptr);
}

// Occupancy

bool PLGridController::isPointInsideGridArea(GridPoint cell) {
    return cell.x >= 0 && cell.x < kFarmWidth && cell.y >= 0 && cell.y < kFarmHeight;
}

// Null means either a free cell or one outside the grid. Callers for whom that matters test
// isPointInsideGridArea first.
PLUIObject* PLGridController::getUIObjectAtModelPoint(GridPoint cell) const {
    return isPointInsideGridArea(cell) ? cells_[static_cast<std::size_t>(cell.x)][static_cast<std::size_t>(cell.y)].get() : nullptr;
}

// Both ends of a footprint lie on the map and on the grid.
static bool isAreaValid(GridPoint anchor, GridSize size, TileLayer* layer) {
    // The corner opposite the anchor: anchor (5, 5) with size 2 by 3 gives (4, 3). When both
    // corners are on the grid, so is the rectangle between them.
    const GridPoint far{anchor.x - size.width + 1, anchor.y - size.height + 1};
    return PLGridController::isPointInsideGridArea(anchor) && PLGridController::isPointInsideGridArea(far) &&
           (!layer || (Settings::isModelPointValid(anchor, layer) && Settings::isModelPointValid(far, layer)));
}

bool PLGridController::isValidLocationToMove(GridPoint anchor, PLUIObject* view, TileLayer* layer) const {
    if (!view) return false;
    const GridSize size = view->getObjectSize();
    if (!isAreaValid(anchor, size, layer)) return false;
    for (int x = anchor.x; x > anchor.x - size.width; --x) {
        for (int y = anchor.y; y > anchor.y - size.height; --y) {
            // The view's own cells do not count as taken, so it can be shifted by less than its
            // own size.
            const PLUIObject* occupant = getUIObjectAtModelPoint({x, y});
            if (Settings::isModelPointOnRoadPath({x, y}) || (occupant && occupant != view)) return false;
        }
    }
    return true;
}

// Overwrites whatever the cells held, without asking; isValidLocationToMove is the test for that.
// An area that is not valid leaves the grid unchanged.
void PLGridController::updateObjectAreaGrid(PLUIObject* view, GridPoint anchor, GridSize size, TileLayer* layer) {
    if (!isAreaValid(anchor, size, layer)) return;
    forgetLastSearch();                               // where nothing was found something may stand now
    for (int x = anchor.x; x > anchor.x - size.width; --x)
        for (int y = anchor.y; y > anchor.y - size.height; --y) cells_[static_cast<std::size_t>(x)][static_cast<std::size_t>(y)] = view;
}

void PLGridController::settle(PLUIObject* view, GridPoint anchor, GridSize size) {
    if (!isPointInsideGridArea(anchor)) return;       // the event board stands beside the grid
    forgetLastSearch();
    // For a view 3 wide at (1, 4) the cells (1, 4) and (0, 4) are considered and (-1, 4) is
    // skipped. The qualified call reads this grid's own cells even when a derived class overrides
    // the lookup.
    for (int x = anchor.x; x > anchor.x - size.width; --x)
        for (int y = anchor.y; y > anchor.y - size.height; --y)
            if (const GridPoint cell{x, y};
                isPointInsideGridArea(cell) && (cell == anchor || !PLGridController::getUIObjectAtModelPoint(cell)))
                cells_[static_cast<std::size_t>(x)][static_cast<std::size_t>(y)] = view;
}

// The view must not be null. Outside the grid the lookup gives null, which differs from a real
// view, and only this keeps a footprint that reaches over the edge from writing out of bounds.
void PLGridController::leave(const PLUIObject* view, GridPoint anchor, GridSize size) {
    for (int x = anchor.x; x > anchor.x - size.width; --x)
        for (int y = anchor.y; y > anchor.y - size.height; --y)
            if (PLGridController::getUIObjectAtModelPoint({x, y}) == view)
                cells_[static_cast<std::size_t>(x)][static_cast<std::size_t>(y)] = nullptr;
}

// The start must be the view's anchor, because the cells to clear are counted from it.
void PLGridController::movePLUIObjectInObjectAreaGrid(GridPoint from, GridPoint to, TileLayer* layer) {
    // Holds the view while its cells are cleared, as these may be its last references.
    const Ref<PLUIObject> view = getUIObjectAtModelPoint(from);
    // The target is tested before leaving: updateObjectAreaGrid would silently refuse a bad one,
    // and the view would then stand on no cell.
    if (from == to || !view || !isAreaValid(to, view->getObjectSize(), layer)) return;
    leave(view, from, view->getObjectSize());
    updateObjectAreaGrid(view, to, view->getObjectSize(), layer);
}

// The controller lets go of the view first, so that it is not left selected or moving once off the
// screen. The caller must hold a reference throughout.
void PLGridController::retire(PLUIObject* view) {
    PLMainController* controller = PLMainController::getMainController();
    if (controller && controller->getSelectedObject() == view) controller->setSelectedObject(nullptr);
    if (controller && controller->getMovingObject() == view) controller->setMovingObject(nullptr);
    view->unscheduleAllSelectors();
    view->removeFromParent();
}

void PLGridController::removeObject(PLObject* model) {
    if (!model) return;
    const GridPoint anchor = model->getLocation();
    const Ref<PLUIObject> view = PLGridController::getUIObjectAtModelPoint(anchor);
    // Another model's view may cover this anchor; it is then left alone.
    if (!view || view->getobjectModel() != model) return;
    leave(view, anchor, model->getSize());
    retire(view);
}

// Each cell is emptied before its view is retired. A view on four cells comes up four times, so
// retire must bear being repeated on the same view.
void PLGridController::clearAllGridObjects() {
    for (auto& column : cells_)
        for (auto& cell : column)
            if (const Ref<PLUIObject> view = std::exchange(cell, nullptr)) retire(view);
}

// What a finger hits

PLUIObject* PLGridController::findObjectInGridModelPointAndTouchPoint(GridPoint cell, Point touch) const {
    PLUIObject* view = getUIObjectAtModelPoint(cell);
    return view && view->isMyTouch(touch) ? view : nullptr;
}

// The array must already run from highest to lowest z-index. A view goes before those equal to it:
// 5 put into 9, 5, 3 lands at index 1.
void PLGridController::addObjectAccordingToZIndex(Array* array, PLUIObject* view) {
    std::size_t place = 0;
    while (place < array->count() && array->at<PLUIObject>(place)->getZIndex() > view->getZIndex()) ++place;
    array->insert(view, place);
}

Array* PLGridController::getSortedUIObjectsInGridTouchWindowNearModelPointR(GridPoint cell) const {
    Ref<Array> found = makeRef<Array>();
    // The window reaches 8 cells ahead but only 1 back: for (10, 10) it runs from (18, 18) down to
    // (9, 9). The direction matters, since of two views with equal z-index the one found later
    // comes first.
    for (int a = PL_TOUCH_WINDOW_WIDTH; a >= -1; --a) {
        for (int b = PL_TOUCH_WINDOW_HEIGHT; b >= -1; --b) {
            PLUIObject* view =
                PLExtendedGridController::sharedPLExtendedGridController()->getUIObjectAtModelPoint({cell.x + a, cell.y + b});
            // A view that covers several cells of the window is met several times, but listed
            // once.
            if (view && !found->contains(view)) addObjectAccordingToZIndex(found, view);
        }
    }
    return found->count() > 0 ? found.detach() : nullptr;
}

// True where the field accepts the touch but has nothing drawn at that point.
bool PLGridController::isBetweenPlants(const PLUIObject* view, Point touch) {
    return view && view->getObjectType() == kObjectCrop && !view->isDrawnAt(touch);
}

// Goes through the nearby views from the top down and returns the first real hit. A field touched
// between its plants is only kept in mind, and wins if nothing else than a field is hit further
// down.
PLUIObject* PLGridController::findObjectDrawnAt(GridPoint cell, Point touch) const {
    PLUIObject* standing = PLExtendedGridController::sharedPLExtendedGridController()->getUIObjectAtModelPoint(cell);
    PLUIObject* land = standing && standing->getObjectType() == kObjectExpansion ? standing : nullptr;
    PLUIObject* field = nullptr;                      // between whose plants the finger is
    const Ref<Array> near = Ref<Array>::adopt(getSortedUIObjectsInGridTouchWindowNearModelPointR(cell));
    for (std::size_t i = 0; near && i < near->count(); ++i) {
        auto* view = near->at<PLUIObject>(i);
        // The list is sorted, so from here on nothing stands in front of the locked land. The land
        // itself ends the loop too, its z-index being equal.
        if (land && view->getZIndex() <= land->getZIndex()) break;
        // Locked land is hit on its cells, whatever leans over them from other land, but not through a roof before it.
        if ((land && view->getObjectType() == kObjectExpansion) || !view->isMyTouch(touch)) continue;
        // The topmost field is kept; fields behind it no longer count, even where their plants are
        // drawn.
        if (field && view->getObjectType() == kObjectCrop) continue;
        if (!isBetweenPlants(view, touch)) return view;
        field = view;
    }
    return field ? field : land;
}

// The diagonal points use 0.7 of the distance to lie about as far away as the straight ones: at
// scale 1 the steps are 10 and 7, and 7 both ways makes about 9.9.
std::array<Point, 8> PLGridController::getPointsBeside(Point finger) {
    const float near = 10 * PLUtil::getScaleFactor(), across = 0.7f * near;
    return {finger + Point{near, 0}, finger + Point{-near, 0}, finger + Point{0, near}, finger + Point{0, -near},
        finger + Point{across, across}, finger + Point{-across, across}, finger + Point{across, -across}, finger + Point{-across, -across}};
}

// Each further try moves only the point and keeps the cell, so the same nearby views are tested.
// The first hit wins, which puts the exact point before the one above, and that before the eight
// around.
PLUIObject* PLGridController::findObjectMeantAt(GridPoint cell, Point touch) const {
    PLUIObject* hit = findObjectDrawnAt(cell, touch);
    if (!hit) hit = findObjectDrawnAt(cell, touch + Point{0, ABOVE_FINGER});
    for (const Point beside : getPointsBeside(touch))
        if (!hit) hit = findObjectDrawnAt(cell, beside);
    return hit;
}

PLUIObject* PLGridController::findObjectInGridTouchWindowNearModelPointAndTouchPoint(GridPoint cell, Point touch) {
    // A finger resting or sliding within one empty cell is answered from memory, without searching
    // the window again.
    if (!lastSearchFound_ && cell == lastSearched_) {
        WTLog::log("\n LOG: nothing was found on this cell before");
        return nullptr;
    }
    lastSearched_ = cell;
    PLUIObject* hit = findObjectMeantAt(cell, touch);
    // A cell with something standing on it counts as found even if the touch missed, so that
    // another point of the same cell is still searched.
    lastSearchFound_ = hit || PLExtendedGridController::sharedPLExtendedGridController()->getUIObjectAtModelPoint(cell);
    return hit;
}

// Gives one point for each covered cell, so a view of 2 by 2 appears as four points.
Array* PLGridController::getFilledModelPointsOnGrid() const {
    Array* points = Array::create();
    for (int x = 0; x < kFarmWidth; ++x)
        for (int y = 0; y < kFarmHeight; ++y)
            if (cells_[static_cast<std::size_t>(x)][static_cast<std::size_t>(y)])
                points->add(makeRef<PLPoint>(static_cast<float>(x), static_cast<float>(y)));
    return points;
}

// Fences

int PLGridController::getFencePosition(int i, int j) {
    // Only the four straight neighbours have a code: (1, 0) gives 1, (0, 1) gives 3, (2, 1) gives
    // 5 and (1, 2) gives 7. The corners and the middle give 0; for (0, 0) and (2, 2) the index is
    // -1 and 7, outside the table.
    constexpr int POSITIONS[] = {1, 0, 3, 0, 5, 0, 7};
    const int index = i + 3 * j - 1;
    return index >= 0 && index < 7 ? POSITIONS[index] : 0;
}

Dictionary* PLGridController::findDecorationsForKeyInGridTouchWindowNearModelPointR(
    PLUIDecoration* view, GridPoint cell, const std::string& key) const {
    const PLMainController* controller = PLMainController::getMainController();
    PLUIObject* moving = controller ? controller->getMovingObject() : nullptr;
    // Made at the first match, so that without one the result is null and not an empty dictionary.
    Ref<Dictionary> pieces;
    for (int i = 0; i < PL_FENSE_WINDOW_WIDTH; ++i) {
        for (int j = 0; j < PL_FENSE_WINDOW_HEIGHT; ++j) {
            const int position = getFencePosition(i, j);
            if (position == 0) continue;
            const GridPoint beside{cell.x + i - 1, cell.y + j - 1};
            // A piece being dragged joins the fence where it is now, though the grid still has it
            // on its old cell.
            PLUIObject* piece = moving && moving->getCurrentLocation() == beside ? moving : getUIObjectAtModelPoint(beside);
            // Dragged away from where the grid still holds it
            if (piece && piece == moving && !(piece->getCurrentLocation() == beside)) piece = nullptr;
            if (!piece || piece == static_cast<PLUIObject*>(view) || piece->getIsDeleted() || !piece->getobjectModel()) continue;
            if (piece->getobjectModel()->getStoreKey() != key) continue;
            if (!pieces) pieces = makeRef<Dictionary>();
            pieces->set(position, piece);
        }
    }
    return pieces.detach();
}

// Walking

bool PLGridController::isIgnoredObjectType(PLUIObject* view) { return view && view->getObjectType() == kObjectObstacle; }

bool PLGridController::isWideDecoration(const PLUIObject* view) {
    return view && view->getObjectType() == kObjectDecoration && (view->getObjectSize().width > 1 || view->getObjectSize().height > 1);
}

// The points p1 and p2 are the two straight neighbours which the diagonal step passes between. The
// target itself must be free or hold an obstacle.
bool PLGridController::canAddDiagonalPointBetweenPoints(GridPoint p1, GridPoint p2, GridPoint diagonal) const {
    if (!isPointInsideGridArea(p1) || !isPointInsideGridArea(p2) || !isPointInsideGridArea(diagonal)) return false;
    PLUIObject* target = getUIObjectAtModelPoint(diagonal);
    if (target && !isIgnoredObjectType(target)) return false;
    enum Kind { Free, Obstacle, Other };
    const auto kind = [this](GridPoint cell) {
        PLUIObject* view = getUIObjectAtModelPoint(cell);
        return !view ? Free : isIgnoredObjectType(view) ? Obstacle : Other;
    };
    // Only the mix of Free and Other is refused; an obstacle on either side, or two cells of the
    // same kind, lets the step pass.
    const Kind first = kind(p1), second = kind(p2);
    // Between a building and a free cell one would cut the building's corner.
    return !((first == Free && second == Other) || (first == Other && second == Free));
}

// For these kinds walking is decided by the edge of the footprint, in checkBoundaryWithObject.
bool PLGridController::checkObjectTypeForBoundaryCheck(PLUIObject* view) {
    if (!view) return false;
    switch (view->getObjectType()) {
    case kObjectMaker:
    case kObjectPetHouse:
    case kObjectBarn:
    case kObjectSilo:
    case kObjectRoadsideShop:
    case kObjectAwardBoard: return true;
    default: return false;
    }
}

bool PLGridController::checkBoundaryWithObject(PLUIObject* view, GridPoint cell) {
    const GridPoint anchor = view->getObjectLocation();
    const GridSize size = view->getObjectSize();
    // One cell beyond the footprint, unlike the far corner in isAreaValid. For size 2 by 2 at (5,
    // 5) this is (3, 3), so the border runs along 3 and 5: (5, 4) is on it, (4, 4) is not.
    const GridPoint far{anchor.x - size.width, anchor.y - size.height};
    const bool inX = cell.x >= far.x && cell.x <= anchor.x, inY = cell.y >= far.y && cell.y <= anchor.y;
    return ((cell.x == anchor.x || cell.x == far.x) && inY) || ((cell.y == anchor.y || cell.y == far.y) && inX);
}

// Strict walking also keeps clear of the truck, and passes only fields, one-cell decorations and
// obstacles. Lenient walking refuses just locked land, but both keep to the edge of the buildings
// tested before.
bool PLGridController::getIsValidAndEmptyPoint(GridPoint cell, bool lenient) const {
    if (!isPointInsideGridArea(cell)) return false;
    PLOrderTruck* truck = lenient ? nullptr : PLOrderTruck::sharedInstance();
    if (truck && truck->getIsTruckAvailable()) {
        const GridPoint stop = truck->getTruckStopPoint();
        // With the stop at (10, 4) the cells (9, 5) to (12, 5) are closed while the truck is
        // there.
        if (cell.x >= stop.x - 1 && cell.x <= stop.x + 2 && cell.y == stop.y + 1) return false;
    }
    PLUIObject* view = PLExtendedGridController::sharedPLExtendedGridController()->getUIObjectAtModelPoint(cell);
    if (!view) return true;
    if (checkObjectTypeForBoundaryCheck(view)) return checkBoundaryWithObject(view, cell);
    const pl_kObjectType kind = view->getObjectType();
    if (lenient) return kind != kObjectExpansion;
    return kind == kObjectCrop || (kind == kObjectDecoration && !isWideDecoration(view)) || kind == kObjectObstacle;
}

void PLGridController::addPointsToArray(WTArray* array, GridPoint cell, bool lenient) const {
    if (getIsValidAndEmptyPoint(cell, lenient)) array->add(makeRef<PLPoint>(static_cast<float>(cell.x), static_cast<float>(cell.y)));
}

// The straight neighbours come first, then the diagonals, eight points at most. An empty list, not
// null, means there is no way on.
WTArray* PLGridController::getVacantNeighborPointsForR(GridPoint cell, bool lenient) const {
    Ref<WTArray> points = makeRef<WTArray>();
    const auto [x, y] = cell;
    for (const GridPoint beside : {GridPoint{x, y - 1}, GridPoint{x - 1, y}, GridPoint{x + 1, y}, GridPoint{x, y + 1}})
        addPointsToArray(points, beside, lenient);
    // Each diagonal needs two tests: that no corner is cut on the way, and that the cell itself
    // can be walked on.
    for (const int dy : {-1, 1})
        for (const int dx : {-1, 1})
            if (canAddDiagonalPointBetweenPoints({x, y + dy}, {x + dx, y}, {x + dx, y + dy}))
                addPointsToArray(points, {x + dx, y + dy}, lenient);
    return points.detach();
}

GridPoint PLGridController::getAvailableModelPointInObjectAreaGrid(bool excludeExpansions, bool random, const WTMap* excluded) const {
    // Null when locked land is allowed; the lookup below then treats no cell as locked.
    const Ref<WTMap> locked = Ref<WTMap>::adopt(
        excludeExpansions ? PLExtendedGridController::sharedPLExtendedGridController()->getExpansionAreaGridPointsMapR() : nullptr);
    std::vector<GridPoint> free;
    for (int x = 0; x < kFarmWidth; ++x) {
        for (int y = 0; y < kFarmHeight; ++y) {
            if (cells_[static_cast<std::size_t>(x)][static_cast<std::size_t>(y)]) continue;
            // Both maps are keyed by x, an underscore and y: the cell (3, 7) is "3_7". A cell is
            // shut out only if its entry is there and true.
            const std::string key = std::to_string(x) + "_" + std::to_string(y);
            const auto holds = [&key](const WTMap* map) {
                return map && map->getValueForKey(key) && WTMap::getBoolValueForKey(map, key, false);
            };
            if (!holds(locked) && !holds(excluded)) free.push_back({x, y});
        }
    }
    if (free.empty()) return {-1, -1};
    // Both ends of the random range are valid indices, hence the minus 1. Without random it is the
    // free cell with the smallest x, and among those the smallest y.
    return random ? free[static_cast<std::size_t>(PLUtil::getRandomNumberInRange(0, static_cast<int>(free.size()) - 1, 123))]
                  : free.front();
}
