#include "PLPetBowlManager.h"

#include "engine/NotBuiltYet.h"

bool PLPetBowlManager::loadPetsBowlsArrayFromServer(WTArray*) { NOT_BUILT_YET(); return true; }
