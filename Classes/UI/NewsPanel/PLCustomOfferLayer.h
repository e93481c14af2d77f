// Offers and news.
#pragma once

#include "PLBasePopUp.h"

class PLCustomOfferLayer : public PLBasePopUp {
public:
    static PLCustomOfferLayer* getInstance();
    void removePopUp() override { removeFromParent(); }
};
