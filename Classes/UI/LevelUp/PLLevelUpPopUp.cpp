#include "PLLevelUpPopUp.h"

#include "engine/NotBuiltYet.h"

PLLevelUpPopUp* PLLevelUpPopUp::getInstance(int, int) { NOT_BUILT_YET(); return nullptr; }
