// A boxed number.
#pragma once

#include "WTNumber.h"

#include <cstdint>

// Holds a signed 32-bit whole number under class id INT.
class WTInt final : public WTNumber<std::int32_t, WTClassId::INT> {
public:
    using WTNumber::WTNumber;
};
