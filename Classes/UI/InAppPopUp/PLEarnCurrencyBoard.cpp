#include "PLEarnCurrencyBoard.h"

#include "engine/NotBuiltYet.h"

PLEarnCurrencyBoard* PLEarnCurrencyBoard::getInstance() { NOT_BUILT_YET(); return nullptr; }
void PLEarnCurrencyBoard::setPositionByGridPoint(GridPoint) { NOT_BUILT_YET(); }
void PLEarnCurrencyBoard::updateLabelText() { NOT_BUILT_YET(); }
bool PLEarnCurrencyBoard::handleSingleTouchEvent(GridPoint, Point) { NOT_BUILT_YET(); return false; }
