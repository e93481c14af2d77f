#include "PLUIRoadsideShop.h"

#include "engine/NotBuiltYet.h"

void PLUIRoadsideShop::itemsSoldedNotification(WTArray*) { NOT_BUILT_YET(); }
