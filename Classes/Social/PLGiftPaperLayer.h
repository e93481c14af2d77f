// The gift catalogue.
#pragma once

#include "PLBasePopUp.h"

class PLGiftPaperLayer : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLGiftPaperLayer* getInstance();
};
