#include "PLUIMysteryBox.h"

#include "engine/NotBuiltYet.h"

void PLUIMysteryBox::handleTouch() { NOT_BUILT_YET(); }
