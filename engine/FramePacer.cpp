#include "engine/FramePacer.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

constexpr double WAIT = 0.001;                    // by which swaps take longer when they begin to wait
constexpr double EVEN = 0.002;                    // by which refreshes seem to differ, for threads wake late
constexpr double BACK = 0.6, GENTLY = 0.03;       // of a refresh: in all, and with each frame
constexpr double FASTER = 0.00001;                // by which the clock's gain grows with each frame
constexpr double MOST_KNOWN = 64;                 // swaps of which the usual one is an average
constexpr double FORGOTTEN = 0.0003;              // of it with each frame that teaches nothing
constexpr double SHORTEST_PAUSE = 1, LONGEST_PAUSE = 300;

// As many refreshes as fit into the interval, by a clock that is a little too fast: rates are told without their fraction.
// One that is told too low would only slow the game down.
double getShortest(double interval, int rate) {
    const double fastest = std::max(rate + 1.25, 1.01 / interval);
    return std::floor(fastest * interval) / fastest;
}

}

double FramePacer::next(double interval, int rate, double began, double ended) {
    const double swap = ended - began, step = ended - last_;
    measure(swap, step);
    last_ = ended;
    if (back_ > 0 && step > 1.5 * period_ && swap > period_ / 2) {
        // That lost a refresh. Where each swap waits until its own picture is seen, it always does.
        back_ = 0;
        pause_ = std::min(2 * pause_, LONGEST_PAUSE);
        again_ = ended + pause_;
    } else if (ended > again_ && waits()) {
        goBack(ended);
    }
    const double later = std::min(back_, GENTLY * period_);
    back_ -= later;
    if (later == 0) period_ = std::max(period_ * (1 - (faster_ += FASTER)), getShortest(interval, rate));
    else if (back_ == 0) pause_ = std::max(pause_ / 2, SHORTEST_PAUSE);
    next_ = std::max(next_ + period_ + later, ended - period_);
    return next_;
}

void FramePacer::measure(double swap, double step) {
    recent_ += (swap - recent_) / 8;
    // Only frames that the clock held back tell how long a swap takes by itself: in a full queue all wait, and if that looked
    // usual, it would stay full.
    if (next_ <= last_) usual_ *= 1 - FORGOTTEN;
    else if (back_ == 0) usual_ += (swap - usual_) / (known_ = std::min(known_ + 1, MOST_KNOWN));
    std::rotate(steps_.begin(), steps_.begin() + 1, steps_.end());
    steps_.back() = back_ > 0 ? 0 : step;
}

// Those that wait end with the screen's refreshes. A single step between two is no measure.
bool FramePacer::waits() const {
    const auto [least, most] = std::minmax_element(steps_.begin(), steps_.end());
    return recent_ > usual_ + WAIT && *least > 0 && *most - *least < EVEN;
}

void FramePacer::goBack(double now) {
    // Rather too short than too long: a clock that is slower than the screen misses refreshes.
    const auto [least, most] = std::minmax_element(steps_.begin(), steps_.end());
    const double all = std::accumulate(steps_.begin(), steps_.end(), 0.0) - (*most - *least) / 2;
    period_ = all / static_cast<double>(steps_.size());
    faster_ = 0;
    back_ = recent_ - usual_ + BACK * period_;
    next_ = std::max(next_, now - period_);       // from where this frame really began, which may have been late
}
