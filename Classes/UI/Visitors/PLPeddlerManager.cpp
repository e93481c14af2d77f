#include "PLPeddlerManager.h"

#include "engine/NotBuiltYet.h"

void PLPeddlerManager::loadPeddler() { NOT_BUILT_YET(); }
bool PLPeddlerManager::loadPeddlerFromServer(WTMap*) { NOT_BUILT_YET(); return true; }
