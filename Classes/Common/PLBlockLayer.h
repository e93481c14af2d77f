// An empty layer over the whole screen that eats every touch, with a button to close it.
#pragma once

#include "engine/Layer.h"

class Menu;
class MenuItem;

class PLBlockLayer : public Layer {
public:
    static PLBlockLayer* create();
    PLBlockLayer();
    ~PLBlockLayer() override;
    bool init() override;
    void closeButtonPressed();

private:
    Ref<Menu> closeMenu_, screenMenu_;
    Ref<MenuItem> closeItem_, screenItem_;
};
