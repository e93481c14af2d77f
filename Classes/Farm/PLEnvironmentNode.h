// The scenery around the farm.
#pragma once

#include "engine/Node.h"

class PLEnvironmentNode : public Node {
public:
    static PLEnvironmentNode* getInstance();
};
