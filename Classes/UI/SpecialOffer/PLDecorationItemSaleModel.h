// A decoration's sale price.
#pragma once

#include "WTObject.h"

#include <string>

class PLDecorationItemSaleModel : public WTObject {
public:
    std::string getMetaKey();
    int getDiscountedPrice();
    int getDiscountRate();
};
