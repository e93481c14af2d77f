// A maker: its recipes and the one it is working on, or its construction. The tap itself first collects what is
// finished, or takes the cloth off a new maker.
#pragma once

#include "PLOperationController.h"

class PLUIMaker;

class PLMakerOperationController : public PLOperationController {
public:
    // Null when the tap did something and there is nothing to show. Refreshing only looks.
    WTMap* getOperationItems(bool refresh);

private:
    void populateIdleInputItems();
    void populateTimer();
    bool populateConstructionTimer();                 // false when the construction is over
    Ref<PLUIMaker> maker_;
};
