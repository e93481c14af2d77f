#include "engine/Frames.h"

#include "engine/Clock.h"

#include <deque>

namespace {

constexpr double TO_ANSWER = 0.3, LONGEST = 1.5;          // seconds; nobody asks for more than the latter

unsigned nextFrame = 1;
// Since when the last ones were on the screen, one each. Never destroyed: what ends late may still ask.
std::deque<double>& frameTimes = *new std::deque<double>;

}

unsigned Frames::next() { return nextFrame; }

void Frames::count() {
    const double now = Clock::monotonic();
    frameTimes.push_back(now);
    ++nextFrame;
    while (frameTimes.size() > 1 && frameTimes[1] <= now - LONGEST) frameTimes.pop_front();
}

unsigned Frames::before(double seconds) {
    const double then = Clock::monotonic() - seconds;
    unsigned frame = nextFrame - 1;
    for (auto time = frameTimes.rbegin(); time != frameTimes.rend() && *time > then; ++time) --frame;
    return frame;
}

unsigned Frames::answerable() { return before(TO_ANSWER); }

void Frames::forgetTimes() { frameTimes.clear(); }
