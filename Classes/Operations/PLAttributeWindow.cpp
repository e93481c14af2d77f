#include "PLAttributeWindow.h"

#include "engine/NotBuiltYet.h"

PLAttributeWindow* PLAttributeWindow::getInstance(Point) { NOT_BUILT_YET(); return nullptr; }
void PLAttributeWindow::populateUI(Point, bool) { NOT_BUILT_YET(); }
void PLAttributeWindow::adjustPosition(bool) { NOT_BUILT_YET(); }
Point PLAttributeWindow::getPositionForComponent(int) { NOT_BUILT_YET(); return Point{}; }
bool PLAttributeWindow::isSpeedUpOptionAvailable() { NOT_BUILT_YET(); return false; }
