// Asks before a locked box is opened.
#pragma once

#include "PLBasePopUp.h"

class PLMysteryBoxModel;

class PLMysteryBoxOpenConfirmationPopUp : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLMysteryBoxOpenConfirmationPopUp* getInstance(PLMysteryBoxModel* box, PLBasePopUp* unlockPopUp);
};
