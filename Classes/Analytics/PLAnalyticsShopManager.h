// Reports what was bought in the build shop.
#pragma once

#include "WTObject.h"

class PLUIObject;

class PLAnalyticsShopManager : public WTObject {
public:
    static PLAnalyticsShopManager* sharedInstance();
    void logBuyFromStoreEvent(PLUIObject* view);
};
