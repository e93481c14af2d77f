// Gift boxes and gift cards.
#pragma once

#include "WTObject.h"

class WTArray;

class PLGiftManager : public WTObject {
public:
    void placeAlreadyRecievedGiftBoxes();
    bool isAnyNewGiftCard();
    int getNewGiftCardCount();
    void addBlinkingSpriteOnPosition();
    void reloadGiftMeta();
    bool loadFromServer(WTArray* gifts);
    void handlePurchaseForPendingGift();
};
