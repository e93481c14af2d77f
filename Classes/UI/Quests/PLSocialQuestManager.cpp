#include "PLSocialQuestManager.h"

#include "engine/NotBuiltYet.h"

void PLSocialQuestManager::checkAndShowAcheivementNotification(float) { NOT_BUILT_YET(); }
