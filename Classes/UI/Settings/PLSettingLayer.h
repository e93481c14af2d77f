// The settings page.
#pragma once

#include "PLBasePopUp.h"

class PLSettingLayer : public PLBasePopUp {
public:
    static PLSettingLayer* getInstance();
    void removePopUp() override { removeFromParent(); }
};
