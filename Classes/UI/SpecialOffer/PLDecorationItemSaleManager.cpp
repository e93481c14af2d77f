#include "PLDecorationItemSaleManager.h"

#include "engine/NotBuiltYet.h"

bool PLDecorationItemSaleManager::isDecoSaleAvailable() { NOT_BUILT_YET(); return false; }
PLDecorationItemSaleModel* PLDecorationItemSaleManager::getPendingDecoSaleItem() { NOT_BUILT_YET(); return nullptr; }
void PLDecorationItemSaleManager::setPendingDecoSaleItem(PLDecorationItemSaleModel*) { NOT_BUILT_YET(); }
void PLDecorationItemSaleManager::invalidatePendingDecoSaleItem() { NOT_BUILT_YET(); }
PLDecorationItemSaleModel* PLDecorationItemSaleManager::getValidDecoSaleModelForKeyR(const std::string&, int) { NOT_BUILT_YET(); return nullptr; }
