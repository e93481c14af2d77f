// What a pet house offers.
#pragma once

#include "PLOperationController.h"
#include "engine/Geometry.h"

class PLPetsOperationController : public PLOperationController {
public:
    explicit PLPetsOperationController(Point point);
    WTMap* getOperationItems();
};
