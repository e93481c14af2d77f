// The open roadside shop.
#pragma once

#include "PLBasePopUp.h"

class WTArray;

class PLRoadSideShopLayer : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    void itemsSold(WTArray* soldItems);
};
