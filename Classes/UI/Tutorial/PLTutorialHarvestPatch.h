// One patch of wheat in the harvest lesson: ripe in its state "3", cut in "4", as on the farm.
#pragma once

#include "PLAnimationLayer.h"

class PLTutorialHarvestPatch : public PLAnimationLayer {
public:
    static PLTutorialHarvestPatch* create();
    static PLTutorialHarvestPatch* getInstance();
};
