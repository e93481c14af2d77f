// How far apart in light two colours are, from 1 to 21, as WCAG counts it: who sees no red and green goes by that alone.
#pragma once

#include <cmath>

template <typename Color> double lightOf(const Color& color) {
    const auto part = [](int value) { return value <= 10 ? value / 255.0 / 12.92 : std::pow((value / 255.0 + 0.055) / 1.055, 2.4); };
    return 0.2126 * part(color.r) + 0.7152 * part(color.g) + 0.0722 * part(color.b) + 0.05;
}
template <typename Color> double contrastOf(const Color& one, const Color& other) {
    const double ratio = lightOf(one) / lightOf(other);
    return ratio < 1 ? 1 / ratio : ratio;
}
