#include "engine/FramePacer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr double WAIT = 0.001;                    // a swap that takes longer waited for a refresh, and ended with it
constexpr double LATE = 0.001;                    // by which that end may be late
constexpr int SURE = 4;                           // waits in a row
constexpr double LEARNING = 1, SOON = 2, LONGEST_PAUSE = 60, RENEWAL = 300;

}

double FramePacer::next(double interval, int rate, double began, double ended) {
    // A screen may change its rate without a word.
    if (interval != interval_ || rate != rate_ || ended > renewal_) {
        interval_ = interval;
        rate_ = rate;
        renewal_ = ended + RENEWAL;
        queues_ = ended + LEARNING;
        next_ = first_ = tried_ = 0;
        // Rates are told without their fraction: 119 may be 119.88. A clock that is slower than the screen would miss refreshes.
        const double fastest = rate > 0 ? rate + 1 : 1.01 / interval;
        period_ = std::max(1.0, std::floor(fastest * interval + 1e-6)) / fastest;
    }
    // Who is late catches up, until the screen holds him.
    next_ = std::max(next_ + period_, ended - 2 * period_);
    if (ended - began < WAIT) return next_;
    next_ = std::max(next_, ended);
    // Only several waits of the same length tell of refreshes: a thread may have been held up, or the screen be slower than told.
    const double since = ended - std::exchange(last_, ended);
    row_ = std::abs(since - period_) < period_ / 25 ? row_ + 1 : 0;
    if (row_ < SURE) return next_;
    if (first_ == 0) first_ = ended;
    const double periods = std::floor((ended - first_) / period_ + 0.25);
    if (periods > 8) period_ = (ended - first_ - LATE) / periods;
    if (ended < queues_) return next_;
    if (ended - tried_ < SOON) {                  // some screens always wait, and some games need the time
        queues_ = ended + pause_;
        pause_ = std::min(2 * pause_, LONGEST_PAUSE);
        return next_;
    }
    // The next refresh has its picture already: without a frame until then, what a finger does is seen one refresh earlier.
    if (queues_ < tried_) pause_ = std::max(pause_ / 2, LEARNING);
    tried_ = ended;
    return next_ = ended + period_;
}
