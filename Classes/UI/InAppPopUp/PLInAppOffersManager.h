// Timed sale and bonus rates of the currency store.
#pragma once

#include "WTObject.h"

class WTMap;

class PLInAppOffersManager : public WTObject {
public:
    static PLInAppOffersManager* sharedInstance();
    void populate(WTMap* offerConfig);
};
