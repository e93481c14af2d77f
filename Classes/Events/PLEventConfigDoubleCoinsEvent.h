// Its rules.
#pragma once

#include "PLEventConfigBase.h"

class PLEventConfigDoubleCoinsEvent : public PLEventConfigBase {
public:
    int getCropReducingFactor();
};
