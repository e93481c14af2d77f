/*
 * Reports a purchase in the build shop by letting the bought view fill the common values and name
 * the event.
 */
#include "PLAnalyticsShopManager.h"

#include "PLAnalyticsManager.h"
#include "PLUIObject.h"
#include "WTMap.h"

PLAnalyticsShopManager* PLAnalyticsShopManager::sharedInstance() {
    static Ref<PLAnalyticsShopManager> shared = makeRef<PLAnalyticsShopManager>();
    return shared;
}

// What was bought knows its prices and its event; some things tell nothing.
void PLAnalyticsShopManager::logBuyFromStoreEvent(PLUIObject* view) {
    if (!view) return;
    PLAnalyticsManager* hub = PLAnalyticsManager::sharedPLAnalyticsManager();
    // The hub hands over ownership of this map, so it is adopted and released on return.
    const Ref<WTMap> info = Ref<WTMap>::adopt(hub->getCommonMapForLoggingR());
    const std::string event = view->populateLogInfoAngReturnBuyingEventKey(info);
    hub->logAnalyticsEvent(event, info, false);
}
