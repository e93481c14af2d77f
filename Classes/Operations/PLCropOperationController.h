// A field: the seeds while it is empty, the sickle when it is ripe, the time in between.
#pragma once

#include "PLOperationController.h"

class PLPllowPatch;

class PLCropOperationController : public PLOperationController {
public:
    WTMap* getOperationItems();

private:
    void populateIdleInputItems();
    void populateFilledInputItems() { addInput("0_0_0", "cropCutter.png"); }
    void populateTimer(const PLPllowPatch* patch);
};
