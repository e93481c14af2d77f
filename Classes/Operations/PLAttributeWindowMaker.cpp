// The queue of a maker in the action window, its further places and the boost.
#include "PLAttributeWindow.h"

#include "engine/NotBuiltYet.h"

void PLAttributeWindow::renderOutputPanel() { NOT_BUILT_YET(); }
void PLAttributeWindow::updateBoostUpWindow() { NOT_BUILT_YET(); }
void PLAttributeWindow::outputSlotBuyPressed() { NOT_BUILT_YET(); }
void PLAttributeWindow::boostUpButtonPressed() { NOT_BUILT_YET(); }
