// Says that gems or coins do not suffice, and where to get more.
#pragma once

#include "PLBasePopUp.h"

class PLResourceNeededInfo;

class PLNotEnoughCurrencyPopUp : public PLBasePopUp {
public:
    static PLNotEnoughCurrencyPopUp* getInstance(const PLResourceNeededInfo* info);
    void removePopUp() override { removeFromParent(); }
};
