#include "PLNpcVisitorManager.h"

#include "engine/NotBuiltYet.h"

void PLNpcVisitorManager::loadNPCs() { NOT_BUILT_YET(); }
bool PLNpcVisitorManager::loadArrayFromServer(WTArray*) { NOT_BUILT_YET(); return true; }
