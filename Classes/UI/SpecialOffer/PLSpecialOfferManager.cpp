#include "PLSpecialOfferManager.h"

#include "engine/NotBuiltYet.h"

void PLSpecialOfferManager::loadModelFromServer(WTArray*) { NOT_BUILT_YET(); }
