// What a new player reads first: progress lives on this device alone. OK leads to the loading scene.
#pragma once

#include "engine/Layer.h"

class Scene;

class DisclaimerScene : public Layer {
public:
    static Scene* getScene();
    static DisclaimerScene* create();
    bool init() override;
    void okButtonPressed();
};
