// Hands touches to those who registered: targeted handlers by priority, lower first, among equals the
// later registration first; then the multi-touch handlers with what nobody swallowed. It does not look at
// visibility: handlers do that themselves in ccTouchBegan. What a finger can have meant is the matter of TapMemory.
#pragma once

#include "engine/Touch.h"

#include <memory>

class Node;
class TapMemory;

class TouchDispatcher {
public:
    explicit TouchDispatcher(TapMemory& taps);
    ~TouchDispatcher();

    void add(TouchDelegate* handler, int priority, bool swallow);
    void addMulti(TouchDelegate* handler, int priority = 0);
    void remove(TouchDelegate* handler);
    // The handler takes its place among the new equals by its original registration.
    void setPriority(TouchDelegate* handler, int priority);
    // From now on the touch belongs to this handler, which has claimed it: all others that heard of it hear
    // "cancelled" and no more. So a finger that scrolls or carries something presses nothing.
    // A multi-touch handler takes what nobody swallowed.
    void takeOver(TouchDelegate* handler, Touch* touch);
    // Whether a button that shares its fingers (Menu::shareFrom) has it too: then its tap is the button's.
    bool isShared(const TouchDelegate* handler, const Touch* touch) const;

    // Input of the window and of tests, in design points; moves are merged and dispatched once a frame.
    void inject(TouchPhase phase, int id, float x, float y);
    void dispatchPending();
    // A step of the mouse wheel: seen by multi-touch handlers as two fingers that move apart or together, unless
    // something lies over them there, or a list scrolls.
    void pinch(Point centre, float factor);
    // From now on only handlers in this tree hear fingers, and the wheel is nobody's; all that are down end first. Null:
    // everybody hears them again.
    void confineTo(const Node* tree);
    // No finger is down, nor was within these seconds. What comes by itself and can wait asks this first, and again later: so it cuts
    // nobody's gesture off.
    bool mayInterrupt(double seconds = 0) const;
    // Ends all fingers, as when the application leaves the screen.
    void cancelAll();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
