// A rock or a cactus: the tool that clears it.
#pragma once

#include "PLOperationController.h"

class PLObstacleOperationController : public PLOperationController {
public:
    WTMap* getOperationItems();

private:
    void populateInputOperations();
};
