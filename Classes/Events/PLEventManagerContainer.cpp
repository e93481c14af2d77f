#include "PLEventManagerContainer.h"

#include "engine/NotBuiltYet.h"

PLEventManagerContainer* PLEventManagerContainer::getSharedEventManagerContainer(bool) {
    static Ref<PLEventManagerContainer> shared = makeRef<PLEventManagerContainer>();
    return shared;
}
void PLEventManagerContainer::initializeEventManager() { NOT_BUILT_YET(); }
PLEventManagerBase* PLEventManagerContainer::getEventManager() { NOT_BUILT_YET(); return nullptr; }
