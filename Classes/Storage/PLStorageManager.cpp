/*
 * Holds the one shared manager of the silo and finds its goods through the current farm on each
 * call, keeping no list of its own.
 */
#include "PLStorageManager.h"

#include "Game.h"
#include "PLFarmManager.h"
#include "PLGameState.h"

static Ref<PLStorageManager> theStorageManager;

PLStorageManager* PLStorageManager::sharedStorageManager(bool create) {
    if (!theStorageManager && create) theStorageManager = makeRef<PLStorageManager>();
    return theStorageManager;
}

void PLStorageManager::releaseShared() { theStorageManager = nullptr; }

// Null while there is no farm manager or no current farm.
WTArray* PLStorageManager::getStorageObjects() const {
    const PLFarmManager* farms = game()->getFarmManager();
    return farms && farms->getCurrentFarm() ? farms->getCurrentFarm()->getSilos() : nullptr;
}
