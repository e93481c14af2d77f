// The tickets that the player holds.
#pragma once

#include "PLBasePopUp.h"

class PLTicketsPopUp : public PLBasePopUp {
public:
    static PLTicketsPopUp* getInstance();
    void removePopUp() override { removeFromParent(); }
};
