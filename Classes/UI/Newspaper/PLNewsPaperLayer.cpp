#include "PLNewsPaperLayer.h"

#include "engine/NotBuiltYet.h"

PLNewsPaperLayer* PLNewsPaperLayer::getInstance() { NOT_BUILT_YET(); return nullptr; }
