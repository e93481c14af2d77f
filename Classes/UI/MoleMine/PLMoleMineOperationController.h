// Tells the action window how long the moles still dig, and what finishing it now costs.
#pragma once

#include "PLOperationController.h"

class PLMoleMineOperationController : public PLOperationController {
public:
    WTMap* getOperationItems();
};
