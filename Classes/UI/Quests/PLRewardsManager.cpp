#include "PLRewardsManager.h"

#include "engine/NotBuiltYet.h"

void PLRewardsManager::checkAndAddStartUpPopUp(float) { NOT_BUILT_YET(); }
void PLRewardsManager::setDisplayStartUpRewards(bool) { NOT_BUILT_YET(); }
void PLRewardsManager::unschedualAllSelectors() { NOT_BUILT_YET(); }
