#include "PLPetOperation.h"

#include "engine/NotBuiltYet.h"

void PLPetOperation::handleMultiCollision(Touch*) { NOT_BUILT_YET(); }
