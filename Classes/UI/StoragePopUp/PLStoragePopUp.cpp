#include "PLStoragePopUp.h"

#include "engine/NotBuiltYet.h"

PLStoragePopUp* PLStoragePopUp::getInstance(int, bool) { NOT_BUILT_YET(); return nullptr; }
