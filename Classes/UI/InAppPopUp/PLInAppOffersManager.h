// Timed sale and bonus rates of the currency store.
#pragma once

#include "WTObject.h"

class PLInAppOfferModel;
class PLVGInAppItem;
class WTMap;

class PLInAppOffersManager : public WTObject {
public:
    static PLInAppOffersManager* sharedInstance();
    void populate(WTMap* offerConfig);
    PLInAppOfferModel* getOfferDataForInAppItemR(const PLVGInAppItem* item);      // the caller owns it
};
