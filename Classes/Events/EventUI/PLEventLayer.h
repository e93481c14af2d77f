// The event's popup.
#pragma once

#include "PLBasePopUp.h"

class PLEventManagerBase;

class PLEventLayer : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLEventLayer* getInstance(PLEventManagerBase* manager);
    void startEventTimer();
};
