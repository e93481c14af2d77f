#include "PLItemSaleModel.h"

#include "engine/NotBuiltYet.h"

bool PLItemSaleModel::isActive() { NOT_BUILT_YET(); return false; }
