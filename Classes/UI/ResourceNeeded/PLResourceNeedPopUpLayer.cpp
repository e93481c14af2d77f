#include "PLResourceNeedPopUpLayer.h"

#include "engine/NotBuiltYet.h"

PLResourceNeedPopUpLayer* PLResourceNeedPopUpLayer::getInstance(const WTArray*, PLLayer*) { NOT_BUILT_YET(); return nullptr; }
void PLResourceNeedPopUpLayer::setMessage(const std::string&) { NOT_BUILT_YET(); }
