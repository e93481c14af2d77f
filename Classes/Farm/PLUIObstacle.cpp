/*
 * Shows an obstacle, plays its animations and clears it away with a tool. A collision with the
 * tool starts the removal, which claims the tool and plays the last animation; when that ends,
 * completedAnimation() calls removed(), which uses up the tool and takes the object off the grid
 * and the farm. If no tool is free, the resource checker is asked, and its callback tries the
 * collision again. state_ keeps a removal from starting twice and from ending without having
 * begun.
 */
#include "PLUIObstacle.h"

#include "Game.h"
#include "ObstacleOperation.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLFarmManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLObstacle.h"
#include "PLObstacleUI.h"
#include "PLOperation.h"
#include "PLPoint.h"
#include "PLPolygon.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLText.h"
#include "PLUtil.h"
#include "PLVGObstacleItem.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "engine/Action.h"
#include "engine/Random.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLObstacleUI);

namespace {

constexpr int ROCK = 1, CACTUS = 2;
constexpr const char* NORMAL = "normal";
constexpr const char* TAPPED = "tap_normal";
constexpr const char* REMOVE = "remove";

// A missing catalogue item gives 0, which is neither ROCK nor CACTUS, so callers fall through to
// their general case.
int typeOf(const PLVGObstacleItem* item) { return item ? item->getObstacleType() : 0; }

}

PLUIObstacle::PLUIObstacle(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {
    imageIsLayout_ = true;
    const PLVGObstacleItem* item = obstacle()->getMetaModel();
    if (item && item->getIsAnimatable()) {
        displayObstacle();
        scheduleOnce(BIND(this, startNormalAnimation), static_cast<float>(Random::below(20)));       // not all in step
    }
    genratePolygon();
}

PLUIObstacle::~PLUIObstacle() {
    // The animation can outlive this view if something else still holds it, and would then report
    // to a dead delegate.
    if (animation_) animation_->setDelegate(nullptr);
}

PLObstacle* PLUIObstacle::obstacle() const { return static_cast<PLObstacle*>(model_.get()); }

std::string PLUIObstacle::getToolKey() const {
    const PLVGObstacleItem* item = obstacle()->getMetaModel();
    return item && item->getOperations() ? item->getOperations()->getKey() : std::string();
}

// Shifts the corners from the catalogue, which are relative to the object, to its place on the
// map: a corner at (10, 5) of an obstacle at (200, 100) becomes (210, 105). This is done once, in
// the constructor, which is enough because obstacles cannot be moved. Without corners outline_
// stays null.
void PLUIObstacle::genratePolygon() {
    const WTArray* corners = obstacle()->getMetaModel() ? obstacle()->getMetaModel()->getPolyPoints() : nullptr;
    if (!corners) return;
    const Ref<WTArray> moved = makeRef<WTArray>();
    for (const auto& corner : *corners) {
        const Point at = getPosition() + static_cast<const PLPoint*>(corner.get())->getPoint();
        moved->addValue(makeRef<PLPoint>(at.x, at.y));
    }
    outline_ = makeRef<PLPolygon>(moved);
}

void PLUIObstacle::displayObstacle() {
    const std::string folder = PLUtil::getResourceFolderPath(model_->getVGObject(), 2);
    animation_ = PLObstacleUI::getInstance(folder + "obstacle.ccbi", folder);
    // Without a layout the plain picture stays, and animation_ is null for all later steps.
    if (!animation_) return;
    showLayout(animation_);
    animation_->setDelegate(this);
}

void PLUIObstacle::startNormalAnimation() { if (animation_) animation_->changeState(NORMAL); }

bool PLUIObstacle::handelClickOnObject() {
    const PLVGObstacleItem* item = obstacle()->getMetaModel();
    if (animation_ && item && item->getIsAnimatable()) {
        // The first start may still be waiting and would cut the tap animation short.
        // completedAnimation() goes back to the normal state afterwards.
        unschedule("startNormalAnimation");
        animation_->changeState(TAPPED);
    } else {
        runAction(Act::sequence({Act::scaleTo(0.09f, 1.2f), Act::scaleTo(0.09f, 1)}));
    }
    return true;
}

// The tool

int PLUIObstacle::handleCollisionOnObject(PLOperation* operation) {
    if (state_ == BEING_REMOVED) return kResultNothing;
    const int type = typeOf(obstacle()->getMetaModel());
    const PLGameConstants* constants = PLGameConstants::sharedGameConstants(true);
    // An axe dragged over a ROCK, or dynamite over a CACTUS, passes without effect or message. The
    // second try has no operation and skips this test.
    if (operation && ((type == ROCK && operation->getKey() == constants->getTGAxeKey()) ||
                         (type == CACTUS && operation->getKey() == constants->getTGDynamiteKey())))
        return kResultNothing;
    const std::string tool = getToolKey();
    if (tool.empty()) return kResultNothing;
    if (operation) operation->hideOperationSprite();
    if (PLToolClaim::getFree(tool) >= 1) {
        removeObstacle();
        return kResultDone;
    }
    // Tools claimed by other removals are not used up yet, so they count towards the need: with 2
    // claimed, 3 are asked for.
    PLResourceChecker(this).checkResourcesAvailablity(tool, PLToolClaim::getClaimed(tool) + 1,
        text(type == CACTUS ? "MESSAGE_NOT_ENOUGH_TOOL_AXE"
             : type == ROCK ? "MESSAGE_NOT_ENOUGH_TOOL_DYNAMITE"
                            : "MESSAGE_NOT_ENOUGH_TOOL"));
    return kResultNothing;
}

void PLUIObstacle::resourceNeededCallback(bool done, int) {
    if (done) handleCollisionOnObject(nullptr);
}

void PLUIObstacle::removeObstacle() {
    const PLVGObstacleItem* item = obstacle()->getMetaModel();
    // Set before anything is played, so that a further touch of the tool is ignored and removed()
    // accepts the end.
    state_ = BEING_REMOVED;
    tool_ = PLToolClaim(getToolKey());
    unschedule("startNormalAnimation");
    if (typeOf(item) == ROCK) SoundManager::sharedSoundManager()->playDestroyRocksEffect();
    else if (typeOf(item) == CACTUS) SoundManager::sharedSoundManager()->playChopCactiEffect();
    PLAnalyticsManager::sharedPLAnalyticsManager()->logClearForm(model_->getStoreKey());
    // An obstacle that stands still gets its layout only now. If there is none, no animation will
    // report an end, so the removal ends at once.
    if (!animation_) displayObstacle();
    if (animation_) animation_->changeState(REMOVE);
    else removed();
}

void PLUIObstacle::completedAnimation(const std::string& name) {
    if (name == TAPPED) startNormalAnimation();
    else if (name == REMOVE) removed();
}

void PLUIObstacle::removed() {
    // finishRemoval() comes here too, also for an obstacle that nobody is clearing.
    if (state_ != BEING_REMOVED) return;
    // Leaving the grid and the farm may drop the last other reference while this method still
    // runs.
    const Ref<PLUIObstacle> alive(this);
    // Held until the return, so that the used tool, the reward and the missing obstacle reach the
    // saved game together.
    const PLSavePause pause = PLSavePause::begin("an obstacle is being cleared away");
    tool_.use();
    obstacle()->removeObstacle(getPosition());
    popUps()->coverFarmRewards();
    farm()->getGridController()->removeObject(model_);
    game()->getFarmManager()->removeObject(model_, kObjectObstacle);
}

// Taken away in the middle: the tool is not lost.
void PLUIObstacle::cleanup() {
    tool_ = {};
    state_ = STANDING;
    PLUIObject::cleanup();
}
