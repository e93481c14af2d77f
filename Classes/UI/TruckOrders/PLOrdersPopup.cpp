#include "PLOrdersPopup.h"

#include "engine/NotBuiltYet.h"

PLOrdersPopup* PLOrdersPopup::sharedOrderPopup() { NOT_BUILT_YET(); return nullptr; }
