// A tree: the basket for ripe fruit, the time until then; for a withered one its tool, and the request to friends that
// brings it back, while nobody was asked.
#pragma once

#include "PLOperationController.h"

class PLTrees;

class PLTreeOperationController : public PLOperationController {
public:
    WTMap* getOperationItems();

private:
    void populateFullyGrownItems() { addInput("0_0_0", "basket.png"); }
    void populateTimer(const PLTrees* tree);
    void populateWitheredItems(const PLTrees* tree);
};
