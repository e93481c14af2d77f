// Where a pet goes and how it gets there. Its cell is always the one that it is stepping on to.
#include "PLUIPet.h"

#include "Game.h"
#include "PLAnimalAnimationUI.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLPathFinderManager.h"
#include "PLPet.h"
#include "PLPetHouse.h"
#include "PLPetsGridController.h"
#include "PLPoint.h"
#include "PLUIPetHouse.h"
#include "PLUtil.h"
#include "PLVGPetHouseProduct.h"
#include "PLVGPetProduct.h"
#include "Settings.h"
#include "WTArray.h"
#include "engine/Action.h"
#include "engine/Sprite.h"
#include "engine/TileMap.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

constexpr int STRICT_DRAWS = 5, DRAWS = 16;           // of a target: over free ground alone, in all
constexpr int LAST_COLUMN = kFarmWidth - 3;           // the road is too near beyond
constexpr float DIAGONAL_WAY = 1.3f;
constexpr int BOWLS = 3;

TileLayer* tiles() { return farm()->getBackgroundTMXLayer(); }

// The cells around a house that are not farther than its reach.
struct Area {
    GridPoint low, high;
    // The house's location is its highest corner, and its size counts down from there. A house of
    // 3 by 2 at (10, 10) covers (8, 9) to (10, 10); with a reach of 2 the area is (6, 7) to (12,
    // 12), the house's own cells included.
    Area(const PLPetHouse* house, int reach) : high{house->getLocation().x + reach, house->getLocation().y + reach} {
        const GridSize size = house->getSize();
        low = {house->getLocation().x + 1 - reach - size.width, house->getLocation().y + 1 - reach - size.height};
    }
    bool contains(GridPoint cell) const { return cell.x >= low.x && cell.x <= high.x && cell.y >= low.y && cell.y <= high.y; }
    void grow() { --low.x, --low.y, ++high.x, ++high.y; }
    // Cuts the area itself to the map, not a copy. A later grow may push an edge out by one cell,
    // and the next draw cuts it back.
    GridPoint draw() {
        low = {std::max(low.x, 0), std::max(low.y, 0)};
        high = {std::min(high.x, LAST_COLUMN), std::min(high.y, kFarmHeight - 1)};
        return {PLUtil::getRandomNumberInRange(low.x, high.x, 0), PLUtil::getRandomNumberInRange(low.y, high.y, 0)};
    }
};

}

// Targets

bool PLUIPet::isPetInRestingArea() const {
    const PLVGPetHouseProduct* product = house_ ? house_->getPetHouse()->getHouseProduct() : nullptr;
    return product && Area(house_->getPetHouse(), product->getRestingArea()).contains(getObjectLocation());
}

bool PLUIPet::isInDecoration(GridPoint cell) {
    return PLGridController::isWideDecoration(PLGridController::sharedPLGridController()->getUIObjectAtModelPoint(cell));
}

// Where there is little room it may rest close to others, but still in no pond.
bool PLUIPet::mayRestOn(GridPoint cell) const {
    return PLGridController::sharedPLGridController()->getIsValidAndEmptyPoint(cell, relaxed_) && !isInDecoration(cell) &&
           (relaxed_ || !PLPetsGridController::sharedPLPetsGridController()->isRestingPlaceOfAnother(cell, this));
}

GridPoint PLUIPet::getAreaPoint(pl_kPetDestination kind) {
    const GridPoint here = getObjectLocation();
    const PLVGPetHouseProduct* product = house_ ? house_->getPetHouse()->getHouseProduct() : nullptr;
    if (!product) return here;
    // The way is counted in columns plus rows and must exceed this. With a minimum of 3, a pet at
    // (5, 5) refuses (7, 6), which is 3 away, and takes (7, 7), which is 4 away. For resting, -1
    // lets even the present cell pass.
    const int least = kind == PlayingArea && getPet()->getPetProduct() ? getPet()->getPetProduct()->getMinDistance() : -1;
    Area area(house_->getPetHouse(), kind == PlayingArea ? product->getPlayingArea() : product->getRestingArea());
    // Draws 0 to 4 are strict and 5 to 15 relaxed, and each failure widens the area by one cell on
    // every side. relaxed_ keeps the value of the draw that succeeded, since startMovement seeks
    // the path by the same rule. When all fail it stays true, and the house's own cell is the
    // target.
    for (int i = 0; i < DRAWS; ++i, area.grow()) {
        const GridPoint cell = area.draw();
        relaxed_ = i >= STRICT_DRAWS;
        if (std::abs(cell.x - here.x) + std::abs(cell.y - here.y) > least && mayRestOn(cell)) return cell;
    }
    return house_->getObjectLocation();
}

// The bowls stand along the house's front, the last one at its corner.
GridPoint PLUIPet::getFeedDestinationPoint() {
    if (!house_) return getObjectLocation();
    const GridPoint corner = house_->getObjectLocation();
    const pl_kObjectOrientation orientation = house_->getPetHouse()->getOrientation();
    // Place 3 gives 0, the corner itself. For a corner at (10, 10), place 1 gives (8, 10) when
    // turned and (10, 8) otherwise.
    const int along = BOWLS - bowlPosition_;
    const bool turned = orientation == kOrientation1 || orientation == kOrientation2;
    eatingDirection_ = turned ? 1 : -1;
    return turned ? GridPoint{corner.x - along, corner.y} : GridPoint{corner.x, corner.y - along};
}

// Ways

void PLUIPet::startMovingAction(pl_kPetDestination destination, bool runs) {
    destination_ = destination;
    running_ = runs;
    scheduleOnce(BIND(this, calculateNewPathAndWalk), 0);
}

void PLUIPet::calculateNewPathAndWalk() {
    relaxed_ = false;
    // A pet that got a bowl goes there whatever its destination says. After a detour this runs
    // again with the same destination_, so a new target is drawn as well as a new path.
    target_ = getPet()->getEatFlag() ? getFeedDestinationPoint() : getAreaPoint(destination_);
    startMovement();
}

void PLUIPet::startMovement() {
    stopCurrentAnimation();                           // none may end on the way and choose something else
    detour_ = false;
    // The bowls' places lie along the house itself, so a pet on its way to eat has to be allowed
    // over things.
    relaxed_ = relaxed_ || getPet()->getEatFlag();
    const GridPoint start = getObjectLocation();
    path_ = Ref<WTArray>::adopt(PLPathFinderManager::getPathR(start, target_, relaxed_));
    // The second search sets relaxed_ as it passes it, and makeRoom reads it during the walk. If
    // this fails too, the null path counts as an arrival where the pet stands.
    if (!path_ && !relaxed_) path_ = Ref<WTArray>::adopt(PLPathFinderManager::getPathR(start, target_, relaxed_ = true));
    popStepAndAnimate();
}

void PLUIPet::popStepAndAnimate() {
    // Runs between steps, when the pet is exactly on a cell. makeRoom therefore only sets the flag
    // and never bends a step that has begun.
    if (detour_) return calculateNewPathAndWalk();
    if (!path_ || path_->count() == 0) {              // there
        path_ = nullptr;
        target_ = getObjectLocation();                // or as near as it came
        stopCurrentAnimation();
        reOrder(getParent(), kFarmZBase);
        rushingHome_ = running_ = false;
        // With both at 0, playScheduledAnimation starts Standing once and raises the count to 1;
        // at its end 0 >= 1 fails and the next action is chosen.
        loopCount_ = loopTarget_ = 0;
        if (getPet()->getEatFlag()) body_->setScaleX(eatingDirection_);        // it looks at its bowl before it eats
        playAnimation("Standing");
        return record();
    }
    const GridPoint here = getObjectLocation(), next = path_->getValueAtIndex<PLPoint>(path_->count() - 1)->getGridPoint();
    path_->deleteValueAtIndex(path_->count() - 1);
    const PLVGPetProduct* product = getPet()->getPetProduct();
    float speed = !product ? 0 : running_ ? product->getRunningSpeed() : product->getWalkingSpeed();
    // At speed 2 a straight step lasts 0.5 and a diagonal one 0.65. Without a product the speed is
    // 0, and the step lasts 1.
    if (next.x != here.x && next.y != here.y) speed /= DIAGONAL_WAY;

    // Between two cells it is drawn as on the nearer one.
    const bool leaves = next.x < here.x || (next.x == here.x && next.y <= here.y);
    // The depth is worked out from the pet's cell, so the moment decides which cell counts. From
    // (5, 5) to (4, 5) it is sorted before the change, by the old cell; from (5, 5) to (5, 6)
    // after it, by the new one.
    if (leaves) reOrder(getParent(), kFarmZBase);
    // Has to come before setObjectLocation, because it takes the direction from the difference
    // between the present cell and the next.
    playWalkAnimation(next);
    setObjectLocation(next);
    PLPetsGridController::sharedPLPetsGridController()->movePLUIObjectInObjectAreaGrid(getPet()->getClientId(), here, next, tiles());
    if (!leaves) reOrder(getParent(), kFarmZBase);
    runAction(Act::sequence(
        {Act::moveTo(speed > 0 ? 1 / speed : 1, Settings::getPositionAt(tiles(), next)), Act::call(BIND(this, popStepAndAnimate))}));
}

void PLUIPet::playWalkAnimation(GridPoint next) {
    const GridPoint here = getObjectLocation();
    const int dx = next.x - here.x, dy = next.y - here.y;
    // A step of +1 in x is Front unmirrored, and +1 in y is Front mirrored; -1 in x is Back
    // mirrored, and -1 in y is Back unmirrored. A diagonal step is treated as one along y.
    const bool alongX = std::abs(dy) < std::abs(dx), back = (alongX ? dx : dy) < 1;
    const std::string name = std::string(running_ ? "Run " : "Walk ") + (back ? "Back" : "Front");
    body_->setScaleX(alongX == back ? -1.0f : 1.0f);
    // The same walk goes on without a restart at each cell. The mirroring is set before this,
    // since it can change while the name stays.
    if (body_->getState() == name) return;
    stopCurrentAnimation();
    body_->changeState(name);
}

void PLUIPet::standOnCell() {
    // These strings are the names of the methods given to scheduleOnce and must change with them.
    // A start still pending would otherwise set the pet walking after it was halted.
    unschedule("calculateNewPathAndWalk");
    unschedule("startMovement");
    path_ = nullptr;
    stopCurrentAnimation();
    // The cell is already the one being stepped on to, so a pet halted between two cells jumps
    // forward, not back.
    setPosition(Settings::getPositionAt(tiles(), getObjectLocation()));
}
