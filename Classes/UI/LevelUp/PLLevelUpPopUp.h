// Celebrates a new level with what it brings.
#pragma once

#include "PLBasePopUp.h"

class PLLevelUpPopUp : public PLBasePopUp {
public:
    static PLLevelUpPopUp* getInstance(int newLevel, int oldLevel);
    void removePopUp() override { removeFromParent(); }
};
