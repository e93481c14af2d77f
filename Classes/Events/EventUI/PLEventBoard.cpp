#include "PLEventBoard.h"

#include "engine/NotBuiltYet.h"

PLEventBoard* PLEventBoard::getInstance(const std::string&) { NOT_BUILT_YET(); return nullptr; }
bool PLEventBoard::handleSingleTouchEvent(GridPoint, Point) { NOT_BUILT_YET(); return false; }
void PLEventBoard::setEventAd(const std::string&) { NOT_BUILT_YET(); }
void PLEventBoard::hideEventAd() { NOT_BUILT_YET(); }
void PLEventBoard::setEventTrophy(bool) { NOT_BUILT_YET(); }
