// The flying picture of a reward.
#pragma once

#include "engine/Sprite.h"

#include <string>

class PLBezierEffectControlLayer;

class PLUIStar : public Sprite {
public:
    // A missing picture still flies and lands, unseen: the counter waits for it.
    PLUIStar(const std::string& picture, PLBezierEffectControlLayer* controller);
    ~PLUIStar() override;
    void applyBezierEffect(Point start, Point end, float duration, float delay);
    void bezierEffectCallback();
    // Still where it was earned, so that the next one from there waits a moment.
    bool isStarting() const { return state_ != State::Flying; }
    bool isResting() const { return state_ == State::Resting; }          // there for the player to read
    // What it and its number cover in the parent's space while it rests.
    Rect getRestingArea() const;

private:
    Ref<PLBezierEffectControlLayer> controller_;
    void leave() { state_ = State::Flying; }
    enum class State { Waiting, Resting, Flying } state_ = State::Waiting;
};
