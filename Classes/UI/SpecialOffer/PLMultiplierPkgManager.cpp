#include "PLMultiplierPkgManager.h"

#include "engine/NotBuiltYet.h"

void PLMultiplierPkgManager::loadMultiPackModelFromServer(WTMap*) { NOT_BUILT_YET(); }
bool PLMultiplierPkgManager::shoulShowdMultiOfferPack() { NOT_BUILT_YET(); return false; }
void PLMultiplierPkgManager::showMultiplierPopUp() { NOT_BUILT_YET(); }
std::int64_t PLMultiplierPkgManager::getPackageRemainingTime() { NOT_BUILT_YET(); return 0; }
