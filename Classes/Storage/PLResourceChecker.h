// Checks whether the player has what something needs, and offers the rest.
#pragma once

#include "PLLayer.h"
#include "WTObject.h"

#include <string>

class WTMap;

class PLResourceChecker : public WTObject {
public:
    explicit PLResourceChecker(PLLayer* layer) : layer_(layer) {}
    bool checkResourcesAvailablity(const std::string& key, int count, const std::string& message);
    bool canPurchaseItemWithPrice(int price, int currency, bool a, bool b);
    bool canPurchaseItemWithTicketCost(const WTMap* tickets, bool a, bool b);
    void performPurchaseActionWithPrice(int price, int currency, const std::string& event, bool shop);
    void performPurchaseActionWithTicketCost(const WTMap* tickets, const std::string& event, bool shop);

private:
    Ref<PLLayer> layer_;
};
