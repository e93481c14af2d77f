#include "PLInAppPopUp.h"

#include "engine/NotBuiltYet.h"

PLInAppPopUp* PLInAppPopUp::getInstance(kGPremiumItemType) { NOT_BUILT_YET(); return nullptr; }
