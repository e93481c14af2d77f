#include "PLUIPet.h"

#include "engine/NotBuiltYet.h"

bool PLUIPet::handleSingleTouchEvent(GridPoint, Point) { NOT_BUILT_YET(); return false; }
