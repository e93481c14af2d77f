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

double FramePacer::next(double interval, int rate, double began, double ended) {
    // A screen may change its rate without a word.
    if (interval != interval_ || rate != rate_ || ended > renewal_) beginAnew(interval, rate, ended);
    const double sinceLast = ended - std::exchange(last_, ended);
    if (queueUntil_ > 0) learn(ended, sinceLast);
    else goOnAlone(ended, ended - began);
    return next_;
}

void FramePacer::beginAnew(double interval, int rate, double now) {
    interval_ = interval;
    rate_ = rate;
    renewal_ = now + RENEWAL;
    next_ = first_ = alone_ = 0;
    // Rates are told without their fraction: 119 may be 119.88.
    const double fastest = rate > 0 ? rate + 1 : 1.01 / interval;
    period_ = std::max(1.0, std::floor(fastest * interval + 1e-6)) / fastest;
    letQueue(now + LEARNING);
}

void FramePacer::letQueue(double until) {
    queueUntil_ = until;
    waits_ = 0;
}

void FramePacer::learn(double now, double sinceLast) {
    // Ahead of the screen each swap waits for it, and ends with its period. Others only have much to do.
    const bool looks = now > queueUntil_ - LEARNING;
    next_ = std::max(next_ + period_ * (looks ? AHEAD : 1), now);
    waits_ = looks && std::abs(sinceLast - period_) < period_ / 25 ? waits_ + 1 : 0;
    const bool sure = waits_ >= SURE;
    if (sure) {
        if (first_ == 0) first_ = now;
        const double periods = std::floor((now - first_) / period_ + 0.25);
        if (periods > 8) period_ = (now - first_ - LATE) / periods;
    }
    if (now < queueUntil_ || (!sure && now < queueUntil_ + LOOK)) return;
    if (sure) next_ = now + period_;              // the refresh before that has its picture already
    alone_ = now;
    queueUntil_ = swap_ = 0;
    waits_ = 0;
}

void FramePacer::goOnAlone(double now, double swap) {
    next_ = std::max(next_ + period_, now - 2 * period_);        // who is late catches up
    if (swap_ == 0) swap_ = swap;
    waits_ = swap > swap_ + WAIT ? waits_ + 1 : 0;
    if (waits_ < SURE) return;
    // Some frames need the time that a queue gives them, and some screens always let a swap wait.
    const bool soon = now - alone_ < SOON;
    letQueue(now + (soon ? pause_ : LOOK));
    pause_ = soon ? std::min(2 * pause_, LONGEST_PAUSE) : std::max(pause_ / 2, LEARNING);
}
