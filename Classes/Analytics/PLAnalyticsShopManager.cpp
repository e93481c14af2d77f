#include "PLAnalyticsShopManager.h"

#include "engine/NotBuiltYet.h"

PLAnalyticsShopManager* PLAnalyticsShopManager::sharedInstance() {
    static Ref<PLAnalyticsShopManager> shared = makeRef<PLAnalyticsShopManager>();
    return shared;
}
void PLAnalyticsShopManager::logBuyFromStoreEvent(PLUIObject*) { NOT_BUILT_YET(); }
