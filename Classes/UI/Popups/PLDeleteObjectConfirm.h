// Asks before an object is deleted for good.
#pragma once

#include "PLBasePopUp.h"

class Texture;

class PLDeleteObjectConfirm : public PLBasePopUp {
public:
    static PLDeleteObjectConfirm* getInstance(Texture* picture);
    void removePopUp() override { removeFromParent(); }
};
