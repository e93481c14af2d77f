#include "PLTreeRevivalManager.h"

#include "engine/NotBuiltYet.h"

void PLTreeRevivalManager::displayHelpNotificationICons() { NOT_BUILT_YET(); }
PLHelpModel* PLTreeRevivalManager::getTreeRevivalModelByTreeObject(PLObject*) { NOT_BUILT_YET(); return nullptr; }
bool PLTreeRevivalManager::askForHelpForTree(PLObject*) { NOT_BUILT_YET(); return false; }
void PLTreeRevivalManager::reviveNeighborTree(PLObject*) { NOT_BUILT_YET(); }
void PLTreeRevivalManager::removeHelpRequiredTree(PLObject*, bool) { NOT_BUILT_YET(); }
PLUIObject* PLTreeRevivalManager::getTreeByCID(const std::string&) { NOT_BUILT_YET(); return nullptr; }
bool PLTreeRevivalManager::loadFromServer(WTArray*) { NOT_BUILT_YET(); return true; }
void PLTreeRevivalManager::handleServerUpdates(WTArray*) { NOT_BUILT_YET(); }
void PLTreeRevivalManager::gameStatePostSuccess() { NOT_BUILT_YET(); }
