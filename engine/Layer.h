// A node that can listen to touches and the back key. Its position names the lower-left corner.
#pragma once

#include "engine/KeyDispatcher.h"
#include "engine/Node.h"
#include "engine/Touch.h"

class Layer : public Node, public TouchDelegate, public KeyDelegate {
public:
    static Layer* create();
    Layer();
    // Takes the window's size.
    bool init() override;

    void setTouchEnabled(bool enabled);
    void setKeypadEnabled(bool enabled);
    // Multi-touch unless overridden, as popups do: Director::shared()->touches()->add(this, -132, true).
    virtual void registerWithTouchDispatcher();
    // What opens over the farm, as a popup does, leaves nothing to the wheel.
    bool blocksWheel(Point world) const override { return isTouchable(world); }

    void onEnter() override;
    void onExit() override;

private:
    bool touchEnabled_ = false, keypadEnabled_ = false;
};
