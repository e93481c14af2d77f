/*
 * Reads the number at the front of a text in one of two ways. While its digits fit exactly into a
 * double and the power of ten lies within the table, a single multiplication or division gives the
 * nearest value. Otherwise the characters found go through a stream with the classic locale. The
 * float version reads a double first and narrows it.
 */
#include "engine/Number.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <locale>
#include <sstream>
#include <string>

namespace {

// Both are exact, so that one multiplication or division rounds as it should.
constexpr std::uint64_t WHOLE = std::uint64_t{1} << 53;
constexpr double POWERS[] = {1e0, 1e1, 1e2, 1e3, 1e4, 1e5, 1e6, 1e7, 1e8, 1e9, 1e10, 1e11,
                             1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19, 1e20, 1e21, 1e22};
constexpr int HIGHEST = static_cast<int>(std::size(POWERS)) - 1;

}

std::size_t readNumber(std::string_view text, double& value) {
    std::size_t at = 0, digits = 0;
    const auto isDigit = [&text](std::size_t place) { return place < text.size() && text[place] >= '0' && text[place] <= '9'; };
    const bool negative = text.starts_with('-');
    at += negative;
    std::uint64_t mantissa = 0;
    bool exact = true;
    int power = 0;
    const auto take = [&](int step) {
        for (; isDigit(at); ++at, ++digits) {
            // WHOLE / 10 is 900719925474099, so a mantissa below it stays under 2^53 with one more
            // digit. Once a digit is refused, the rest are only counted.
            exact = exact && mantissa < WHOLE / 10;
            if (!exact) continue;
            mantissa = mantissa * 10 + static_cast<std::uint64_t>(text[at] - '0');
            // "12.34" ends with mantissa 1234 and power -2.
            power -= step;
        }
    };
    take(0);
    // "5." takes the dot along, ".5" is a number, a lone "." is none.
    if (at < text.size() && text[at] == '.' && (digits > 0 || isDigit(at + 1))) {
        ++at;
        take(1);
    }
    if (digits == 0) return 0;
    if (at < text.size() && (text[at] == 'e' || text[at] == 'E')) {
        const bool sign = at + 1 < text.size() && (text[at + 1] == '-' || text[at + 1] == '+');
        std::size_t end = at + 1 + sign;
        int exponent = 0;
        for (; isDigit(end); ++end) exponent = std::min(exponent * 10 + text[end] - '0', 100000);
        // Without digits, end - 1 is the sign or the letter itself: "5em" takes one character.
        if (isDigit(end - 1)) {                       // else the letter belongs to what follows
            power += text[at + 1] == '-' ? -exponent : exponent;
            at = end;
        }
    }
    if (exact && power >= -HIGHEST && power <= HIGHEST) {
        const auto whole = static_cast<double>(mantissa);
        const double read = power < 0 ? whole / POWERS[-power] : whole * POWERS[power];
        value = negative ? -read : read;
        return at;
    }
    std::istringstream stream{std::string(text.substr(0, at))};
    stream.imbue(std::locale::classic());
    stream >> value;
    constexpr double HIGHEST_DOUBLE = std::numeric_limits<double>::max();
    value = std::clamp(value, -HIGHEST_DOUBLE, HIGHEST_DOUBLE);        // the phone's library reads what is higher as infinite
    return at;
}

std::size_t readNumber(std::string_view text, float& value) {
    constexpr double HIGHEST_FLOAT = std::numeric_limits<float>::max();
    double read = 0;
    const std::size_t length = readNumber(text, read);
    // Clamped first, for casting a double beyond the range of float is undefined: 1e39 gives the
    // highest float.
    if (length > 0) value = static_cast<float>(std::clamp(read, -HIGHEST_FLOAT, HIGHEST_FLOAT));
    return length;
}
