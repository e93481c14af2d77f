/*
 * Turns boxed values into plain ones by asking the box for its class id and reading its bytes as
 * the matching type. Null and boxes of other kinds give the caller's fallback. Reals on their way
 * to whole numbers pass through whole(), which keeps the cast within range.
 */
#include "WTConversion.h"

#include "WTObject.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

// The pointer carries no type, so T must be exactly what the box stores; each caller settles that
// by the class id first.
template <class T> T valueOf(const WTObject* box) { return *static_cast<const T*>(box->getDynValue()); }

}

// 3000000000 gives 2147483647; with least at 0, -5 gives 0.
int WTConversion::saturated(std::int64_t value, int least) {
    return static_cast<int>(std::clamp<std::int64_t>(value, least, std::numeric_limits<int>::max()));
}

// Nothing real comes near this limit, and below it two times can be added or taken from each other.
std::int64_t WTConversion::whole(double value) {
    constexpr double MOST = 0x1p61;
    // Not-a-number has to be caught first: clamp lets it through, and casting it to an integer is
    // undefined.
    return std::isnan(value) ? 0 : static_cast<std::int64_t>(std::clamp(value, -MOST, MOST));
}

std::int64_t WTConversion::discrete(const WTObject* value, std::int64_t fallback) {
    if (!value) return fallback;
    switch (value->getCID()) {
        case WTClassId::BOOL: return valueOf<bool>(value) ? 1 : 0;
        case WTClassId::SHORT: return valueOf<std::int16_t>(value);
        case WTClassId::INT: return valueOf<std::int32_t>(value);
        case WTClassId::INT_U: return valueOf<std::uint32_t>(value);
        case WTClassId::LONG:
        case WTClassId::LONG_LONG: return valueOf<std::int64_t>(value);
        case WTClassId::FLOAT: return whole(static_cast<double>(valueOf<float>(value)));
        case WTClassId::DOUBLE: return whole(valueOf<double>(value));
        default: return fallback;
    }
}

double WTConversion::real(const WTObject* value, double fallback) {
    if (!value) return fallback;
    if (value->getCID() == WTClassId::FLOAT) return static_cast<double>(valueOf<float>(value));
    if (value->getCID() == WTClassId::DOUBLE) return valueOf<double>(value);
    // Relies on the ids from BOOL to LONG_LONG being one run of whole-number boxes. An id within
    // it that discrete() does not know would give 0, not the fallback.
    if (value->getCID() < WTClassId::BOOL || value->getCID() > WTClassId::LONG_LONG) return fallback;
    // Beyond 2 to the power of 53 a double cannot hold every whole number: 9007199254740993
    // becomes 9007199254740992.
    return static_cast<double>(discrete(value, 0));
}

std::string WTConversion::text(const WTObject* value, std::string_view fallback) {
    return value && value->getCID() == WTClassId::STRING ? valueOf<std::string>(value) : std::string(fallback);
}
