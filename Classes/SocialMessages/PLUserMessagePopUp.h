// Shows a message to the player.
#pragma once

#include "PLBasePopUp.h"

class PLUserMessageMeta;

class PLUserMessagePopUp : public PLBasePopUp {
public:
    static PLUserMessagePopUp* getInstance(PLUserMessageMeta* message, bool startUp);
    void removePopUp() override { removeFromParent(); }
};
