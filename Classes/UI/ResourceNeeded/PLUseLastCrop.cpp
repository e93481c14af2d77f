#include "PLUseLastCrop.h"

#include "engine/NotBuiltYet.h"

PLUseLastCrop* PLUseLastCrop::getInstance(const WTArray*, PLLayer*, const WTMap*, const std::string&) { NOT_BUILT_YET(); return nullptr; }
