// A decoration: the basket.
#pragma once

#include "PLOperationController.h"

class PLDecorationOperationController : public PLOperationController {
public:
    // The input is added before result_ is handed out, so one call is enough.
    WTMap* getOperationItems() { populateOperations(); return result_; }

private:
    void populateOperations() { addInput("0_0_0", "basket.png"); }
};
