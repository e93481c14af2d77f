// Finds a pet's way over the farm. Relies on the farm's grid, which knows where one can walk.
#pragma once

#include "PLTypes.h"

class WTArray;

class PLPathFinderManager {
public:
    // The cells of the way (PLPoint) from the target back to the one beside the start; null when there is no way. The
    // caller owns it. `relaxed` also leads over what is usually walked around.
    static WTArray* getPathR(GridPoint from, GridPoint to, bool relaxed);
};
