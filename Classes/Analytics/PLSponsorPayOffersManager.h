// When offers of the offer wall may show.
#pragma once

#include "WTObject.h"

#include <cstdint>

class PLMysteryBoxModel;

class PLSponsorPayOffersManager : public WTObject {
public:
    PLSponsorPayOffersManager();
    ~PLSponsorPayOffersManager() override;
    void awardPendingGems();
    void clearPendingGems();                          // the game that holds them is safe
    bool shouldShowOfferWallOffer();
    void incrementTruckUiOpenCountSession();
    bool shouldShowInterstitialOffer();
    void setIsInterstitialDisplayedSession(bool displayed);
    void incrementInterstitialDisplayedCountDay(std::int64_t now);
    bool shouldShowRewardedVideoOffer(int from);      // 1 a visitor, 2 the daily bonus, 3 a mystery box
    void checkAvailabilityOfSponsorPayActivity(int request);

    // A film for a locked mystery box is running: if the game ends meanwhile, the next start offers to open the box.
    void SetshouldOpenLocked(bool open);
    bool shouldOpenLockedItem();                      // true once
    PLMysteryBoxModel* getMysteryBoxModelCopy();      // a new copy, kept here; null when no locked box is there
    void releaseMysteryBoxModelCopy();
    void invalidateInterstitialSessionDependencies();

private:
    Ref<PLMysteryBoxModel> box_;
};
