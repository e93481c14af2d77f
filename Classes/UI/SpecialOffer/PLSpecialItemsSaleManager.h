// Sales of storage items.
#pragma once

#include "WTObject.h"

class PLItemSaleModel;
class WTArray;

class PLSpecialItemsSaleManager : public WTObject {
public:
    PLItemSaleModel* checkAndGetActiveSaleItemData(bool flag);
    void checkIfSpecialItemSaleAvailable();
    void loadModelFromServer(WTArray* sales);
};
