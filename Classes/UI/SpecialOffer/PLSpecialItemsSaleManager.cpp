#include "PLSpecialItemsSaleManager.h"

#include "engine/NotBuiltYet.h"

PLItemSaleModel* PLSpecialItemsSaleManager::checkAndGetActiveSaleItemData(bool) { NOT_BUILT_YET(); return nullptr; }
void PLSpecialItemsSaleManager::checkIfSpecialItemSaleAvailable() { NOT_BUILT_YET(); }
void PLSpecialItemsSaleManager::loadModelFromServer(WTArray*) { NOT_BUILT_YET(); }
