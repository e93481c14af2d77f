#include "PLInAppOffersManager.h"

#include "engine/NotBuiltYet.h"

PLInAppOffersManager* PLInAppOffersManager::sharedInstance() {
    static Ref<PLInAppOffersManager> shared = makeRef<PLInAppOffersManager>();
    return shared;
}
void PLInAppOffersManager::populate(WTMap*) { NOT_BUILT_YET(); }
