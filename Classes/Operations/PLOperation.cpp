/*
 * Carries a thing from its card in the action window over the farm and hands it to the map objects
 * on the finger's way. ccTouchBegan claims the finger and makes this the main controller's active
 * operation; ccTouchMoved cuts the way into short steps, and meetObjects picks an object for a
 * step and calls the collision hooks that subclasses fill in. The active operation is shared
 * state: a hook that clears it, or disables this one, stops the remaining steps. Lifting the
 * finger runs handleTouchEnd and endDrag, which lays the sprite back at home_.
 */
#include "PLOperation.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAttributeWindow.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLPolygon.h"
#include "PLText.h"
#include "PLToolClaim.h"
#include "PLUIHabitant.h"
#include "PLUIObstacle.h"
#include "PLUITree.h"
#include "PLUtil.h"
#include "Settings.h"
#include "SoundManager.h"
#include "engine/Array.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Scene.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr int TOUCH_PRIORITY = -145, DRAGGED_Z = 10000, DETACHED_TAG = 13;
constexpr int MESSAGE = 1, DESCRIPTION = 3;           // views of the information box
constexpr int NO_GOOD = -99;                          // what the storage answers for a key that is none
constexpr float RESTING_SCALE = 0.65f, STEP = 16, TREMBLING = 4;
constexpr float CARD = 45;                            // from the middle of an operation's card to its edge, in the window

bool isDrawnNear(const Node* picture, Point finger) {
    return picture && (picture->isDrawnAt(finger) || std::ranges::any_of(PLGridController::getPointsBeside(finger),
                                                         [picture](Point beside) { return picture->isDrawnAt(beside); }));
}

}

PLOperation::PLOperation() { setScale(RESTING_SCALE); }

// The main controller must not go on naming an operation that is gone. It may be gone itself by
// now, hence the null check.
PLOperation::~PLOperation() {
    PLMainController* main = PLMainController::getMainController();
    if (main && main->getActiveOperation() == this) main->setActiveOperation(nullptr);
}

void PLOperation::initWithImage(const std::string& file) {
    // atRest_ takes the answer of setPicture, so that a false here keeps ccTouchBegan from
    // accepting a finger.
    atRest_ = setPicture(file);
    badge_ = Sprite::create("statBarBG.png");
    // The code below and updateItemCount use badge_ unchecked, so a blank sprite takes the place
    // of a picture that did not load.
    if (!badge_) badge_ = Sprite::create();
    badge_->setScale(2.2f);
    badge_->setPosition({0.15f * getContentSize().width, getContentSize().height});
    badge_->setVisible(shouldShowCount());
    addChild(badge_, -10);
    count_ = Label::create("0", "Arial Rounded MT Bold.ttf", 16);
    count_->setAnchorPoint({0.5f, 0.5f});
    count_->setPosition({badge_->getContentSize().width / 2, badge_->getContentSize().height / 2});
    badge_->addChild(count_);
}

// Needs badge_ and count_, which initWithImage makes. Until the first key is set countsAsGood_ is
// false and setEnabled keeps the badge hidden.
void PLOperation::setKey(const std::string& key) {
    key_ = key;
    updateItemCount();
}

void PLOperation::initialPosition(Point home) {
    home_ = home;
    setPosition(home);
}

void PLOperation::setEnabled(bool enabled) {
    disabled_ = !enabled;
    setOpacity(enabled ? 255 : 125);
    badge_->setVisible(enabled && countsAsGood_ && shouldShowCount());
}

// While the window is hidden for a drag that began with some in stock, this returns at once and
// the drag goes on. Otherwise disabled_ ends the loops in ccTouchMoved and meetOutlines.
void PLOperation::hideOperationSprite() {
    if (!farm()->isWindowShown()) return;
    setVisible(false);
    disabled_ = true;
    farm()->hideAttributeWindow();
}

// Tools that running removals will still take are no longer free.
int PLOperation::getAvailableCount() const {
    return key_.empty() ? NO_GOOD : PLToolClaim::getFree(key_);
}

// A count of 0 is still shown as "0"; only NO_GOOD hides the badge, and the old text then stays
// beneath it.
void PLOperation::updateItemCount() {
    const int count = getAvailableCount();
    countsAsGood_ = count != NO_GOOD;
    badge_->setVisible(countsAsGood_ && !disabled_ && shouldShowCount());
    if (countsAsGood_) count_->setString(std::to_string(count));
}

// Touch

Rect PLOperation::rect() const { return {-120 / 1.4f, -120 / 1.6f, 168, 168}; }
// The rectangle reaches from about -86 to 82 across and from -75 to 93 upwards, in the sprite's
// own space. At the resting scale of 0.65 its 168 units therefore cover about 109 of the parent's.
bool PLOperation::containsTouchLocation(const Touch* touch) const { return rect().contains(convertTouchToNodeSpaceAR(touch)); }
bool PLOperation::isDragged() const { return farm()->getActiveOperation() == this; }

// detach moves the sprite to another parent, which leaves and enters again. Without
// changingParent_ that would unregister the delegate and lose the finger it has claimed.
void PLOperation::onEnter() {
    Sprite::onEnter();
    if (!changingParent_) Director::shared()->touches()->add(this, TOUCH_PRIORITY, true);
}

void PLOperation::onExit() {
    Sprite::onExit();
    if (changingParent_) return;
    Director::shared()->touches()->remove(this);
    // Taken away under the finger: nobody will hear that it lifts.
    if (PLMainController* main = PLMainController::getMainController(); main && main->getActiveOperation() == this) {
        main->setWindowShown(true);
        main->setActiveOperation(nullptr);
    }
}

// A disabled operation takes the finger too, since it still tells about itself; it just does not
// grow or move. The test for another active operation keeps a second finger from starting a second
// drag.
bool PLOperation::ccTouchBegan(Touch* touch, Event*) {
    PLMainController* main = farm();
    if (!atRest_ || main->getActiveOperation() || !isTouchable(touch->getLocation()) || !containsTouchLocation(touch)) return false;
    if (PLAttributeWindow::isForObject(touch)) return false;
    main->setActiveOperation(this);
    atRest_ = offCard_ = answered_ = false;
    onCard_.clear();
    if (!disabled_) setScale(1);
    // With nothing in stock the window stays, and hideOperationSprite can then take effect when an
    // object asks for more.
    if (shouldShowCount() && getAvailableCount() > 0) main->setWindowShown(false);
    showInformation();
    if (getParent()) getParent()->reorderChild(this, DRAGGED_Z);
    return true;
}

void PLOperation::showInformation() const {
    if (key_ == "revival_request") hud()->showInformationBox(text("MAKE_REVIVAL_REQUEST"), MESSAGE, 1);
    else if (key_ == "revival_announcement") hud()->showInformationBox(text("MAKE_REVIVAL_ANNOUNCEMENT"), MESSAGE, 1);
    else if (key_ == "pets_fetch_key") SoundManager::sharedSoundManager()->playGrabEffect();
    else hud()->showInformationBox(key_, DESCRIPTION, 1);
}

bool PLOperation::isOnCard(Point at) const {
    return getParent() && (at - getParent()->convertToWorldSpace(home_)).length() <= CARD * PLAttributeWindow::getWindowScale();
}

// A finger that only trembles on the card reads about the thing, and nothing near or behind the window may take it.
bool PLOperation::hasLeftCard(const Touch* touch, Point at) {
    // Measured from where the finger came down, not from the middle of the card. The flag is only
    // set here, never cleared, so coming back to the card does not undo it.
    offCard_ = offCard_ || (at - touch->getStartLocation()).length() > CARD * PLAttributeWindow::getWindowScale();
    return offCard_;
}

// A quick finger crosses several fields between two frames: none on its way is left out.
void PLOperation::ccTouchMoved(Touch* touch, Event*) {
    // A hook may take the sprite from its parent and with it the last other reference; this one
    // keeps the members valid until the method ends.
    const Ref<PLOperation> alive(this);
    const Point from = touch->getPreviousLocation(), way = touch->getLocation() - from;
    // A way of 40 gives ceil(40 / 16) = 3 steps, at one third, two thirds and the end. A finger
    // that has not moved still gets one step.
    const int steps = std::max(1, static_cast<int>(std::ceil(way.length() / STEP)));
    for (int i = 1; i <= steps && !disabled_ && isDragged(); ++i) {
        const Point at = from + way * (static_cast<float>(i) / static_cast<float>(steps));
        if (!hasLeftCard(touch, at)) {
            rememberOnCard(at);
            continue;
        }
        // Points kept from the card come first, so that objects are met in the order in which the
        // finger passed them. The hooks may end the drag, so the state is tested again before this
        // step.
        meetRemembered(touch);
        if (!disabled_ && isDragged()) meetObjects(makeRef<Touch>(touch->getID(), at));
    }
    if (!disabled_) follow(touch);
}

// By its place on the map, which may still scroll beneath the window. However long a finger trembles, this stays short.
void PLOperation::rememberOnCard(Point at) {
    const Point onMap = farm()->getMainLayer()->convertToNodeSpace(at);
    // Compared with every kept point, not just the last: one 3 units from any of them is dropped,
    // one 5 units from all is added.
    if (std::ranges::none_of(onCard_, [onMap](Point other) { return (onMap - other).length() < TREMBLING; })) onCard_.push_back(onMap);
}

// A field may lie half under the cards: who drags a seed from there over it has meant it too.
void PLOperation::meetRemembered(const Touch* touch) {
    // exchange empties the list before the first hook runs, so each point is met once. Converting
    // back only now lets a point follow its place on the map if that has scrolled since.
    for (const Point onMap : std::exchange(onCard_, {}))
        if (!disabled_ && isDragged()) meetOnCard(makeRef<Touch>(touch->getID(), farm()->getMainLayer()->convertToWorldSpace(onMap)));
}

void PLOperation::follow(const Touch* touch) {
    if (getParent()) setPosition(getParent()->convertToNodeSpace(touch->getLocation()));
}

// The object on the finger's cell, unless another one is drawn under the finger: a field, as a tap finds it, or an animal, which
// counts as its pen.
static PLUIObject* getObjectMeant(GridPoint cell, Point finger) {
    const PLGridController* grid = farm()->getGridController();
    PLUIObject* drawn = grid->findObjectDrawnAt(cell, finger);
    const auto* pen = dynamic_cast<const PLUIHabitant*>(drawn);
    // Any other kind drawn under the finger gives way to what stands on the cell, which may be
    // nothing.
    const bool meant = drawn && (drawn->getObjectType() == kObjectCrop || (pen && pen->getAnimalDrawnAt(finger)));
    return meant ? drawn : grid->getUIObjectAtModelPoint(cell);
}

void PLOperation::meetObjects(Touch* touch) {
    const PLMainController* main = farm();
    PLGridController* grid = main->getGridController();
    const GridPoint cell = Settings::getTileModelPointOnTouch(touch, main->getBackgroundTMXLayer());
    PLUIObject* view = getObjectMeant(cell, touch->getLocation());
    if (const PLUIObject* selected = main->getSelectedObject(); !view && selected && selected->getObjectType() == kObjectPetHouse)
        view = grid->findObjectMeantAt(cell, touch->getLocation());
    // underFinger_ is kept over bare ground: going from an object to the ground and back to it is
    // a multi collision, while going to another object and back is a new collision.
    if (!view) return handleTouchMovedOutsideCollision(touch);
    if (view == underFinger_) return handleMultiCollision(touch);
    // Set before the hook, because subclasses read the object from underFinger_.
    underFinger_ = view;
    handleCollision(touch);
}

// Several objects can be met in one call, and underFinger_ holds just the last. With two trees in
// reach, each step therefore calls handleCollision for both again, so the hook must bear repeats.
void PLOperation::meetOutlines(Touch* touch, pl_kObjectType kind, bool spent) {
    const PLMainController* main = farm();
    const GridPoint cell = Settings::getTileModelPointOnTouch(touch, main->getBackgroundTMXLayer());
    const Ref<Array> near = Ref<Array>::adopt(main->getGridController()->getSortedUIObjectsInGridTouchWindowNearModelPointR(cell));
    const Size size = rect().size;
    const Point middle = main->getMainLayer()->convertToNodeSpace(touch->getLocation());
    const Rect area{middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
    for (std::size_t i = 0; near && i < near->count() && !disabled_; ++i) {
        auto* view = near->at<PLUIObject>(i);
        if (view->getObjectType() != kind) continue;
        const auto* tree = dynamic_cast<const PLUITree*>(view);
        const auto* obstacle = dynamic_cast<const PLUIObstacle*>(view);
        const PLPolygon* outline = tree ? tree->getPolygonShap() : obstacle ? obstacle->getPolygonShap() : nullptr;
        // Only trees and obstacles have an outline here; an object of another kind can be met only
        // when `spent`, by its picture.
        if (spent ? !isDrawnNear(view->getImageNode(), touch->getLocation()) : !outline || !outline->intersectsRectWithPoly(area)) continue;
        if (view == underFinger_) {
            handleMultiCollision(touch);
            continue;
        }
        underFinger_ = view;
        handleCollision(touch);
    }
}

void PLOperation::ccTouchEnded(Touch* touch, Event* event) {
    const Ref<PLOperation> alive(this);
    if (!(touch->getDelta() == Point{})) ccTouchMoved(touch, event);          // a quick finger lifts further on than it was last seen
    // The hook runs while this is still the active operation and underFinger_ is set. A cancelled
    // drag calls endDrag first, so there the hook finds neither.
    handleTouchEnd(touch);
    endDrag();
    if (!offCard_ && farm()->isActionWindowVisible()) hud()->leaveInformationBox();
    else hud()->hideInformationBox(false);
}

void PLOperation::ccTouchCancelled(Touch* touch, Event*) {
    const Ref<PLOperation> alive(this);
    endDrag();
    hud()->hideInformationBox(false);
    handleTouchEnd(touch);
}

void PLOperation::endDrag() {
    PLMainController* main = farm();
    main->setWindowShown(true);
    if (main->getActiveOperation() == this) main->setActiveOperation(nullptr);
    underFinger_ = nullptr;
    atRest_ = true;
    setPosition(home_);
    setScale(RESTING_SCALE);
    // A window that no longer offers this operation held it just for the drag. Removing it can
    // drop the last reference, which is why the callers hold one.
    if (const PLAttributeWindow* window = main->getAttributeWindow(); window && getParent() == window && !window->offers(this))
        removeFromParent();
}

// Leaving the window

void PLOperation::detach(const Touch* touch, int z, bool scaled) {
    // removeFromParent may release the last reference before the scene takes its own.
    const Ref<PLOperation> alive(this);
    PLMainController* main = farm();
    changingParent_ = true;                           // the finger stays claimed
    removeFromParent(false);
    main->getMainScene()->addChild(this, z, DETACHED_TAG);
    changingParent_ = false;
    if (scaled) setScale(PLUtil::getScaleFactor());
    follow(touch);
    detached_ = answered_ = true;
    // Only after the move, or the sprite would vanish together with the window.
    main->hideAttributeWindow();
}

void PLOperation::removeDetached() {
    // exchange makes a second call, or one without a detach, do nothing.
    if (!std::exchange(detached_, false)) return;
    removeFromParent();
    farm()->removeAttributeWindow(true);
}
