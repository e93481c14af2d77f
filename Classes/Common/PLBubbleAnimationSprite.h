// A picture that takes touches in a rectangle of its own around its anchor point.
#pragma once

#include "engine/Sprite.h"
#include "engine/Touch.h"

// The bodies are empty, so a receiver overrides just what it needs. The picture holds it by a
// plain pointer: it must outlive the picture or be taken away with setTouchDelegate(nullptr).
class PLBubbleAnimationSpriteTouchDelegates {
public:
    virtual ~PLBubbleAnimationSpriteTouchDelegates() = default;
    virtual void spriteTouchBegan(Touch*, Event*) {}
    virtual void spriteTouchMoved(Touch*, Event*) {}
    virtual void spriteTouchEnded(Touch*, Event*) {}
};

class PLBubbleAnimationSprite : public Sprite, public TouchDelegate {
public:
    static PLBubbleAnimationSprite* create();
    void setTouchDelegate(PLBubbleAnimationSpriteTouchDelegates* delegate) { delegate_ = delegate; }
    void setRectSize(float width, float height) { hit_ = {width, height}; }
    // Centred on the anchor point, the origin of the space that containsTouchLocation() converts
    // to. A size of 100 by 60 gives {-50, -30, 100, 60}.
    Rect rect() const { return {-hit_.width / 2, -hit_.height / 2, hit_.width, hit_.height}; }
    bool containsTouchLocation(const Touch* touch) const { return rect().contains(convertTouchToNodeSpaceAR(touch)); }

    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchMoved(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;

private:
    PLBubbleAnimationSpriteTouchDelegates* delegate_ = nullptr;
    // Set by setRectSize() alone; the size of the picture plays no part.
    Size hit_;
};
