#include "PLEventLayer.h"

#include "engine/NotBuiltYet.h"

PLEventLayer* PLEventLayer::getInstance(PLEventManagerBase*) { NOT_BUILT_YET(); return nullptr; }
void PLEventLayer::startEventTimer() { NOT_BUILT_YET(); }
