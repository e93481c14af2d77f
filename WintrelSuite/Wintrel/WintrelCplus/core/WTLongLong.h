// A boxed whole number, as JSON brings it.
#pragma once

#include "WTNumber.h"

#include <cstdint>

class WTLongLong final : public WTNumber<std::int64_t, WTClassId::LONG_LONG> {
public:
    using WTNumber::WTNumber;
};
