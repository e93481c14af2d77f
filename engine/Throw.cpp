/*
 * Moves a throw whose speed decays exponentially, so way and time follow from closed formulas
 * instead of steps; the faster axis decides when both rest.
 */
#include "engine/Throw.h"

#include <algorithm>
#include <cmath>

float Throw::fastest() const { return std::max(std::abs(speed_.x), std::abs(speed_.y)); }

float Throw::timeWithin(Point place, Point low, Point high) const {
    if (isOver()) return 0;
    float time = std::log(fastest() / slowest_) / braking_;
    const auto leaves = [&](float at, float speed, float lowest, float highest) {
        if (at < lowest || at > highest) time = 0;
        if (time == 0 || speed == 0) return;
        // With braking 2 and speed 100, an edge 25 away costs half the speed and is reached after
        // ln 2 / 2, about 0.35 seconds. From 1 on, it is out of reach.
        const float lost = braking_ * ((speed > 0 ? highest : lowest) - at) / speed;        // of its speed, when it is there
        if (lost < 1) time = std::min(time, -std::log1p(-lost) / braking_);
    };
    leaves(place.x, speed_.x, low.x, high.x);
    leaves(place.y, speed_.y, low.y, high.y);
    return time;
}

Point Throw::advance(float seconds) {
    if (isOver()) {
        stop();
        return {};
    }
    // Never below the share at which it rests, so a long frame does not overshoot.
    const float end = slowest_ / fastest(), left = std::max(std::exp(-braking_ * seconds), end);
    const Point way = speed_ * ((1 - left) / braking_);
    speed_ = left > end * 1.0001f ? speed_ * left : Point{};       // of numbers that were rounded on their way here
    return way;
}
