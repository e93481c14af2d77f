#include "PLOfferPackManager.h"

#include "engine/NotBuiltYet.h"

void PLOfferPackManager::loadOfferPackModelFromServer(WTMap*) { NOT_BUILT_YET(); }
bool PLOfferPackManager::shouldShowOfferPack() { NOT_BUILT_YET(); return false; }
void PLOfferPackManager::showOfferPackPopUp() { NOT_BUILT_YET(); }
std::int64_t PLOfferPackManager::getPackageRemainingTime() { NOT_BUILT_YET(); return 0; }
