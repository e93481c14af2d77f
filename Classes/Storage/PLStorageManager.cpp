#include "PLStorageManager.h"

#include "PLFarmManager.h"
#include "PLGameState.h"

static Ref<PLStorageManager> shared;

PLStorageManager* PLStorageManager::sharedStorageManager(bool create) {
    if (!shared && create) shared = makeRef<PLStorageManager>();
    return shared;
}

void PLStorageManager::releaseShared() { shared = nullptr; }

WTArray* PLStorageManager::getStorageObjects() const {
    const PLFarmManager* farms = PLGameState::sharedGameState(true)->getFarmManager();
    return farms && farms->getCurrentFarm() ? farms->getCurrentFarm()->getSilos() : nullptr;
}
