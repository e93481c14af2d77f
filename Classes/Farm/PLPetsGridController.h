// A grid beside the farm's own that holds the pets, so that a finger finds them and several may share a cell.
#pragma once

#include "PLGridController.h"

class PLPetsGridController : public PLGridController {
public:
    static PLPetsGridController* sharedPLPetsGridController();
    static void releaseShared();
};
