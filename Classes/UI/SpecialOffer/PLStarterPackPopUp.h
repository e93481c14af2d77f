// Sells the starter pack.
#pragma once

#include "PLBasePopUp.h"

class PLStarterPackPopUp : public PLBasePopUp {
public:
    static PLStarterPackPopUp* getInstance();
    void removePopUp() override { removeFromParent(); }
};
