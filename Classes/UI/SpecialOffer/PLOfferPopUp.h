// Sells the offer pack.
#pragma once

#include "PLBasePopUp.h"

class PLOfferPopUp : public PLBasePopUp {
public:
    static PLOfferPopUp* getInstance();
    void removePopUp() override { removeFromParent(); }
};
