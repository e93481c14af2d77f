// How the postman looks. Tells his PLPostManUI when the box is down.
#pragma once

#include "AnimationNode.h"
#include "engine/Node.h"

#include <string>

class PLPostMan : public Node, public AnimationNode {
public:
    static PLPostMan* create();
    static PLPostMan* getInstance();
    void completedAnimationSequenceNamed(const char* name) override;
};
