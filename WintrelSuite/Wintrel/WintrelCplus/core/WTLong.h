// A boxed time in seconds.
#pragma once

#include "WTNumber.h"

#include <cstdint>

class WTLong final : public WTNumber<std::int64_t, WTClassId::LONG> {
public:
    using WTNumber::WTNumber;
};
