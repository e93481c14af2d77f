#include "PLQuestManager.h"

#include "engine/NotBuiltYet.h"

void PLQuestManager::appendQuestItemsUptoCurrentLevel() { NOT_BUILT_YET(); }
int PLQuestManager::getFirstClaimableQuestIndex() { NOT_BUILT_YET(); return -1; }
void PLQuestManager::resetQuestState(int) { NOT_BUILT_YET(); }
void PLQuestManager::refreshMetaModelsForQuestManager() { NOT_BUILT_YET(); }
bool PLQuestManager::loadFromServer(WTArray*) { NOT_BUILT_YET(); return true; }
void PLQuestManager::populateSortedVGItems() { NOT_BUILT_YET(); }
void PLQuestManager::unscheduleAllSchedulers() { NOT_BUILT_YET(); }
void PLQuestManager::performQuestAction(int, const std::string&, int) { NOT_BUILT_YET(); }
int PLQuestManager::getCompletedAchievementsCount() { NOT_BUILT_YET(); return 0; }
