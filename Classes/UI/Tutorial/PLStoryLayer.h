// The story told before the first farm.
#pragma once

#include "engine/Node.h"

class Scene;

class PLStoryLayer : public Node {
public:
    static Scene* getStoryScene();
};
