// What the player did on neighbours' farms.
#pragma once

#include "WTObject.h"

class PLNeighborActionManager : public WTObject {
public:
    void applyHelpActions();
};
