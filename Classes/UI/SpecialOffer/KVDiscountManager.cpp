#include "KVDiscountManager.h"

#include "engine/NotBuiltYet.h"

void KVDiscountManager::loadStarterPackModelFromServer(WTMap*) { NOT_BUILT_YET(); }
