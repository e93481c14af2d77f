// A thing dragged from the action window onto the farm.
#pragma once

#include "engine/Node.h"

class PLOperation : public Node {
public:
    void hideOperationSprite();
};
