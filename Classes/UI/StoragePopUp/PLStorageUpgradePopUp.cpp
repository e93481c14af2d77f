#include "PLStorageUpgradePopUp.h"

#include "engine/NotBuiltYet.h"

PLStorageUpgradePopUp* PLStorageUpgradePopUp::getInstance() { NOT_BUILT_YET(); return nullptr; }
void PLStorageUpgradePopUp::updateUiForStorageType(PLUIObject*, WTMap*) { NOT_BUILT_YET(); }
