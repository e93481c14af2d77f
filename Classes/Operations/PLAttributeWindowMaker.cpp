// The queue of a maker in the action window, its further places and the boost.
#include "PLAttributeWindow.h"

#include "PLUIObject.h"
#include "WTMap.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/NotBuiltYet.h"
#include "engine/Sprite.h"

void PLAttributeWindow::renderOutputPanel() { NOT_BUILT_YET(); }
void PLAttributeWindow::updateBoostUpWindow() { NOT_BUILT_YET(); }
void PLAttributeWindow::outputSlotBuyPressed() { NOT_BUILT_YET(); }
void PLAttributeWindow::boostUpButtonPressed() { NOT_BUILT_YET(); }
