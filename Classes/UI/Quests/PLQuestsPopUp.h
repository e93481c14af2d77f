// The list of achievements.
#pragma once

#include "PLBasePopUp.h"

class PLQuestsPopUp : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLQuestsPopUp* getInstance();
};
