// The ranks of the timed event.
#pragma once

#include "PLBasePopUp.h"

class PLEventLeaderBoardPopUp : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLEventLeaderBoardPopUp* getInstance();
};
