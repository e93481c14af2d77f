// The truck orders of the player.
#pragma once

#include "WTObject.h"

class PLOrdersBoard;
class WTArray;
class WTMap;

class PLOrdersManager : public WTObject {
public:
    void updateOrdersBoard();
    WTMap* getFilledPosMapR();
    void addOrderToMapIfAvailable(WTMap* positions);
    bool loadArrayFromServer(WTArray* orders, bool flag);
    bool populateTruckOrder(WTMap* truck);
    void setPLOrdersBoard(PLOrdersBoard* board);
};
