// A boxed truth value.
#pragma once

#include "WTNumber.h"

#include <cstdint>

class WTBool final : public WTNumber<bool, WTClassId::BOOL> {
public:
    using WTNumber::WTNumber;
};
