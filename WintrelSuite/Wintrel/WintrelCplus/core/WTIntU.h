// A boxed number that is never negative.
#pragma once

#include "WTNumber.h"

#include <cstdint>

class WTIntU final : public WTNumber<std::uint32_t, WTClassId::INT_U> {
public:
    using WTNumber::WTNumber;
};
