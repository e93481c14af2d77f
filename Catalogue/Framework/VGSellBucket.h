// The sell price of a product in one currency.
#pragma once

#include "VGPrice.h"

class VGSellBucket : public VGPrice {
public:
    using VGPrice::VGPrice;
};
