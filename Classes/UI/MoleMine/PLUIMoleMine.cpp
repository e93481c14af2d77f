#include "PLUIMoleMine.h"

#include "engine/NotBuiltYet.h"

bool PLUIMoleMine::confirmToucheOnMine(GridPoint, Point) { NOT_BUILT_YET(); return false; }
