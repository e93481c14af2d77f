// Sells the multiplier pack.
#pragma once

#include "PLBasePopUp.h"

class PLMutliplierOfferPopUp : public PLBasePopUp {
public:
    static PLMutliplierOfferPopUp* getInstance();
    void removePopUp() override { removeFromParent(); }
};
