/*
 * Shrinks a layer under the finger, bounces it back on release and reports the touch to a
 * delegate. An accepted touch makes the layer busy and saves its scale, and it stays busy until
 * the bounce ends in onAnimationEndedCB() or rest() restores the saved scale. While it is busy no
 * other touch is accepted, so the scale is not saved from the middle of an animation.
 */
#include "PLBubbleAnimationLayer.h"

#include "PLCustomClassLoader.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Hold.h"
#include "engine/Menu.h"
#include "engine/TouchDispatcher.h"

LAYOUT_CLASS(PLBubbleAnimationLayer);

namespace {

constexpr float PRESSED_SHRINK = 1.2f;

}

PLBubbleAnimationLayer* PLBubbleAnimationLayer::create() { return createObject<PLBubbleAnimationLayer>(); }
PLBubbleAnimationLayer::PLBubbleAnimationLayer() { setTouchEnabled(true); }
PLBubbleAnimationLayer::~PLBubbleAnimationLayer() = default;

// Setting a delegate also switches it on, so setTouchDelegateEnabled(false) must come after this
// call to have an effect.
void PLBubbleAnimationLayer::setTouchDelegate(PLBubbleAnimationLayerTouchDelegates* delegate) {
    delegate_ = delegate;
    if (delegate_) delegate_->setTouchDelegateEnabled(true);
}

void PLBubbleAnimationLayer::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, -132, false); }

// Keeps one scale action at a time; null just stops the current one.
void PLBubbleAnimationLayer::animate(Action* action) {
    if (running_) stopAction(running_);
    running_ = action;
    if (action) runAction(action);
}

void PLBubbleAnimationLayer::onAnimationEndedCB() {
    running_ = nullptr;
    busy_ = false;
}

// Back to full size at once: the press came to nothing.
void PLBubbleAnimationLayer::rest() {
    if (!busy_) return;
    animate(nullptr);
    setScale(savedScale_);
    busy_ = false;
}

void PLBubbleAnimationLayer::onExit() {
    rest();
    Layer::onExit();
}

bool PLBubbleAnimationLayer::ccTouchBegan(Touch* touch, Event* event) {
    if (busy_ || (delegate_ && !delegate_->isTouchDelegateEnabled()) || !isTouchable(touch->getLocation())) return false;
    if (!Rect({}, getContentSize()).contains(convertTouchToNodeSpace(touch))) return false;
    busy_ = true;
    savedScale_ = getScale();
    if (delegate_) delegate_->layerTouchBegan(touch, event);
    animate(Act::scaleTo(0.05f, savedScale_ / PRESSED_SHRINK));
    return true;
}

void PLBubbleAnimationLayer::ccTouchMoved(Touch* touch, Event* event) { if (delegate_) delegate_->layerTouchMoved(touch, event); }

void PLBubbleAnimationLayer::ccTouchEnded(Touch* touch, Event* event) {
    const Hold layer(this);                           // the delegate may close the popup around it
    // Measured with the saved scale, not the shrunken one, so a finger near the edge of the
    // full-size card still counts as on it.
    const bool off = Menu::getDistance(this, getContentSize(), {savedScale_, savedScale_}, touch->getLocation()) > Menu::KEEPS;
    if (delegate_ && off) delegate_->layerTouchCancelled(touch, event);
    else if (delegate_) delegate_->layerTouchEnded(touch, event);
    // If the delegate's call took the layer off the screen, onExit() has already put it to rest
    // and no bounce may start.
    if (!busy_) return;
    // A quick tap can lift before the 0.05 seconds of shrinking are over; the jump lets the bounce
    // start from the full press.
    setScale(savedScale_ / PRESSED_SHRINK);
    savedScale_ = 1;                                  // where the bounce leads
    animate(Act::sequence({Act::easeBounceOut(Act::scaleTo(0.5f, 1)), Act::call(BIND(this, onAnimationEndedCB))}));
}

void PLBubbleAnimationLayer::ccTouchCancelled(Touch* touch, Event* event) {
    rest();
    if (delegate_) delegate_->layerTouchCancelled(touch, event);
}
