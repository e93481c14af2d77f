// A pet house: food while a bowl is empty, and the whistle.
#pragma once

#include "PLOperationController.h"

class PLPetsOperationController : public PLOperationController {
public:
    WTMap* getOperationItems();
};
