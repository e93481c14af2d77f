// Hands touches to those who registered: targeted handlers by priority, lower first, among equals the
// later registration first; then the multi-touch handlers with what nobody swallowed. It does not look at
// visibility: handlers do that themselves in ccTouchBegan.
#pragma once

#include "engine/Touch.h"

#include <memory>

class Node;
class TouchDispatcher {
public:
    TouchDispatcher();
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

    // A quick finger often taps twice, and the second tap must not press what the first one put or uncovered under it. A tap that
    // opened or closed something is known by itself; what else it pressed is told here. The same button may be pressed at any
    // speed, null never, and nothing by a finger that stops what glides. What costs asks Touch::hasSeen too.
    // Who has paid and taps on pays on, as for one field after another (Touch::tapsOn).
    void pressed(const Touch* touch, const Node* button, bool paid = false);
    bool mayPress(const Touch* touch, const Node* button) const;
    bool wasPressedLast(const Node* button) const;
    // The buttons of a menu that leaves come back as others.
    void forgetButtonsOf(const Node* menu);
    // Whatever covers the farm tells that it opens. Where no tap asked for it, nobody has seen it yet: every finger that comes
    // down within 0.3 s of the first frame that shows it is hasty.
    void opens();
    // The same for what no tap can have asked for, though one may just have closed what lay before it.
    void opensByItself();

    // Input of the window and of tests, in design points; moves are merged and dispatched once a frame.
    void inject(TouchPhase phase, int id, float x, float y);
    void dispatchPending();
    // A step of the mouse wheel: seen by multi-touch handlers as two fingers that move apart or together, unless
    // something lies over them there.
    void pinch(Point centre, float factor);
    // From now on only handlers in this tree hear fingers, and the wheel is nobody's; all that are down end first. Null:
    // everybody hears them again.
    void confineTo(const Node* tree);
    // No finger is down. What comes by itself and can wait asks this first, and again later: so it cuts nobody's gesture off.
    bool mayInterrupt() const;
    // Ends all fingers, as when the application leaves the screen.
    void cancelAll();

private:
    friend class LateAnswer;
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

// What opens while this lives answers a tap of a moment ago, as that of a building that bounces first.
class LateAnswer {
public:
    LateAnswer();
    ~LateAnswer();
    LateAnswer(const LateAnswer&) = delete;
    LateAnswer& operator=(const LateAnswer&) = delete;
};
