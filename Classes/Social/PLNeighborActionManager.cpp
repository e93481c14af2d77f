#include "PLNeighborActionManager.h"

#include "engine/NotBuiltYet.h"

void PLNeighborActionManager::applyHelpActions() { NOT_BUILT_YET(); }
void PLNeighborActionManager::updateHelpActionMap(const std::string&, int, const std::string&) { NOT_BUILT_YET(); }
