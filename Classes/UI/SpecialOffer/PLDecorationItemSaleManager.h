// Sales of decorations.
#pragma once

#include "WTObject.h"

#include <string>

class PLDecorationItemSaleModel;

class PLDecorationItemSaleManager : public WTObject {
public:
    bool isDecoSaleAvailable();
    PLDecorationItemSaleModel* getPendingDecoSaleItem();
    void setPendingDecoSaleItem(PLDecorationItemSaleModel* sale);
    void invalidatePendingDecoSaleItem();
    PLDecorationItemSaleModel* getValidDecoSaleModelForKeyR(const std::string& key, int price);
};
