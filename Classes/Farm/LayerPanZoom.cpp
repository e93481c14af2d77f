#include "LayerPanZoom.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLMysteryBoxManager.h"
#include "PLPopUpManager.h"
#include "PLSocialManagerTwo.h"
#include "PLTrainOrdersManager.h"
#include "PLTutorialManager.h"
#include "PLUIObject.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "Settings.h"
#include "engine/Action.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Menu.h"
#include "engine/TapMemory.h"
#include "engine/TileMap.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float TICK = 0.02f, PRESS_TICK = 0.08f;
constexpr float TREMBLING_IN_HAND = 24, TREMBLING_PRESS = 20;         // so far it goes before what it holds follows, and no press is long
constexpr float TOWARDS_EDGE = 70;                    // points that a carrying finger goes before the map scrolls that way
constexpr float MOST_SCROLLING = 5;                   // ticks at the screen's edge that a slow frame makes up for
constexpr float SEEN = 1 / 60.0f;                     // so often a finger that moves is seen, or once a frame
constexpr float SWIPE_LEFT = 0.8f;                    // of a swipe, after each of these times
constexpr double AFTER_PINCH = 0.15;                  // two fingers never lift at once: what the second one does until then throws nothing
constexpr int PRESS_TICKS = 5;
constexpr int SCROLL_TAG = 11;
// A fiftieth of a second leaves 1 / 1.115 of a swipe, whose speed in points a second is so many times as large.
constexpr float BRAKING = 5.443f, SWIPE_SPEED = 9.466f, SLOWEST_SWIPE = 3;

// The HUD's buttons rest while the map moves by itself, and while something greets the player. A finger on one of them means the
// button, never what lies under it; but a lesson's own things may lie there.
bool isOnRestingButton(Point finger) {
    const PLControlLayer* layer = hud();
    if (!layer || !layer->isResting() || tutorial()->isTutorialActive()) return false;
    for (const Ref<Node>& menu : layer->getChildren()) {
        if (!dynamic_cast<const Menu*>(menu.get()) || !menu->isVisible()) continue;
        for (const Ref<Node>& child : menu->getChildren()) {
            const auto* button = dynamic_cast<const MenuItem*>(child.get());
            if (button && button->isVisible() && !button->isEnabled() &&
                Rect({}, button->getContentSize()).contains(button->convertToNodeSpace(finger))) return true;
        }
    }
    return false;
}

PLUIObject* objectUnder(Point finger, TileLayer* tiles) {
    return farm()->getObjectUnder(Settings::getTileModelPointUnderFinger(finger, tiles), finger, *farm()->getGridController());
}

}

LayerPanZoom::LayerPanZoom() : coasting_(BRAKING, SLOWEST_SWIPE * SWIPE_SPEED) {}

LayerPanZoom* LayerPanZoom::create() { return createObject<LayerPanZoom>(); }

bool LayerPanZoom::init() {
    if (!Layer::init()) return false;
    setTouchEnabled(true);
    const float width = Director::shared()->getWindowSize().width;
    minScale_ = width >= 2000 ? 0.7f : width >= 1300 ? 0.6f : width >= 1000 ? 0.625f : width >= 800 ? 0.75f : 0.85f;
    return true;
}

void LayerPanZoom::resetDefaults() {
    moved_ = multiTouch_ = layerMoving_ = foreignFinger_ = false;
    lastTouch_ = {};
    touches_.clear();
    setScale(PLUtil::getScaleFactor());
}

void LayerPanZoom::setScale(float scale) { Layer::setScale(std::clamp(scale, minScale_ - 0.05f, maxScale_ + 0.05f)); }
Point LayerPanZoom::clampedToMap(Point position) const { return Settings::getMainLayerMovablePos(position); }

// Touches

void LayerPanZoom::ccTouchesBegan(const std::vector<Touch*>& touches, Event*) {
    const bool carrying = foreignFinger_ || (!touches_.empty() && farm()->isDragging());
    farm()->getGridController()->forgetLastSearch();        // this finger may hit what the last one just missed
    if (carrying) {                                   // what is carried stays under its finger
        for (Touch* touch : touches) touches_.emplace_back(touch);
        multiTouch_ = true;
        return;
    }
    moved_ = ended_ = layerMoving_ = false;
    moveSeen_ = Clock::monotonic();
    swipe_ = lastTouch_ = {};
    for (Touch* touch : touches) {
        if (rushes_) touch->setStops();
        touches_.emplace_back(touch);
    }
    stopCoasting();
    rested_ = touches_.front()->getLocation();
    TileLayer* tiles = farm()->getBackgroundTMXLayer();
    multiTouch_ = touches_.size() > 1;
    sameAgain_ = Director::shared()->taps()->wasPressedLast(this) &&
                 ((touches_.front()->isHasty() && getActionByTag(SCROLL_TAG)) || (touches_.front()->tapsOn() && brought_));
    const PLUIObject* meant = stopBringing();
    if (multiTouch_) stopLongPress();                 // two fingers zoom
    // What an earlier tap selected is meant no longer, once its window has gone.
    if (multiTouch_ ? !farm()->getMovingObject() : !farm()->isActionWindowVisible()) dropSelection();
    if (multiTouch_ || isVisiting() || !tiles) return;
    if (isButtons(touches_.front())) return farm()->putDownMovingObject();       // whether it taps there or moves the map
    pressTicks_ = 0;
    const GridPoint cell = Settings::getTileModelPointOnTouch(touches_.front(), tiles);
    farm()->isObjectDraggingMode(cell, touches_.front()->getLocation());
    if (tutorial() && tutorial()->isTutorialActive()) return;
    if (farm()->getMovingObject() || movesByItself()) return;
    if (meant && objectUnder(getPlaceMeant(touches_.front(), tiles), tiles) != meant) return;
    schedule(BIND(this, scheduleLongPressSelection), PRESS_TICK);
}

// The only object that a long press can mean now; null: any.
const PLUIObject* LayerPanZoom::stopBringing() {
    if (!brought_ || !getActionByTag(SCROLL_TAG) || farm()->isActionWindowVisible()) return nullptr;
    stopActionByTag(SCROLL_TAG);
    return bringsFast_ ? brought_ : nullptr;
}

// A finger that comes again so soon means the ground as it lay under the last tap, unless it has followed what that opened.
Point LayerPanZoom::getPlaceMeant(const Touch* finger, TileLayer* tiles) const {
    const Point at = finger->getLocation();
    return !sameAgain_ || (brought_ && objectUnder(at, tiles) == brought_) ? at : at + convertToWorldSpace(hit_) - tapped_;
}

// Then whatever comes to lie under a finger was never meant by it.
bool LayerPanZoom::movesByItself() const { return getActionByTag(SCROLL_TAG) || (trainOrders() && trainOrders()->isFirstTrainExpected()); }

void LayerPanZoom::stopLongPress() {
    unschedule("scheduleLongPressSelection");
    unschedule("objectSelect");
}

void LayerPanZoom::scheduleLongPressSelection() {
    unschedule("scheduleLongPressSelection");
    if (!farm()->getMovingObject() && !moved_ && !ended_ && !movesByItself()) schedule(BIND(this, objectSelect), PRESS_TICK);
}

void LayerPanZoom::objectSelect() {
    TileLayer* tiles = farm()->getBackgroundTMXLayer();
    if (farm()->getMovingObject() || moved_ || ended_ || touches_.empty() || !tiles || popUps()->isAnyOpen() || movesByItself()) {
        farm()->hideSelectionBar();
        return unschedule("objectSelect");
    }
    const Point location = touches_.front()->getLocation();
    const GridPoint cell = Settings::getTileModelPointOnTouch(touches_.front(), tiles);
    ++pressTicks_;
    if (!farm()->getSelectedObject()) {
        PLUIObject* view = objectUnder(getPlaceMeant(touches_.front(), tiles), tiles);
        if (view && view->getIsMovable()) {
            view->setObjectTouchState(kTouchLongPressed);
            farm()->setSelectedObject(view);
        }
    }
    if (const PLUIObject* selected = farm()->getSelectedObject(); selected && selected->getIsMovable()) {
        farm()->updateSelectionBar(static_cast<float>(pressTicks_ * 100 / PRESS_TICKS), location);
        if (pressTicks_ < PRESS_TICKS) return;
        farm()->objectSelectTouchEventAtModelPoint(cell, location);
        rested_ = location;
    }
    farm()->hideSelectionBar();
    unschedule("objectSelect");
}

void LayerPanZoom::dropSelection() {
    PLUIObject* selected = farm()->getSelectedObject();
    if (!selected) return;
    selected->setObjectTouchState(kTouchIdle);
    farm()->hideSelectionBar();
    farm()->setSelectedObject(nullptr);
}

void LayerPanZoom::ccTouchesMoved(const std::vector<Touch*>& touches, Event*) {
    if (touches_.empty() || foreignFinger_ ||
        (tutorial() && tutorial()->isTutorialActive() && game()->getUser()->getTutorialStep() == kStepTruckArrives))
        return;
    if (game()->getTrainOrdersManager() && game()->getTrainOrdersManager()->isTrainMovingDuringTutorial()) return;
    if (std::ranges::all_of(touches, [](const Touch* touch) { return touch->getDelta() == Point{}; })) return;
    touches_.size() == 1 || (farm()->isDragging() && !movesBesideTheFirst()) ? pan() : pinch();
    moveSeen_ = Clock::monotonic();
}

// Not only taps beside what the first one carries.
bool LayerPanZoom::movesBesideTheFirst() const {
    return std::any_of(
        touches_.begin() + 1, touches_.end(), [](const Ref<Touch>& touch) { return touch->getWay().length() >= Touch::ROLLS; });
}

// From the buttons of who stands on the map, whose taps and long presses are theirs.
void LayerPanZoom::takeFingers() {
    for (const Ref<Touch>& touch : std::vector(touches_)) Director::shared()->touches()->takeOver(this, touch);
}

bool LayerPanZoom::isButtons(const Touch* finger) const { return Director::shared()->touches()->isShared(this, finger); }

void LayerPanZoom::pinch() {
    dropSelection();
    if (farm()->getMovingObject()) {
        farm()->putDownMovingObject();
        stopCarrying();
    }
    takeFingers();
    if (!stopOwnScroll()) return;
    const Touch &a = *touches_[0], &b = *touches_[1];
    const float before = a.getPreviousLocation().distance(b.getPreviousLocation()), now = a.getLocation().distance(b.getLocation());
    const Point ground = convertToNodeSpace((a.getPreviousLocation() + b.getPreviousLocation()) * 0.5f);
    lastTouch_ = a.getLocation();
    swipe_ = {};
    moved_ = true;                                    // the finger that stays pans at once
    if (before > 0 && now > 0) setScale(getScale() * now / before);       // both fingers on one point have no scale
    setPosition(clampedToMap(getPosition() + (a.getLocation() + b.getLocation()) * 0.5f - convertToWorldSpace(ground)));
}

void LayerPanZoom::pan() {
    const Touch& finger = *touches_.front();
    lastTouch_ = finger.getLocation();
    if (farm()->isDragging()) {
        moved_ = moved_ || Touch::getWay(rested_, lastTouch_).length() >= TREMBLING_IN_HAND;
        if (!moved_) return;
        stopOwnScroll();
        return startEdgeScroll();
    }
    // A slow frame brings several steps of the finger at once: each counts as if it had been seen alone.
    const float rested = letSwipeFade(), time = static_cast<float>(Clock::monotonic() - moveSeen_) - rested;
    const int steps = std::clamp(static_cast<int>(std::lround(time / SEEN)), 1, 60);
    const Point step = finger.getDelta() * (1 / static_cast<float>(steps));
    for (int i = steps - 1; i >= 0; --i) panBy(step, lastTouch_ - step * static_cast<float>(i), time / static_cast<float>(steps));
}

void LayerPanZoom::panBy(Point step, Point finger, float time) {
    const float way = Touch::getWay(rested_, finger).length();
    if (way >= TREMBLING_PRESS && !farm()->getMovingObject()) {
        stopLongPress();
        dropSelection();
    }
    if (!moved_ && way < PAN_FROM) return addToSwipe(step, time, 1, 0.2f);                 // still a tap
    if (!std::exchange(moved_, true)) takeFingers();
    if (!stopOwnScroll()) return;
    addToSwipe(step, time, 2, SWIPE_LEFT);
    setPosition(clampedToMap(getPosition() + step));
}

// Each 60th of a second adds its weighted step to the swipe and keeps a part of the sum. A step that took another time counts as
// the even ones for which there was time.
void LayerPanZoom::addToSwipe(Point step, float time, float weight, float kept) {
    const float steps = std::max(time / SEEN, 0.01f), left = std::pow(kept, steps);
    swipe_ = swipe_ * left + step * (weight * kept * (1 - left) / ((1 - kept) * steps));
}

// For the time that the finger has rested, which it returns: since it was last seen, less what passes anyway until it is seen again.
float LayerPanZoom::letSwipeFade() {
    const float unseen = std::max(SEEN, Director::shared()->getFrameTime());
    const float rested = std::max(static_cast<float>(Clock::monotonic() - moveSeen_) - unseen, 0.0f);
    swipe_ = swipe_ * std::pow(SWIPE_LEFT, rested / SEEN);
    return rested;
}

void LayerPanZoom::forget(const std::vector<Touch*>& touches) {
    const Ref<Touch> first = touches_.empty() ? nullptr : touches_.front();
    if (touches_.size() > 1) pinched_ = Clock::monotonic();
    std::erase_if(touches_, [&touches](const Ref<Touch>& touch) { return std::ranges::find(touches, touch.get()) != touches.end(); });
    if (!touches_.empty() && touches_.front() != first) rested_ = touches_.front()->getLocation();
}

void LayerPanZoom::ccTouchesEnded(const std::vector<Touch*>& touches, Event* event) {
    ccTouchesMoved(touches, event);                   // a quick finger lifts further on than it was last seen
    const Ref<Touch> first = touches_.empty() ? nullptr : touches_.front();
    const bool carried = farm()->isDragging();
    forget(touches);
    if (foreignFinger_) return;
    if (carried && !touches_.empty() && touches_.front() == first) return;         // tapped beside what is carried
    stopCarrying();
    ended_ = true;
    if (farm()->getSelectedObject()) {
        farm()->hideSelectionBar();
        farm()->setSelectedObject(nullptr);
    }
    TileLayer* tiles = farm()->getBackgroundTMXLayer();
    const PLUIObject* moving = farm()->getMovingObject();
    if (carried && first && (moved_ || (moving && moving->isNewlyProposed()))) {
        if (moved_) carryTo(first->getLocation());
        drop(first->getLocation());                   // on the cell where it stands; a new thing may stay where it is
        moved_ = false;
    } else if (!carried && !touches_.empty()) {
        // The fingers that stay go on.
    } else if (moved_) {
        letSwipeFade();
        if (stopOwnScroll() && Clock::monotonic() - pinched_ >= AFTER_PINCH) {
            coasting_.start(swipe_ * SWIPE_SPEED);
            schedule(BIND(this, swipeEffect));
        }
        moved_ = false;
    } else if (!multiTouch_ && first && tiles && mayTap(first)) {
        tap(first, tiles);
    }
    if (!touches_.empty()) multiTouch_ = true;        // the fingers that rest have not tapped
    farm()->endDrag();
}

bool LayerPanZoom::mayTap(const Touch* finger) const {
    return !popUps()->isAnyOpen() && !isButtons(finger) && Director::shared()->taps()->mayPress(finger, this);
}

void LayerPanZoom::tap(Touch* finger, TileLayer* tiles) {
    const Point at = getPlaceMeant(finger, tiles), onMap = convertToNodeSpace(at);
    const GridPoint cell = Settings::getTileModelPointUnderFinger(at, tiles);
    brought_ = nullptr;                               // unless this tap opens its window
    PLTrainOrdersManager* train = trainOrders();
    const bool ruinAlone = train && train->isRuinIntroduced();
    if (ruinAlone ? finger->isHasty() : isOnRestingButton(finger->getLocation())) return;      // what the guide says is read first
    if (!(ruinAlone ? train->handleSpecialObjsSingleTouchEvent(cell, at) : farm()->singleTouchEventAtModelPoint(cell, at))) return;
    hit_ = onMap;
    tapped_ = finger->getLocation();
    Director::shared()->taps()->pressed(finger, this);                // a window may have opened under the finger
}

void LayerPanZoom::ccTouchesCancelled(const std::vector<Touch*>& touches, Event*) {
    const Ref<Touch> first = touches_.empty() ? nullptr : touches_.front();
    forget(touches);
    if (foreignFinger_ || (first && !touches_.empty() && touches_.front() == first)) return;
    stopCarrying();
    ended_ = true;
    unschedule("objectSelect");
    farm()->cancelDrag();
}

// Carrying

void LayerPanZoom::carryUnder(const Touch* finger) {
    if (!std::exchange(foreignFinger_, true)) rested_ = finger->getStartLocation();
    lastTouch_ = finger->getLocation();
    startEdgeScroll();
}

void LayerPanZoom::dropUnder(Point finger) {
    stopCarrying();
    carryTo(finger);
    drop(finger);
}

void LayerPanZoom::carryTo(Point finger) {
    if (TileLayer* tiles = farm()->getBackgroundTMXLayer())
        farm()->applyCurrentActionOnTouchesMovedAtModelPoint(Settings::getTileModelPointUnderFinger(finger, tiles));
}

// On the cell where it is shown; false when nothing was in the hand, or it could not stay there. A new thing that is let go over
// the shop would stand hidden: it goes back there.
bool LayerPanZoom::drop(Point finger) {
    const Ref<PLUIObject> moving = farm()->getMovingObject();
    if (moving && moving->isNewlyProposed() && hud()->isShopAt(finger)) {
        farm()->dropNewObject();
        hud()->openShop(kShopCurrent, "");
        return true;
    }
    const TileLayer* tiles = farm()->getBackgroundTMXLayer();
    return moving && tiles && farm()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(
        Settings::getPointAt(moving->getPosition(), tiles->getTileSize(), tiles->getLayerSize()), false);
}

void LayerPanZoom::startEdgeScroll() {
    if (std::exchange(layerMoving_, true)) return;
    lowest_ = highest_ = rested_;
    schedule(BIND(this, moveLayerWithObjOnEdge), TICK);
}

void LayerPanZoom::stopCarrying() {
    foreignFinger_ = layerMoving_ = false;
    lastTouch_ = {};
    unschedule("moveLayerWithObjOnEdge");
}

// Motion without a finger

void LayerPanZoom::scrollTo(Point position, float seconds, bool awaited, float scale) {
    stopCoasting();
    stopActionByTag(SCROLL_TAG);
    brought_ = nullptr;
    if (seconds <= 0) return setPosition(position);
    scrollAwaited_ = awaited;
    Action* move = Act::moveTo(seconds, position);
    if (scale > 0) move = Act::spawn({move, Act::scaleTo(seconds, scale)});
    move->setTag(SCROLL_TAG);
    runAction(move);
}

void LayerPanZoom::bringTo(const PLUIObject* object, Point position, float seconds) {
    bringsFast_ = Touch::isTooFast((position - getPosition()) * (1 / seconds));
    scrollTo(position, seconds);
    brought_ = object;
}

// Whether the map is free for a finger. Who moves it himself means what he then sees, no longer what lay there.
bool LayerPanZoom::stopOwnScroll() {
    brought_ = nullptr;
    if (scrollAwaited_ && getActionByTag(SCROLL_TAG)) return false;
    stopActionByTag(SCROLL_TAG);
    return true;
}

void LayerPanZoom::swipeEffect(float dt) {
    const Point before = getPosition();
    setPosition(clampedToMap(before + coasting_.advance(dt)));
    if (dt > 0) setRushes(Touch::isTooFast((getPosition() - before) * (1 / dt)));      // at its edge it is held up
    if (coasting_.isOver()) stopCoasting();
}

void LayerPanZoom::stopCoasting() {
    unschedule("swipeEffect");
    setRushes(false);
}

// The buttons on boards and people, which would hear a finger first, leave it to the map then.
void LayerPanZoom::setRushes(bool rushes) {
    rushes_ = rushes;
    setTouchMuted(rushes);
}

void LayerPanZoom::moveLayerWithObjOnEdge(float dt) {
    const Ref<PLUIObject> moving = farm()->getMovingObject();
    TileLayer* tiles = farm()->getBackgroundTMXLayer();
    if (!moving) return stopCarrying();
    if (!tiles || lastTouch_ == Point{}) return;
    carryTo(lastTouch_);
    const Size tile = tiles->getTileSize(), screen = getContentSize();
    const auto cells = [](int count) { return count < 1 || count > 10 ? 1.0f : static_cast<float>(count); };
    const float width = cells(moving->getObjectSize().width), height = cells(moving->getObjectSize().height);
    const float zoneX = (width < 3 ? width + 1 : width) * tile.width / 2, zoneY = (height > 2 ? height - 1.2f : height) * tile.height;
    const float beyond = getScale() > 1 ? getScale() - 1 : getScale() - 0.75f;
    const Point step{7 * beyond + 7, 4.5f * beyond + 4.5f};

    // Only where the finger goes: a thing that stood near an edge can be put beside itself.
    lowest_ = {std::min(lowest_.x, lastTouch_.x), std::min(lowest_.y, lastTouch_.y)};
    highest_ = {std::max(highest_.x, lastTouch_.x), std::max(highest_.y, lastTouch_.y)};
    const Point up = Touch::getWay(lowest_, lastTouch_), down = Touch::getWay(lastTouch_, highest_);
    Point way;
    if (lastTouch_.x >= screen.width - zoneX && up.x >= TOWARDS_EDGE) way.x = -step.x;
    else if (lastTouch_.x <= zoneX && down.x >= TOWARDS_EDGE) way.x = step.x;
    if (lastTouch_.y >= screen.height - zoneY && up.y >= TOWARDS_EDGE) way.y = -step.y;
    else if (lastTouch_.y <= zoneY && down.y >= TOWARDS_EDGE) way.y = step.y;
    if (!layerMoving_) return;
    for (float ticks = std::min(dt / TICK, MOST_SCROLLING); ticks > 0; --ticks) scrollAtEdge(way * std::min(ticks, 1.0f));
}

void LayerPanZoom::scrollAtEdge(Point way) {
    const Point now = getPosition(), wanted = now + way;
    const bool alongX = way.x != 0, alongY = way.y != 0;
    Point next = now;
    if (alongX && alongY && Settings::canMainLayerMoveToPoint(wanted)) next = now + way * 0.5f;
    else if (alongY && Settings::canMainLayerMoveToPoint({now.x, wanted.y})) next.y = wanted.y;
    else if (alongX && Settings::canMainLayerMoveToPoint({wanted.x, now.y})) next.x = wanted.x;
    if (!(next == now)) setPosition(clampedToMap(next));
}

// Entering the screen

void LayerPanZoom::onEnter() {
    Layer::onEnter();
    PLTutorialManager* steps = tutorial();
    PLControlLayer* hud = ::hud();
    if (!hud || !steps) return;
    hud->showSocialUnreadMessageCount();
    if (!steps->isDone(kStepTruckReward) && !isVisiting()) steps->setPositionsForTutorialArrow();
    PLTrainOrdersManager* train = game()->getTrainOrdersManager();
    if (!steps->isDone(kStepBreadIntro) && game()->getUser()->getLevel() == 2) {
        steps->playTutorial(kStepBreadIntro);
    } else if (!isVisiting() && train && isReskin() && game()->getUser()->getLevel() >= train->getTrainUnlockLevel()) {
        const bool introduced = steps->isDone(kStepStationGuide);
        if (train->getTrainRepairStatus() == kTrainRepairDone && !introduced && !steps->isDone(kStepStationRepair)) {
            for (const kTutorialStep step : {kStepStationGuide, kStepStationRepair, kStepStationSeen}) steps->setDone(step);
        } else if (train->isRuinIntroduced()) {
            steps->playTutorial(introduced ? kStepStationRepair : kStepStationGuide);        // which holds the HUD's buttons
        }
    }
    game()->getMysteryBoxManager()->loadMetaFromServerJson();
    game()->getMysteryBoxManager()->checkAndRunScheduleForMysteryBox();
    if (!isVisiting()) {
        hud->showOfferBanner();
        hud->checkAndShowAllPopups();
        return;
    }
    const PLUser* neighbour = game()->getNeighborUser();
    if (!neighbour) return;
    PLSocialManagerTwo* social = PLSocialManagerTwo::getSharedInstance(true);
    social->updateLevel(neighbour->getLevel(), neighbour->getUserId());
    const int follow = PLUtil::isBotUser(neighbour->getUserId()) ? 1 : social->canFollow(neighbour->getUserId());
    if (follow == 1) return hud->setSelectedFollowButton(false, false);
    if (follow != 2 && follow != 3) return;
    hud->setSelectedFollowButton(follow == 2, true);
    game()->setIsFollowing(follow == 2 ? 1 : 0);
}

void LayerPanZoom::onExit() {
    stopCoasting();
    unscheduleAllSelectors();
    touches_.clear();
    Layer::onExit();
}
