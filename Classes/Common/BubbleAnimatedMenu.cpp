/*
 * Adds the shrink and the bounce on top of Menu's own touch handling. Menu chooses the item;
 * pressed_ and savedScale_ remember it and its scale from the first touch, so that the later
 * phases can undo the shrink. Leaving the item or a cancelled touch only brings the scale back,
 * while a release also bounces. In each phase Menu goes first and the delegate hears last, whether
 * or not the menu animates.
 */
#include "BubbleAnimatedMenu.h"

#include "PLCustomClassLoader.h"
#include "PLGameConstants.h"
#include "engine/Action.h"
#include "engine/Hold.h"

LAYOUT_CLASS(BubbleAnimatedMenu);

namespace {

constexpr float SHRINK = 1.5f;
constexpr int BOUNCE_TAG = 0xB0B;

}

BubbleAnimatedMenu* BubbleAnimatedMenu::create() { return createObject<BubbleAnimatedMenu>(); }
BubbleAnimatedMenu* BubbleAnimatedMenu::createWithItem(MenuItem* item) { return create(std::vector<MenuItem*>{item}); }

BubbleAnimatedMenu* BubbleAnimatedMenu::create(const std::vector<MenuItem*>& items) {
    BubbleAnimatedMenu* menu = create();
    for (MenuItem* item : items) if (item) menu->addChild(item);
    return menu;
}

// The z orders go along, so the items overlap as they did before. A null menu gives an empty one.
BubbleAnimatedMenu* BubbleAnimatedMenu::create(Menu* other) {
    BubbleAnimatedMenu* menu = create();
    if (!other) return menu;
    for (const Ref<Node>& child : other->getChildren()) {
        const int z = child->getZOrder();
        child->removeFromParent(false);
        menu->addChild(child, z);
    }
    return menu;
}

void BubbleAnimatedMenu::repeatWhileHeld(Node* owner, const Selector& step) {
    constexpr float LONGER_THAN_A_TAP = 0.4f;
    owner->schedule(step, PLGameConstants::sharedGameConstants(true)->getLongPressInterval(), FOREVER, LONGER_THAN_A_TAP);
}

// Whoever leaves the scene loses his actions: nothing comes back half bounced.
void BubbleAnimatedMenu::onExit() {
    for (const Ref<Node>& item : getChildren()) {
        // The tag marks the bounce after a release and nothing else, so items that are not
        // bouncing keep the scale they have.
        if (!item->getActionByTag(BOUNCE_TAG)) continue;
        item->stopActionByTag(BOUNCE_TAG);
        item->setScale(restScale_);
    }
    Menu::onExit();
}

bool BubbleAnimatedMenu::ccTouchBegan(Touch* touch, Event* event) {
    if (!Menu::ccTouchBegan(touch, event)) return false;
    pressed_ = selected_;
    if (!pressed_ || !pressed_->isEnabled()) return true;
    if (animate_) {
        // Pressed again while it still bounces, the item is smaller than it rests.
        const bool bouncing = pressed_->getActionByTag(BOUNCE_TAG);
        // An item that rests at 1 and is caught at 0.8 saves 1. Saving 0.8 would leave it too
        // small when the finger slides off.
        savedScale_ = bouncing ? Point{restScale_, restScale_} : Point{pressed_->getScaleX(), pressed_->getScaleY()};
        pressed_->stopAllActions();
        pressed_->runAction(Act::scaleTo(0.1f, savedScale_.x / SHRINK, savedScale_.y / SHRINK));
    }
    if (delegate_) delegate_->menuTouchBegan(touch, event, pressed_);
    return true;
}

void BubbleAnimatedMenu::ccTouchMoved(Touch* touch, Event* event) {
    Menu::ccTouchMoved(touch, event);
    // Once the finger has left, pressed_ stays null until the next touch begins: sliding back does
    // not shrink the item again, and the release neither bounces nor names an item to the
    // delegate.
    if (pressed_ && selected_ != pressed_) {
        if (animate_) {
            pressed_->stopAllActions();
            pressed_->runAction(Act::scaleTo(0.1f, savedScale_.x, savedScale_.y));
        }
        pressed_ = nullptr;
    }
    if (delegate_) delegate_->menuTouchMoved(touch, event, pressed_);
}

void BubbleAnimatedMenu::restore(MenuItem* item) {
    // A shrink that is still running would go on changing the scale after it is set here.
    item->stopAllActions();
    item->setScaleX(savedScale_.x);
    item->setScaleY(savedScale_.y);
}

// The handler may close the popup around this menu: all of it is held until the end.
void BubbleAnimatedMenu::ccTouchEnded(Touch* touch, Event* event) {
    const Hold menu(this), listener(dynamic_cast<Object*>(delegate_));
    const Ref<MenuItem> item = pressed_;
    Menu::ccTouchEnded(touch, event);
    pressed_ = nullptr;
    if (item && animate_) {
        restore(item);
        // Menu has run the item's handler by now, which may have disabled the item or taken it out
        // of the scene. Then it just stands at its saved scale.
        if (item->isEnabled() && item->isRunning()) {
            // Starts from the full shrink even when the tap was shorter than the 0.1 seconds that
            // the shrink takes: from 1 the item jumps to 0.67 and bounces back to restScale_.
            item->setScaleX(savedScale_.x / SHRINK);
            item->setScaleY(savedScale_.y / SHRINK);
            Action* bounce = Act::easeBounceOut(Act::scaleTo(0.5f, restScale_));
            bounce->setTag(BOUNCE_TAG);
            item->runAction(bounce);
        }
    }
    if (delegate_) delegate_->menuTouchEnded(touch, event, item);
}

void BubbleAnimatedMenu::ccTouchCancelled(Touch* touch, Event* event) {
    Menu::ccTouchCancelled(touch, event);
    const Ref<MenuItem> item = pressed_;
    pressed_ = nullptr;
    if (item && animate_) restore(item);
    if (delegate_) delegate_->menuTouchCancelled(touch, event, item);
}
