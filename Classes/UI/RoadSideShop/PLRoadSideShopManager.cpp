#include "PLRoadSideShopManager.h"

#include "engine/NotBuiltYet.h"

void PLRoadSideShopManager::showBlinkNotificationOnshop() { NOT_BUILT_YET(); }
