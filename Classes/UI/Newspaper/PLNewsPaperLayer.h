// The newspaper with other players' sales.
#pragma once

#include "PLBasePopUp.h"

class PLNewsPaperLayer : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLNewsPaperLayer* getInstance();
};
