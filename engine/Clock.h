// The only source of time. Tests pin it and move it on themselves.
#pragma once

#include <cstdint>

class Clock {
public:
    // No time is later. What files and servers tell is held to it, so that nobody's sum of times wraps round.
    static constexpr std::int64_t LATEST = 100'000'000'000;

    // Seconds since the epoch, as the device's clock shows them.
    static std::int64_t now();
    // The same with fractions.
    static double nowExact();
    // Seconds since some fixed moment; never set back, counts while the device sleeps.
    static double monotonic();

    // From here on both clocks move only by advance() (and by the frames of the director).
    static void pin(double epochSeconds);
    static void unpin();
    static void advance(double seconds);
    // Moves the device's clock alone, as a player does who sets it forward.
    static void setWallClock(double epochSeconds);
};
