#include "PLOrderTruck.h"

#include "engine/NotBuiltYet.h"

PLOrderTruck* PLOrderTruck::sharedInstance() { NOT_BUILT_YET(); return nullptr; }
void PLOrderTruck::setParentNode(Node*) { NOT_BUILT_YET(); }
void PLOrderTruck::resetTruckPosition(int) { NOT_BUILT_YET(); }
bool PLOrderTruck::getIsTruckAvailable() { NOT_BUILT_YET(); return false; }
GridPoint PLOrderTruck::getTruckStopPoint() { NOT_BUILT_YET(); return GridPoint{19, 14}; }
bool PLOrderTruck::handleSingleTouchEvent(GridPoint, Point) { NOT_BUILT_YET(); return false; }
void PLOrderTruck::postDataSuccess() { NOT_BUILT_YET(); }
