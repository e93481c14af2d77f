#include "PLEventModel.h"

#include "engine/NotBuiltYet.h"

void PLEventModel::incrementEventActionCount() { NOT_BUILT_YET(); }
