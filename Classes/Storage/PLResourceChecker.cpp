#include "PLResourceChecker.h"

#include "engine/NotBuiltYet.h"

bool PLResourceChecker::checkResourcesAvailablity(const std::string&, int, const std::string&) { NOT_BUILT_YET(); return false; }
bool PLResourceChecker::canPurchaseItemWithPrice(int, int, bool, bool) { NOT_BUILT_YET(); return true; }
bool PLResourceChecker::canPurchaseItemWithTicketCost(const WTMap*, bool, bool) { NOT_BUILT_YET(); return true; }
void PLResourceChecker::performPurchaseActionWithPrice(int, int, const std::string&, bool) { NOT_BUILT_YET(); }
void PLResourceChecker::performPurchaseActionWithTicketCost(const WTMap*, const std::string&, bool) { NOT_BUILT_YET(); }
