#include "PLNeighborActionManager.h"

#include "engine/NotBuiltYet.h"

void PLNeighborActionManager::applyHelpActions() { NOT_BUILT_YET(); }
