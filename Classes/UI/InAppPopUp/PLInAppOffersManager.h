// Timed sale and bonus rates of the currency store: one window for all of them, from the server's configuration.
#pragma once

#include "WTObject.h"

#include <cstdint>

class PLInAppOfferModel;
class PLVGInAppItem;
class WTMap;

class PLInAppOffersManager : public WTObject {
public:
    PLInAppOffersManager();
    ~PLInAppOffersManager() override;
    static PLInAppOffersManager* sharedInstance();
    static void releaseShared();
    void populate(const WTMap* offerConfig);
    std::int64_t getInAppOffersRemainingTime() const; // seconds
    PLInAppOfferModel* getOfferDataForInAppItemR(const PLVGInAppItem* item) const;    // the caller owns it

private:
    std::int64_t start_ = 0, end_ = 0;                // server time, the end excluded
    Ref<const WTMap> offers_;                         // by the item's key
};
