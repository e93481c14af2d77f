// Takes a code and gives what it is good for.
#pragma once

#include "PLBasePopUp.h"

class PLRewardCodePopUp : public PLBasePopUp {
public:
    static PLRewardCodePopUp* getInstance();
    void removePopUp() override { removeFromParent(); }
};
