#include "PLTrainStationLeaderboard.h"

#include "engine/NotBuiltYet.h"

PLTrainStationLeaderboard* PLTrainStationLeaderboard::getInstance() { NOT_BUILT_YET(); return nullptr; }
bool PLTrainStationLeaderboard::handleSingleTouchEvent(GridPoint, Point) { NOT_BUILT_YET(); return false; }
