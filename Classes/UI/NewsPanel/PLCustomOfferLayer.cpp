#include "PLCustomOfferLayer.h"

#include "engine/NotBuiltYet.h"

PLCustomOfferLayer* PLCustomOfferLayer::getInstance() { NOT_BUILT_YET(); return nullptr; }
