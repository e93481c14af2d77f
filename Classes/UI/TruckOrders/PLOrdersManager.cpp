#include "PLOrdersManager.h"

#include "engine/NotBuiltYet.h"

void PLOrdersManager::updateOrdersBoard() { NOT_BUILT_YET(); }
WTMap* PLOrdersManager::getFilledPosMapR() { NOT_BUILT_YET(); return nullptr; }
void PLOrdersManager::addOrderToMapIfAvailable(WTMap*) { NOT_BUILT_YET(); }
bool PLOrdersManager::loadArrayFromServer(WTArray*, bool) { NOT_BUILT_YET(); return true; }
bool PLOrdersManager::populateTruckOrder(WTMap*) { NOT_BUILT_YET(); return true; }
void PLOrdersManager::setPLOrdersBoard(PLOrdersBoard*) { NOT_BUILT_YET(); }
