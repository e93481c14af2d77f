// What the player did on neighbours' farms.
#pragma once

#include "WTObject.h"

#include <string>

class PLNeighborActionManager : public WTObject {
public:
    void applyHelpActions();
    void updateHelpActionMap(const std::string& neighbourId, int count, const std::string& kind);
};
