#include "PLPetsGridController.h"

#include "PLUIObject.h"

static Ref<PLPetsGridController> shared;

PLPetsGridController* PLPetsGridController::sharedPLPetsGridController() {
    if (!shared) shared = makeRef<PLPetsGridController>();
    return shared;
}

void PLPetsGridController::releaseShared() { shared = nullptr; }
