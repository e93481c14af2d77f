#include "PLAwardManager.h"

#include "engine/NotBuiltYet.h"

bool PLAwardManager::loadAwardsFromServerArray(WTArray*, std::int64_t) { NOT_BUILT_YET(); return true; }
