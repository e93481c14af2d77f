#include "PLSettingLayer.h"

#include "engine/NotBuiltYet.h"

PLSettingLayer* PLSettingLayer::getInstance() { NOT_BUILT_YET(); return nullptr; }
