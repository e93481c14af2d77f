// Hears what the marketing kits answer.
#pragma once

enum kPLSponsorPayRequest : int { kPLSponsorPayNone = 0, kPLSponsorPayInterstitial = 1, kPLSponsorPayOfferWall = 2, kPLSponsorPayRewardedVideo = 3 };

class marketingSdksXDelegate {
public:
    virtual ~marketingSdksXDelegate() = default;
    virtual void onSponsorPayActivityAvailability(kPLSponsorPayRequest, bool) {}
    virtual void onSponsorPayActivityResponse(kPLSponsorPayRequest, int) {}
    virtual void onMarketingSDKsProcessStarted() {}
    virtual void didShowInterstitialWithSuccess() {}
};
