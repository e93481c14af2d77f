#include "PLBezierEffectControlLayer.h"

#include "engine/NotBuiltYet.h"

void PLBezierEffectControlLayer::createBezierStars(Point, int, int, const std::string&, float) { NOT_BUILT_YET(); }
void PLBezierEffectControlLayer::setRequiredTotalXps(int) { NOT_BUILT_YET(); }
void PLBezierEffectControlLayer::setTotalXps(int) { NOT_BUILT_YET(); }
void PLBezierEffectControlLayer::setUserLevel(int) { NOT_BUILT_YET(); }
void PLBezierEffectControlLayer::setUserXps(int) { NOT_BUILT_YET(); }
