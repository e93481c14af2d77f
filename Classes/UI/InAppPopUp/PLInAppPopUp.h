// The currency store.
#pragma once

#include "PLBasePopUp.h"
#include "PLTypes.h"

class PLInAppPopUp : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLInAppPopUp* getInstance(kGPremiumItemType type);
};
