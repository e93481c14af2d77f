// A finger from its first contact to its end, and the interface of those who listen. Positions are design
// points. The same Touch object serves all phases of one finger.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"

#include <vector>

class Node;

class Touch : public Object {
public:
    static constexpr unsigned ALL = ~0U;
    // known: the last frame that its owner has looked at, if he taps on.
    Touch(int id, Point location, bool hasty = false, unsigned known = ALL);
    int getID() const { return id_; }
    Point getLocation() const { return location_; }
    Point getPreviousLocation() const { return previous_; }
    Point getStartLocation() const { return start_; }
    Point getDelta() const { return location_ - previous_; }
    // From the start to here, in points of a screen 640 high. Whoever tells a tap from a pull or a scroll asks
    // this, so that it takes the same way of the finger on every screen.
    Point getWay() const;
    static Point getWay(Point from, Point to);
    // So far a thumb rolls that taps, in these points; what goes further pulls, scrolls or turns a page.
    static constexpr float ROLLS = 11;
    // Within 30 of these points of its start, and not hasty: what presses a page or a whole panel, on which a finger may also swipe.
    bool isTap() const;
    // It came down where another tap has just pressed something, or on what has just opened by itself, before anybody can have
    // seen what is there now; or on what it stops. So it presses nothing (TapMemory::mayPress), but stays with whom it came
    // down on: nobody behind hears it.
    bool isHasty() const { return hasty_ || stops_; }
    // Whether its owner can have meant the node as it is now: it was on the screen like that for 0.3 s as the finger came down.
    // Whatever spends, throws away, sends away, restarts or leaves the farm asks this; menus do it for what is `deliberate`.
    // The button that the last tap pressed is known, too, to a finger that comes again so soon.
    bool hasSeen(const Node* node) const;
    // A tap has just pressed something in this place, and this one follows at the pace at which one empties a maker. It means the same
    // again, and nothing that costs and came there since the first of them: that its owner notices within about a second.
    bool tapsOn() const { return known_ != ALL; }
    // The frame in which it came down, or that of 0.15 s ago: so long a quick finger presses. Who presses the same again has seen it
    // since then.
    unsigned getTapFrame() const;
    // Whether what glides at this speed, in points of the window a second, is too fast to aim at. A finger that comes down on it
    // means "stop", whatever has come to lie there: whoever glides tells it so before others hear of it.
    static bool isTooFast(Point speed);
    void setStops() { stops_ = true; }
    bool stops() const { return stops_; }

    // What it did is told, or it scrolls: nothing more is to be concluded from it.
    void settle() { settled_ = true; }
    bool isSettled() const { return settled_; }

    // For the dispatcher: one step a frame; a finger that rests gets previous = location.
    void moveTo(Point location) { previous_ = location_; location_ = location; }

private:
    int id_;
    unsigned answers_, came_, known_;                 // the last frame that its owner has seen, and the one on the screen
    bool hasty_, stops_ = false, settled_ = false;
    Point start_, previous_, location_;
};

enum class TouchPhase { Began, Moved, Ended, Cancelled };

struct Event {
    TouchPhase phase = TouchPhase::Began;
};

// Implemented by nodes; the dispatcher finds the object to hold behind it.
class TouchDelegate {
public:
    virtual ~TouchDelegate() = default;
    // Targeted: a claimed touch (true) brings its later phases.
    virtual bool ccTouchBegan(Touch*, Event*) { return false; }
    virtual void ccTouchMoved(Touch*, Event*) {}
    virtual void ccTouchEnded(Touch*, Event*) {}
    virtual void ccTouchCancelled(Touch*, Event*) {}
    // Asked of those who swallow touches: whether the mouse wheel stays here too, with no finger to claim.
    virtual bool blocksWheel(Point) const { return false; }
    // Asked of everybody, in the order of touches: whether a list there scrolls by this step of the wheel. The factor is what it zooms.
    virtual bool scrollByWheel(Point, float) { return false; }
    // Multi-touch: all touches of one phase that nobody swallowed.
    virtual void ccTouchesBegan(const std::vector<Touch*>&, Event*) {}
    virtual void ccTouchesMoved(const std::vector<Touch*>&, Event*) {}
    virtual void ccTouchesEnded(const std::vector<Touch*>&, Event*) {}
    virtual void ccTouchesCancelled(const std::vector<Touch*>&, Event*) {}
};
