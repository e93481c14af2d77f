// The time that the mole still digs.
#pragma once

#include "PLOperationController.h"

class PLMoleMineOperationController : public PLOperationController {
public:
    WTMap* getOperationItems();
};
