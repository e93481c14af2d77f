// The makers' other game.
#pragma once

#include "PLBasePopUp.h"

class PLAdGamePopUp : public PLBasePopUp {
public:
    static PLAdGamePopUp* getInstance();
    void removePopUp() override { removeFromParent(); }
};
