#include "PLStarterPackManager.h"

#include "engine/NotBuiltYet.h"

void PLStarterPackManager::loadStarterPackModelFromServer(WTMap*) { NOT_BUILT_YET(); }
bool PLStarterPackManager::checkAndPersistStarterPackModel(int, int) { NOT_BUILT_YET(); return false; }
bool PLStarterPackManager::shouldShowStarterPack() { NOT_BUILT_YET(); return false; }
void PLStarterPackManager::showStarterPackPopUp() { NOT_BUILT_YET(); }
std::int64_t PLStarterPackManager::getPackageRemainingTime() { NOT_BUILT_YET(); return 0; }
