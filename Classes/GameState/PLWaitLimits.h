// A device's clock that was ahead, and is right again, leaves times of the future in the own game. Nobody waits longer
// for them than usual: what began later than now begins now, what is expected later than ever comes after its usual wait.
// An offer runs no longer than it should either, for the next one waits for its end.
// The mole mine, the mystery box and those who walk onto the farm see to it themselves.
#pragma once

class PLWaitLimits {
public:
    static void apply();                              // before the views read the clock
};
