// Actions that change where a node stands and how large it is.
#include "engine/Action.h"

#include "engine/Node.h"

#include <cmath>

namespace {

// Ends exactly on its aim; eased actions may go beyond it on the way.
float between(float from, float to, float t) { return t == 1 ? to : from + (to - from) * t; }

// Each axis by itself, so both land exactly on their aim at t of 1.
Point between(Point from, Point to, float t) { return {between(from.x, to.x, t), between(from.y, to.y, t)}; }

class Move : public Action {
public:
    Move(float seconds, Point value, bool relative) : Action(seconds), value_(value), relative_(relative) {}
    Action* clone() const override { return createObject<Move>(duration_, value_, relative_); }
    // Only a relative move can be turned round without knowing where it began; a move to a fixed
    // place gives null.
    Action* reverse() const override { return relative_ ? createObject<Move>(duration_, value_ * -1, true) : nullptr; }
    void start(Node* node) override {
        Action::start(node);
        from_ = node->getPosition();
        // The aim is fixed here, and update() writes whole positions. Two moves running on one
        // node therefore don't add up: the one stepped later overrides the other.
        to_ = relative_ ? from_ + value_ : value_;
    }
    void update(float t) override { node_->setPosition(between(from_, to_, t)); }

private:
    Point value_, from_, to_;
    bool relative_;
};

class Bezier : public Action {
public:
    Bezier(float seconds, Point control1, Point control2, Point end)
        : Action(seconds), control1_(control1), control2_(control2), end_(end) {}
    Action* clone() const override { return createObject<Bezier>(duration_, control1_, control2_, end_); }
    void start(Node* node) override {
        Action::start(node);
        from_ = node->getPosition();
    }
    void update(float t) override {
        const float s = 1 - t;
        // The cubic Bézier formula, whose four weights add up to 1: at t of 0.5 they are 0.125,
        // 0.375, 0.375 and 0.125. At t of 1 only end_ is left.
        node_->setPosition(from_ * (s * s * s) + control1_ * (3 * s * s * t) + control2_ * (3 * s * t * t) + end_ * (t * t * t));
    }

private:
    Point from_, control1_, control2_, end_;
};

class Scale : public Action {
public:
    Scale(float seconds, Point value, bool relative) : Action(seconds), value_(value), relative_(relative) {}
    Action* clone() const override { return createObject<Scale>(duration_, value_, relative_); }
    Action* reverse() const override {
        // A factor of 0 has no reciprocal, so there is no way back from it.
        if (!relative_ || value_.x == 0 || value_.y == 0) return nullptr;
        return createObject<Scale>(duration_, Point{1 / value_.x, 1 / value_.y}, true);
    }
    void start(Node* node) override {
        Action::start(node);
        from_ = {node->getScaleX(), node->getScaleY()};
        // Relative values are factors: a node at 1 by 2, scaled by 3, ends at 3 by 6. The reverse
        // of that uses 1/3.
        to_ = relative_ ? Point{from_.x * value_.x, from_.y * value_.y} : value_;
    }
    void update(float t) override {
        const Point scale = between(from_, to_, t);
        // Nodes that limit their scale override the setter for both.
        if (scale.x == scale.y) return node_->setScale(scale.x);
        node_->setScaleX(scale.x);
        node_->setScaleY(scale.y);
    }

private:
    Point value_, from_, to_;
    bool relative_;
};

class Rotate : public Action {
public:
    Rotate(float seconds, float degrees, bool relative) : Action(seconds), degrees_(degrees), relative_(relative) {}
    Action* clone() const override { return createObject<Rotate>(duration_, degrees_, relative_); }
    Action* reverse() const override { return relative_ ? createObject<Rotate>(duration_, -degrees_, true) : nullptr; }
    void start(Node* node) override {
        Action::start(node);
        from_ = node->getRotation();
        // A relative turn is taken as it is, direction and full turns included: 350 by 20 ends at
        // 370.
        turn_ = degrees_;
        end_ = from_ + turn_;
        if (relative_) return;
        // Drops full turns the node has gathered, so 730 starts from 10. The sign stays: -370
        // becomes -10.
        from_ = std::fmod(from_, 360.0f);
        end_ = std::fmod(degrees_, 360.0f);
        // Full turns are meant as such; within one turn the shorter way is taken.
        turn_ = degrees_ - from_;
        // From 350 to 10 the difference is -340, which becomes 20, so the node passes 360 rather
        // than turning back. From 0 to 720 is more than one turn and stays 720.
        if (std::abs(turn_) <= 360) turn_ = std::remainder(turn_, 360.0f);
    }
    // The way may end on another number for the same angle, such as 370 for 10; the last update
    // sets end_, which is within one turn for absolute rotations.
    void update(float t) override { node_->setRotation(t == 1 ? end_ : from_ + turn_ * t); }

private:
    float degrees_, from_ = 0, turn_ = 0, end_ = 0;
    bool relative_;
};

}

Action* Act::moveTo(float seconds, Point to) { return createObject<Move>(seconds, to, false); }
Action* Act::moveBy(float seconds, Point by) { return createObject<Move>(seconds, by, true); }
// Equal values on both axes keep the two scales equal only at the end; on the way they differ if
// the node started with different ones.
Action* Act::scaleTo(float seconds, float scale) { return scaleTo(seconds, scale, scale); }
Action* Act::scaleTo(float seconds, float x, float y) { return createObject<Scale>(seconds, Point{x, y}, false); }
Action* Act::scaleBy(float seconds, float factor) { return createObject<Scale>(seconds, Point{factor, factor}, true); }
Action* Act::rotateTo(float seconds, float degrees) { return createObject<Rotate>(seconds, degrees, false); }
Action* Act::rotateBy(float seconds, float degrees) { return createObject<Rotate>(seconds, degrees, true); }
Action* Act::bezierTo(float seconds, Point control1, Point control2, Point end) {
    return createObject<Bezier>(seconds, control1, control2, end);
}
