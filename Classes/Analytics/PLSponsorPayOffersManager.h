// When offers of the offer wall may show.
#pragma once

#include "WTObject.h"

class PLMysteryBoxModel;

class PLSponsorPayOffersManager : public WTObject {
public:
    void awardPendingGems();
    bool shouldOpenLockedItem();
    bool shouldShowOfferWallOffer();
    PLMysteryBoxModel* getMysteryBoxModelCopy();
    void invalidateInterstitialSessionDependencies();
};
