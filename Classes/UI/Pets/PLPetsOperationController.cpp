#include "PLPetsOperationController.h"

#include "WTMap.h"
#include "engine/NotBuiltYet.h"

PLPetsOperationController::PLPetsOperationController(Point) {}
WTMap* PLPetsOperationController::getOperationItems() { NOT_BUILT_YET(); return result_; }
