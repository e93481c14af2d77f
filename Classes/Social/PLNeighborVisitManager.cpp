#include "PLNeighborVisitManager.h"

#include "engine/NotBuiltYet.h"

bool PLNeighborVisitManager::visitNeighbor(const std::string&) { NOT_BUILT_YET(); return false; }
void PLNeighborVisitManager::setIsFBFriend(bool) { NOT_BUILT_YET(); }
int PLNeighborVisitManager::getInternalMode() { NOT_BUILT_YET(); return 0; }
void PLNeighborVisitManager::postStateSuccessCb() { NOT_BUILT_YET(); }
void PLNeighborVisitManager::postSocialDataSuccessCb() { NOT_BUILT_YET(); }
void PLNeighborVisitManager::unschedualAllSelectors() { NOT_BUILT_YET(); }
void PLNeighborVisitManager::setUserStateChangedAtNeighbour(bool) { NOT_BUILT_YET(); }
bool PLNeighborVisitManager::shouldPostGameOnCrossStoragePopup() { NOT_BUILT_YET(); return false; }
Scene* PLNeighborVisitManager::getLoadingScene() { NOT_BUILT_YET(); return nullptr; }
void PLNeighborVisitManager::loadHome() { NOT_BUILT_YET(); }
void PLNeighborVisitManager::likeNeighborFarm() { NOT_BUILT_YET(); }
