// What a finger has thrown and what slows down by itself, as lists and the map do. Its way follows from speed and time alone:
// one long frame takes it as far as many short ones.
#pragma once

#include "engine/Geometry.h"

class Throw {
public:
    // It loses so much of its speed for each point that it goes, and rests below the slowest one; in points a second.
    Throw(float braking, float slowest) : braking_(braking), slowest_(slowest) {}
    void start(Point speed) { speed_ = speed; }
    void stop() { speed_ = {}; }
    Point getSpeed() const { return speed_; }
    // Seconds until it rests, or leaves these bounds; none when it is beyond them, whichever way it goes.
    float timeWithin(Point place, Point low, Point high) const;
    // The way that it goes in this time.
    Point advance(float seconds);
    bool isOver() const { return fastest() <= slowest_; }

private:
    float fastest() const;
    float braking_, slowest_;
    Point speed_;
};
