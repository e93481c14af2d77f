#include "PLDailyLoginManager.h"

#include "engine/NotBuiltYet.h"

bool PLDailyLoginManager::GetIsFreeBonusAvailed() { NOT_BUILT_YET(); return false; }
void PLDailyLoginManager::SetIsFreeBonusAvailed(bool) { NOT_BUILT_YET(); }
void PLDailyLoginManager::setIsDoubleSpinAwarded(bool) { NOT_BUILT_YET(); }
