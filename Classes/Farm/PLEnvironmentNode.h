// The country around the farm, painted in pieces by its layout file.
#pragma once

#include "engine/Node.h"

class PLEnvironmentNode : public Node {
public:
    static PLEnvironmentNode* create();
    static PLEnvironmentNode* getInstance();          // null when the layout is missing
};
