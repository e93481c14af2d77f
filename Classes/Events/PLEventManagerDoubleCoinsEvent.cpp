#include "PLEventManagerDoubleCoinsEvent.h"

#include "engine/NotBuiltYet.h"

bool PLEventManagerDoubleCoinsEvent::isCropEventActiveWithMetaId(const std::string&) { NOT_BUILT_YET(); return false; }
int PLEventManagerDoubleCoinsEvent::getEventPointsPerAction() { NOT_BUILT_YET(); return 0; }
std::string PLEventManagerDoubleCoinsEvent::getEventCropDescription(const std::string&) { NOT_BUILT_YET(); return {}; }
