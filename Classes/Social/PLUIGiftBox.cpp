#include "PLUIGiftBox.h"

#include "engine/NotBuiltYet.h"

void PLUIGiftBox::handleTouch() { NOT_BUILT_YET(); }
