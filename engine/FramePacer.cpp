#include "engine/FramePacer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr double WAIT = 0.001;                    // by which a swap that waits is longer than others
constexpr double LATE = 0.001;                    // by which its end may be later than the refresh
constexpr int SURE = 4;                           // waits in a row
constexpr double AHEAD = 0.9;                     // of a period: the clock's while it looks for the screen's
constexpr double LEARNING = 1, LOOK = 0.25;       // seconds, at first and later
constexpr double SOON = 2, LONGEST_PAUSE = 60, RENEWAL = 300;

}

void FramePacer::letQueue(double until) {
    queues_ = until;
    row_ = 0;
}

double FramePacer::next(double interval, int rate, double began, double ended) {
    // A screen may change its rate without a word.
    if (interval != interval_ || rate != rate_ || ended > renewal_) {
        interval_ = interval;
        rate_ = rate;
        renewal_ = ended + RENEWAL;
        next_ = first_ = emptied_ = 0;
        // Rates are told without their fraction: 119 may be 119.88. A clock that is slower than the screen would miss refreshes.
        const double fastest = rate > 0 ? rate + 1 : 1.01 / interval;
        period_ = std::max(1.0, std::floor(fastest * interval + 1e-6)) / fastest;
        letQueue(ended + LEARNING);
    }
    const double since = ended - std::exchange(last_, ended);
    const bool looks = queues_ > 0 && ended > queues_ - LEARNING;
    // Who is late catches up, until the screen holds him.
    next_ = std::max(next_ + period_ * (looks ? AHEAD : 1), ended - 2 * period_);
    if (queues_ == 0) {
        if (work_ == 0) work_ = ended - began;
        row_ = ended - began > work_ + WAIT ? row_ + 1 : 0;
        if (row_ < SURE) return next_;
        const bool soon = ended - emptied_ < SOON;        // some frames need the time that a queue gives them
        letQueue(ended + (soon ? pause_ : LOOK));
        pause_ = soon ? std::min(2 * pause_, LONGEST_PAUSE) : std::max(pause_ / 2, LEARNING);
        return next_;
    }
    next_ = std::max(next_, ended);
    // The clock is ahead of the screen: swaps that end with the screen's period wait for refreshes, and others only have much to do.
    row_ = looks && std::abs(since - period_) < period_ / 25 ? row_ + 1 : 0;
    if (row_ >= SURE) {
        if (first_ == 0) first_ = ended;
        const double periods = std::floor((ended - first_) / period_ + 0.25);
        if (periods > 8) period_ = (ended - first_ - LATE) / periods;
    }
    if (ended < queues_ || (row_ < SURE && ended < queues_ + LOOK)) return next_;
    // The next refresh has its picture already. Without a frame until then, what a finger does is seen one refresh earlier.
    if (row_ >= SURE) next_ = ended + period_;
    emptied_ = ended;
    queues_ = work_ = 0;
    row_ = 0;
    return next_;
}
