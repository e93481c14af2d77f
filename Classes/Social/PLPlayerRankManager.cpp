#include "PLPlayerRankManager.h"

#include "engine/NotBuiltYet.h"

bool PLPlayerRankManager::isCurrentUserTopper() { NOT_BUILT_YET(); return false; }
