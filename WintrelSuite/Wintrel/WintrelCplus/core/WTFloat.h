// A boxed real number.
#pragma once

#include "WTNumber.h"

#include <cstdint>

class WTFloat final : public WTNumber<float, WTClassId::FLOAT> {
public:
    using WTNumber::WTNumber;
};
