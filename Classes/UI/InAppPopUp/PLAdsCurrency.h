// Says what a rewarded video pays, and credits what the offer wall has earned the player. Popups that offer either stand
// on it.
#pragma once

#include "PLAdsDelegate.h"
#include "PLTypes.h"

class PLAdsCurrency : public PLAdsDelegate {
public:
    static constexpr int VIDEO_GEMS = 2, VIDEO_COINS = 25;

    // The offer wall reports all gems that the player ever earned there; these were credited already.
    static int getOfferWallRewardedGemCount();
    static void updateOfferWallRewardedGemCount(int total);

    PLFilmReward getFilmReward() const override;
    void onVideoAdResponse(int result) override;
    void onOfferWallAdResponse(int total, int code) override;

protected:
    virtual void currencyCredited() {}
    kGPremiumItemType currencyType_{};                // what the next video pays
};
