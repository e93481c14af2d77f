// The buy price of a product in one currency.
#pragma once

#include "VGPrice.h"

class VGBuyBucket : public VGPrice {
public:
    using VGPrice::VGPrice;
};
