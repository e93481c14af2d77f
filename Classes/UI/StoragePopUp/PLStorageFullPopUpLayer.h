// Says that the barn or the silo is full.
#pragma once

#include "PLBasePopUp.h"

class PLStorageFullPopUpLayer : public PLBasePopUp {
public:
    static PLStorageFullPopUpLayer* getInstance(int storageType);
    void removePopUp() override { removeFromParent(); }
};
