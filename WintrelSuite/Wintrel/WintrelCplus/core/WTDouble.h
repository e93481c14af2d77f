// A boxed real number, as JSON brings it.
#pragma once

#include "WTNumber.h"

#include <cstdint>

class WTDouble final : public WTNumber<double, WTClassId::DOUBLE> {
public:
    using WTNumber::WTNumber;
};
