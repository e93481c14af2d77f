// Reads a decimal number at the front of a text, in the same way on every device: the phone's standard library cannot
// read fractions with std::from_chars, and what else the C library has follows the device's language.
#pragma once

#include <string_view>

// Sets the nearest number that there is and returns how many characters it took: 0, and no change, without a number.
// Neither spaces nor "+" may stand before it.
std::size_t readNumber(std::string_view text, double& value);
std::size_t readNumber(std::string_view text, float& value);
