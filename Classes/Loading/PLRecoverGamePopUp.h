// Asks for a recovery code.
#pragma once

#include "PLBasePopUp.h"

class PLRecoverGamePopUp : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLRecoverGamePopUp* getInstance(bool loading);
};
