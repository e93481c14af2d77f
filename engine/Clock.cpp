#include "engine/Clock.h"

#include <cmath>
#include <mutex>

namespace {

// Where pinned clocks start; any moment will do, as long as it is always the same.
constexpr double PINNED_MONOTONIC = 1000;

struct ClockState {
    std::mutex mutex;
    bool pinned = false;
    double wall = 0, monotonic = 0;   // while pinned
    double offset = 0;                // of the wall clock while it runs
};

// Lives to the end of the process, for each line of the log asks for the time.
ClockState& clockState() {
    static ClockState& instance = *new ClockState;
    return instance;
}

double read(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

}

std::int64_t Clock::now() { return static_cast<std::int64_t>(std::floor(nowExact())); }

double Clock::nowExact() {
    ClockState& s = clockState();
    const std::lock_guard lock(s.mutex);
    return s.pinned ? s.wall : read(CLOCK_REALTIME) + s.offset;
}

double Clock::monotonic() {
    ClockState& s = clockState();
    const std::lock_guard lock(s.mutex);
    return s.pinned ? s.monotonic : read(CLOCK_BOOTTIME);
}

void Clock::pin(double epochSeconds) {
    ClockState& s = clockState();
    const std::lock_guard lock(s.mutex);
    if (!s.pinned) s.monotonic = PINNED_MONOTONIC;
    s.pinned = true;
    s.wall = epochSeconds;
}

void Clock::unpin() {
    ClockState& s = clockState();
    const std::lock_guard lock(s.mutex);
    s.pinned = false;
    s.offset = 0;
}

void Clock::advance(double seconds) {
    ClockState& s = clockState();
    const std::lock_guard lock(s.mutex);
    if (!s.pinned || seconds <= 0) return;
    s.wall += seconds;
    s.monotonic += seconds;
}

void Clock::setWallClock(double epochSeconds) {
    ClockState& s = clockState();
    const std::lock_guard lock(s.mutex);
    if (s.pinned) s.wall = epochSeconds;
    else s.offset = epochSeconds - read(CLOCK_REALTIME);
}
