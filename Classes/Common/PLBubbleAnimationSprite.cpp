/*
 * Listens for touches while the picture is on the screen and hands those that begin in its
 * rectangle to the delegate. The picture itself is neither scaled nor animated here. A touch in
 * the rectangle is taken even without a delegate.
 */
#include "PLBubbleAnimationSprite.h"

#include "PLCustomClassLoader.h"
#include "engine/Director.h"
#include "engine/TouchDispatcher.h"

LAYOUT_CLASS(PLBubbleAnimationSprite);

PLBubbleAnimationSprite* PLBubbleAnimationSprite::create() { return createObject<PLBubbleAnimationSprite>(); }

void PLBubbleAnimationSprite::onEnter() {
    Director::shared()->touches()->add(this, -132, true);
    Sprite::onEnter();
}

// Undoes the registration of onEnter(), so the dispatcher keeps no entry for a picture that has
// left the screen.
void PLBubbleAnimationSprite::onExit() {
    Director::shared()->touches()->remove(this);
    Sprite::onExit();
}

bool PLBubbleAnimationSprite::ccTouchBegan(Touch* touch, Event* event) {
    if (!isTouchable(touch->getLocation()) || !containsTouchLocation(touch)) return false;
    if (delegate_) delegate_->spriteTouchBegan(touch, event);
    return true;
}

void PLBubbleAnimationSprite::ccTouchMoved(Touch* touch, Event* event) { if (delegate_) delegate_->spriteTouchMoved(touch, event); }
void PLBubbleAnimationSprite::ccTouchEnded(Touch* touch, Event* event) { if (delegate_) delegate_->spriteTouchEnded(touch, event); }
