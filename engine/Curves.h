// How eased changes run from 0 to 1; shared by actions and timelines.
#pragma once

#include <cmath>

namespace Curves {

// Ease in with a rate is t^rate, ease out t^(1/rate).
inline float power(float t, float exponent) { return t >= 1 ? 1 : std::pow(t, exponent); }

// Falls, and bounces three times, each time lower: parabolas of the same steepness.
inline float bounceOut(float t) {
    constexpr float STEEPNESS = 7.5625f, UNIT = 2.75f;
    struct Arc { float until, middle, floor; };
    constexpr Arc ARCS[] = {
        {1 / UNIT, 0, 0}, {2 / UNIT, 1.5f / UNIT, 0.75f}, {2.5f / UNIT, 2.25f / UNIT, 0.9375f}, {1, 2.625f / UNIT, 0.984375f}};
    for (const Arc& arc : ARCS)
        if (t < arc.until) return STEEPNESS * (t - arc.middle) * (t - arc.middle) + arc.floor;
    return 1;
}

}
