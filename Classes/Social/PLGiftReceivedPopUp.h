// Tells of new gift cards.
#pragma once

#include "PLBasePopUp.h"

class PLGiftReceivedPopUp : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLGiftReceivedPopUp* getInstance(int count);
};
