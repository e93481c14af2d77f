// When offers of the offer wall may show.
#pragma once

#include "WTObject.h"

#include <cstdint>

class PLMysteryBoxModel;

class PLSponsorPayOffersManager : public WTObject {
public:
    void awardPendingGems();
    bool shouldOpenLockedItem();
    bool shouldShowOfferWallOffer();
    void incrementTruckUiOpenCountSession();
    bool shouldShowInterstitialOffer();
    void setIsInterstitialDisplayedSession(bool displayed);
    void incrementInterstitialDisplayedCountDay(std::int64_t now);
    PLMysteryBoxModel* getMysteryBoxModelCopy();
    void invalidateInterstitialSessionDependencies();
};
