// The game's server configuration: passes the tuning sections to the game constants.
#pragma once

#include "VGConfigObject.h"

class PLConfigObject : public VGConfigObject {
public:
    void populateCustomObj(WTMap* payload) override;
    void populateTopperObj(WTMap* topper) override;
};
