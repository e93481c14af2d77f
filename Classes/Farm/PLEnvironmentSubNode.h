// One piece of the scenery: a picture under tag 111, drawn only while some of it is on the screen.
#pragma once

#include "engine/Node.h"

class PLEnvironmentSubNode : public Node {
public:
    static PLEnvironmentSubNode* create();
    void visit() override;
};
