// The menu of somebody who stands on the map: it is asked before the map, and leaves it the fingers that mean who is drawn before
// him, and those that pan.
#pragma once

#include "engine/Menu.h"

class PLMapMenu : public Menu {
public:
    static PLMapMenu* create();
    PLMapMenu();
    bool ccTouchBegan(Touch* touch, Event* event) override;
};
