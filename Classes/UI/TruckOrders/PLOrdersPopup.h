// The truck orders, opened from the board.
#pragma once

#include "PLBasePopUp.h"

class PLOrdersPopup : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLOrdersPopup* sharedOrderPopup();
};
