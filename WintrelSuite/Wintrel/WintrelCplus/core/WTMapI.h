// Objects by number.
#pragma once

#include "WTKeyed.h"

class WTMapI : public WTKeyed<int> {
public:
    int getCID() const override { return WTClassId::MAP_I; }
};
