// A boxed 16-bit number.
#pragma once

#include "WTNumber.h"

#include <cstdint>

class WTShort final : public WTNumber<std::int16_t, WTClassId::SHORT> {
public:
    using WTNumber::WTNumber;
};
