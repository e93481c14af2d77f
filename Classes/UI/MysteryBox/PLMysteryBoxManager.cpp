#include "PLMysteryBoxManager.h"

#include "engine/NotBuiltYet.h"

bool PLMysteryBoxManager::loadModelFromServer(WTMap*) { NOT_BUILT_YET(); return true; }
void PLMysteryBoxManager::unscheduleAllSchedulers() { NOT_BUILT_YET(); }
void PLMysteryBoxManager::loadMetaFromServerJson() { NOT_BUILT_YET(); }
void PLMysteryBoxManager::checkAndRunScheduleForMysteryBox() { NOT_BUILT_YET(); }
