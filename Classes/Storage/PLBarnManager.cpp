#include "PLBarnManager.h"

#include "PLFarmManager.h"
#include "PLGameState.h"

static Ref<PLBarnManager> shared;

PLBarnManager* PLBarnManager::sharedBarnManager(bool create) {
    if (!shared && create) shared = makeRef<PLBarnManager>();
    return shared;
}

void PLBarnManager::releaseShared() { shared = nullptr; }

WTArray* PLBarnManager::getStorageObjects() const {
    const PLFarmManager* farms = PLGameState::sharedGameState(true)->getFarmManager();
    return farms && farms->getCurrentFarm() ? farms->getCurrentFarm()->getBarns() : nullptr;
}
