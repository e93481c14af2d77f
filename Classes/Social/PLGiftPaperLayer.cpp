#include "PLGiftPaperLayer.h"

#include "engine/NotBuiltYet.h"

PLGiftPaperLayer* PLGiftPaperLayer::getInstance() { NOT_BUILT_YET(); return nullptr; }
