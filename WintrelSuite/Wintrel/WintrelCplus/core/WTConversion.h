// Reads a boxed value as the plain type that is asked for: one rule for all containers.
#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

class WTObject;

namespace WTConversion {
// Whole numbers of any box, reals cut towards zero; anything that is no number gives the default.
std::int64_t discrete(const WTObject* value, std::int64_t fallback);
double real(const WTObject* value, double fallback);
// Texts only: a number does not turn into its digits.
std::string text(const WTObject* value, std::string_view fallback);
// Cut towards zero and held within 64 bits; not a number gives 0.
std::int64_t whole(double value);
// What does not fit stays at the end that it passed.
int saturated(std::int64_t value, int least = std::numeric_limits<int>::min());
}
