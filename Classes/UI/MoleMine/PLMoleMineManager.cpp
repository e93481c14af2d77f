#include "PLMoleMineManager.h"

#include "engine/NotBuiltYet.h"

void PLMoleMineManager::loadMoleMine() { NOT_BUILT_YET(); }
void PLMoleMineManager::loadModelFromServer(WTMap*) { NOT_BUILT_YET(); }
void PLMoleMineManager::handleTouchOnMoleMine(Point) { NOT_BUILT_YET(); }
int PLMoleMineManager::getMoleMineUnlockLevel() { NOT_BUILT_YET(); return -1; }
void PLMoleMineManager::unlockMoleMine() { NOT_BUILT_YET(); }
