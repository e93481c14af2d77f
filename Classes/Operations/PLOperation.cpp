#include "PLOperation.h"

#include "engine/NotBuiltYet.h"

void PLOperation::hideOperationSprite() { NOT_BUILT_YET(); }
