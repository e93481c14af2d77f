#include "PLRacoon.h"

#include "engine/NotBuiltYet.h"

PLRacoon* PLRacoon::getInstance() { NOT_BUILT_YET(); return nullptr; }
void PLRacoon::setPositionByGridPoint(GridPoint) { NOT_BUILT_YET(); }
bool PLRacoon::handleSingleTouchEvent(GridPoint, Point) { NOT_BUILT_YET(); return false; }
