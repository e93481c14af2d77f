#include "PLGameRestartManager.h"

#include "engine/NotBuiltYet.h"

PLGameRestartManager* PLGameRestartManager::getSharedInstance(bool) {
    static Ref<PLGameRestartManager> shared = makeRef<PLGameRestartManager>();
    return shared;
}
void PLGameRestartManager::gameShouldNotRestartOnResume() { NOT_BUILT_YET(); }
void PLGameRestartManager::gameCanRestartOnResume() { NOT_BUILT_YET(); }
int PLGameRestartManager::getIsGameRestartable() { NOT_BUILT_YET(); return 0; }
void PLGameRestartManager::resetGameRestartCounter() { NOT_BUILT_YET(); }
void PLGameRestartManager::removeAllDelegates() { NOT_BUILT_YET(); }
void PLGameRestartManager::requestServerForSocialUpdate() { NOT_BUILT_YET(); }
void PLGameRestartManager::restartGame(float) { NOT_BUILT_YET(); }
