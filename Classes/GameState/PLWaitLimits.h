// A device's clock that was ahead, and is right again, leaves times of the future in the own game. What lay before or after
// the moment at which the game was left lies as far before or after now. Where nobody knows that moment, what began
// later than now begins now, and what is expected later than ever is there. So nobody waits longer than usual, and no
// offer runs longer than it should.
#pragma once

#include <cstdint>

class PLWaitLimits {
public:
    // Settings: what the clock showed when the game was left, and whether that can have been right. Only the app that was
    // left can tell: for a newer one, built later, many a time that was right lies too far back.
    static constexpr const char* LEFT_AT = "suspendtime";
    static constexpr const char* WAS_TIME_KNOWN = "suspendtimeknown";

    // The caller has the settings written.
    static void noteTime();
    static void noteLeaving();
    static void apply();                              // before the views read the clock
    // A time of the own game as it should be. `longest`: how far it may lie ahead.
    static std::int64_t getRightTime(std::int64_t time, std::int64_t longest = 0);
    // The same for the start of what ends by itself: it also goes on when it began while the clock was years back.
    static std::int64_t getRightStart(std::int64_t start);
};
