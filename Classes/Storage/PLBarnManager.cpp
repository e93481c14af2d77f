/*
 * Keeps the one barn manager in a static reference and looks up the barns afresh at each call,
 * giving null while there is no farm manager or current farm.
 */
#include "PLBarnManager.h"

#include "Game.h"
#include "PLFarmManager.h"
#include "PLGameState.h"

static Ref<PLBarnManager> theBarnManager;

PLBarnManager* PLBarnManager::sharedBarnManager(bool create) {
    if (!theBarnManager && create) theBarnManager = makeRef<PLBarnManager>();
    return theBarnManager;
}

void PLBarnManager::releaseShared() { theBarnManager = nullptr; }

WTArray* PLBarnManager::getStorageObjects() const {
    const PLFarmManager* farms = game()->getFarmManager();
    return farms && farms->getCurrentFarm() ? farms->getCurrentFarm()->getBarns() : nullptr;
}
