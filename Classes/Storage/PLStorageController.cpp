#include "PLStorageController.h"

#include "engine/NotBuiltYet.h"

PLStorageController* PLStorageController::sharedPLStorageController(bool) {
    static Ref<PLStorageController> shared = makeRef<PLStorageController>();
    return shared;
}
bool PLStorageController::upgradeStorage(PLUIObject*) { NOT_BUILT_YET(); return false; }
