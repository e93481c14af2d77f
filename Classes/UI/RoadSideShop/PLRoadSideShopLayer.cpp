#include "PLRoadSideShopLayer.h"

#include "engine/NotBuiltYet.h"

void PLRoadSideShopLayer::itemsSold(WTArray*) { NOT_BUILT_YET(); }
