#include "PLStarterPackPopUp.h"

#include "engine/NotBuiltYet.h"

PLStarterPackPopUp* PLStarterPackPopUp::getInstance() { NOT_BUILT_YET(); return nullptr; }
