#include "PLNewsPanelManager.h"

#include "engine/NotBuiltYet.h"

void PLNewsPanelManager::performLanguageChangedTasks() { NOT_BUILT_YET(); }
void PLNewsPanelManager::populateUserRewardsData(WTArray*) { NOT_BUILT_YET(); }
void PLNewsPanelManager::populateNewsPanelData(WTMap*, int) { NOT_BUILT_YET(); }
void PLNewsPanelManager::checkAndRewardUserWithCode(OperationStatusDelegate*, const std::string&) { NOT_BUILT_YET(); }
WTArray* PLNewsPanelManager::getNewsData() { NOT_BUILT_YET(); return nullptr; }
WTArray* PLNewsPanelManager::getCommnunityData() { NOT_BUILT_YET(); return nullptr; }
void PLNewsPanelManager::cellClickCallBack(int) { NOT_BUILT_YET(); }
bool PLNewsPanelManager::isLikeProcessStarted() { NOT_BUILT_YET(); return false; }
bool PLNewsPanelManager::shouldShowNewsNotification() { NOT_BUILT_YET(); return false; }
void PLNewsPanelManager::updateNotificationStatus() { NOT_BUILT_YET(); }
