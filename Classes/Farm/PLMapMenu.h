// The menu of somebody who stands on the map: it is asked after the shop and the friends' panel and before the map, and leaves
// the map the fingers that mean who is drawn before him, and those that pan.
#pragma once

#include "engine/Menu.h"

class PLMapMenu : public Menu {
public:
    static PLMapMenu* create();
    PLMapMenu();
    bool ccTouchBegan(Touch* touch, Event* event) override;
};
