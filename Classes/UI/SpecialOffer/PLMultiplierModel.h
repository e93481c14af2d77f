// The multiplier pack that is offered: from its purchase on, every experience point counts several times.
#pragma once

#include "PLPackModel.h"

class PLMultiplierModel : public PLPackModel {
public:
    PLMultiplierModel();
    int getMulitpierFactor() const { return static_cast<int>(numberOf("multiplier_factor")); }
    float getPackagePrice() const { return priceOf("price"); }
};
