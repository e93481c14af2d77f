#include "PLTimerWindow.h"

#include "engine/NotBuiltYet.h"

PLTimerWindow* PLTimerWindow::getInstance(Point, const std::string&, int) { NOT_BUILT_YET(); return nullptr; }
void PLTimerWindow::setWindowPosition(Point) { NOT_BUILT_YET(); }
