#include "PLStorageFullPopUpLayer.h"

#include "engine/NotBuiltYet.h"

PLStorageFullPopUpLayer* PLStorageFullPopUpLayer::getInstance(int) { NOT_BUILT_YET(); return nullptr; }
