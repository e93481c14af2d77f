// The root of what the director shows; as large as the window from the start.
#pragma once

#include "engine/Node.h"

class Scene : public Node {
public:
    static Scene* create();
    Scene();
};
