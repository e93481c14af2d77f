// What the barn or the silo holds.
#pragma once

#include "PLBasePopUp.h"

class PLStoragePopUp : public PLBasePopUp {
public:
    static PLStoragePopUp* getInstance(int storageType, bool playSound);
    void removePopUp() override { removeFromParent(); }
};
