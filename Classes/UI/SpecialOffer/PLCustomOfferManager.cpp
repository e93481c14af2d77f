#include "PLCustomOfferManager.h"

#include "engine/NotBuiltYet.h"

void PLCustomOfferManager::populateOffersData(WTArray*, int) { NOT_BUILT_YET(); }
void PLCustomOfferManager::loadModelFromServer(WTMap*) { NOT_BUILT_YET(); }
bool PLCustomOfferManager::shouldShowOfferNotification() { NOT_BUILT_YET(); return false; }
void PLCustomOfferManager::checkAndPersistSalePackModel() { NOT_BUILT_YET(); }
bool PLCustomOfferManager::showLevelOfferForLevel(int) { NOT_BUILT_YET(); return false; }
