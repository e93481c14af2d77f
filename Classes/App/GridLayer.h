// An empty layer with a scene of its own, for trying out things that draw themselves.
#pragma once

#include "engine/Layer.h"
#include "engine/Scene.h"

class GridLayer : public Layer {
public:
    static GridLayer* create() { return createObject<GridLayer>(); }
    static Scene* scene() {
        Scene* scene = Scene::create();
        scene->addChild(create());
        return scene;
    }
};
