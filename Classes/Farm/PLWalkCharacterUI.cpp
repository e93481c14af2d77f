/*
 * Walks a character over the map, along comingPath_ to its place and later along goingPath_ until
 * it removes itself. Each leg is an action whose last call starts the next leg. Both paths share
 * index_, which returns to 0 when a path ends, so one walk must be finished before the other
 * begins. Meanwhile visit compares the cell underfoot with the last one and renews the draw order.
 */
#include "PLWalkCharacterUI.h"

#include "LayerPanZoom.h"
#include "PLMainController.h"
#include "PLOrderTruck.h"
#include "PLPlayerLog.h"
#include "PLVGPathPoints.h"
#include "Settings.h"
#include "VGObject.h"
#include "engine/Action.h"
#include "engine/KindOf.h"
#include "engine/TileMap.h"

#include <algorithm>
#include <cmath>

void PLWalkCharacterUI::setPaths(WTArray* goingPath, WTArray* comingPath, double speed) {
    goingPath_ = goingPath;
    comingPath_ = comingPath;
    setWalkingSpeed(speed);
}

float PLWalkCharacterUI::calculateTime(Point from, Point to) const {
    // A speed of 60 covers 20 units a second: a leg of 30 across and 40 up is 50 long and takes
    // 2.5 seconds.
    return std::hypot(to.x - from.x, to.y - from.y) / static_cast<float>(speed_ / 3);
}

Ref<WTArray> PLWalkCharacterUI::pathOf(std::initializer_list<GridPoint> cells) {
    Ref<WTArray> points = makeRef<WTArray>();
    for (const GridPoint cell : cells) points->addValue(makeRef<PLVGPathPoints>(cell.x, cell.y));
    return points;
}

static PLVGPathPoints* pointOf(const WTArray* path, std::size_t index) {
    // Null past the end, without a path or for an entry of another type; the walks take it as the
    // end.
    return path && index < path->count() ? dynamic_cast<PLVGPathPoints*>(path->getValueAtIndex(index)) : nullptr;
}

float PLWalkCharacterUI::goingTotalTime() const {
    // Starts with one second to spare: two legs of 2.5 give 6, and no path gives 1.
    float seconds = 1;
    for (std::size_t i = 1; pointOf(goingPath_, i); ++i)
        seconds += calculateTime(Settings::getPositionAt(pointOf(goingPath_, i - 1)), Settings::getPositionAt(pointOf(goingPath_, i)));
    return seconds;
}

PLVGPathPoints* PLWalkCharacterUI::nextPoint(const WTArray* path) {
    PLVGPathPoints* point = pointOf(path, index_);
    index_ = point ? index_ + 1 : 0;
    return point;
}

void PLWalkCharacterUI::moveOnComingPath() {
    PLVGPathPoints* point = nextPoint(comingPath_);
    if (!point) return moveToDestination();
    state_ = kVisitorWalking;
    const Point to = Settings::getPositionAt(point);
    runAction(Act::sequence(
        {Act::moveTo(calculateRequiredTime(to), to), Act::call(BIND(this, comingPathCallback)), Act::call(BIND(this, moveOnComingPath))}));
}

// Whoever leaves keeps to the side of the path, clear of those who come.
void PLWalkCharacterUI::moveOnGoingPath() {
    PLVGPathPoints* point = nextPoint(goingPath_);
    // Set at every leg, for keepDrawOrder; false again once the path is done.
    walkingOut_ = point != nullptr;
    if (!point) return leavingFarmCallback();
    state_ = kVisitorWalking;
    const Point to = Settings::getPositionAt(point) + Point{ASIDE, 0};
    runAction(Act::sequence(
        {Act::moveTo(calculateRequiredTime(to), to), Act::call(BIND(this, goingPathCallback)), Act::call(BIND(this, moveOnGoingPath))}));
}

Point PLWalkCharacterUI::placeAt(GridPoint cell) {
    return Settings::getPositionAt(cell) + Point{ASIDE, 0};
}

void PLWalkCharacterUI::moveToPlaceIn(GridPoint cell) {
    state_ = kVisitorWalking;
    const Point place = placeAt(cell);
    runAction(Act::sequence({Act::moveTo(calculateRequiredTime(place), place), Act::call(BIND(this, reachedAtdestination))}));
}

// Visitors wait beside the truck's stand, and leave along it.
static int orderOfWalker(GridPoint cell, int nearer) {
    return std::max(Settings::getDrawOrder({cell.x, cell.y + nearer}), PLOrderTruck::orderBeside(cell));
}

void PLWalkCharacterUI::putOnMap(Point place, GridPoint cell) {
    const PLMainController* controller = PLMainController::getMainController();
    // A character already on the map is neither moved nor added twice.
    if (!controller || !controller->getMainLayer() || getParent()) return;
    setPosition(place);
    controller->getMainLayer()->addChild(this, orderOfWalker(cell, 0));
}

void PLWalkCharacterUI::leavingFarmCallback() { removeFromParent(); }

GridPoint PLWalkCharacterUI::getCell() const {
    const TileLayer* tiles = PLMainController::getTiles();
    // Without a map the last cell is returned, which keepDrawOrder takes as no change.
    return tiles ? Settings::getPointAt(getPosition(), tiles->getTileSize(), tiles->getLayerSize()) : lastCell_;
}

void PLWalkCharacterUI::keepDrawOrder() {
    const GridPoint cell = getCell();
    if (!getParent() || cell == lastCell_) return;
    lastCell_ = cell;
    // One who leaves is ordered as if a cell further on: in cell 4, 7 he gets the order of 4, 8,
    // unless that beside the truck is higher.
    setZOrder(orderOfWalker(cell, walkingOut_ ? 1 : 0));
}

// Who walks answers no tap, which the log tells all the same.
void PLWalkCharacterUI::answerTap() {
    const VGObject* kind = model_ ? model_->getVGObject() : nullptr;
    PLPlayerLog::tap(getCell(), kind ? kind->getName() : kindOf(*this));
    handleTouch();
}

void PLWalkCharacterUI::visit() {
    // Done here because the move actions change the position without telling this class when a new
    // cell is reached.
    keepDrawOrder();
    PLLayer::visit();
}
