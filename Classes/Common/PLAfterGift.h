// The second after the player was given something. A finger that tapped for it often taps once more, and must neither open nor
// buy what stands there next.
#pragma once

#include "engine/Clock.h"

class PLAfterGift {
public:
    void begin() { until_ = Clock::monotonic() + 1; }
    bool isOn() const { return Clock::monotonic() < until_; }

private:
    double until_ = 0;
};
