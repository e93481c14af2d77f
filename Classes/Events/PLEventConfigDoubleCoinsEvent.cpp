#include "PLEventConfigDoubleCoinsEvent.h"

#include "engine/NotBuiltYet.h"

int PLEventConfigDoubleCoinsEvent::getCropReducingFactor() { NOT_BUILT_YET(); return 1; }
