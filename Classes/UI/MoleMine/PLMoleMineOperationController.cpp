#include "PLMoleMineOperationController.h"

#include "WTMap.h"
#include "engine/NotBuiltYet.h"

WTMap* PLMoleMineOperationController::getOperationItems() { NOT_BUILT_YET(); return result_; }
