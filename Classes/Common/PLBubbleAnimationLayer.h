// A whole card or cell that shrinks under the finger and bounces back. It lets the touch through to the controls on it.
#pragma once

#include "engine/Layer.h"

class Action;

// Borrowed; the owner of the layer.
class PLBubbleAnimationLayerTouchDelegates {
public:
    virtual ~PLBubbleAnimationLayerTouchDelegates() = default;
    virtual void layerTouchBegan(Touch*, Event*) {}
    virtual void layerTouchMoved(Touch*, Event*) {}
    virtual void layerTouchEnded(Touch*, Event*) {}
    virtual void layerTouchCancelled(Touch*, Event*) {}
    void setTouchDelegateEnabled(bool enabled) { enabled_ = enabled; }    // false: its layer ignores touches
    bool isTouchDelegateEnabled() const { return enabled_; }

private:
    bool enabled_ = true;
};

class PLBubbleAnimationLayer : public Layer {
public:
    static PLBubbleAnimationLayer* create();
    PLBubbleAnimationLayer();
    ~PLBubbleAnimationLayer() override;
    void setTouchDelegate(PLBubbleAnimationLayerTouchDelegates* delegate);
    PLBubbleAnimationLayerTouchDelegates* getTouchDelegate() const { return delegate_; }
    void onAnimationEndedCB();

    void registerWithTouchDispatcher() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchMoved(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;

private:
    void animate(Action* action);
    void rest();
    PLBubbleAnimationLayerTouchDelegates* delegate_ = nullptr;
    Ref<Action> running_;
    float savedScale_ = 1;
    bool busy_ = false;
};
