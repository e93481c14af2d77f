// Hears what the marketing kits answer, on the main thread. One that goes away is forgotten by the bridge by itself.
#pragma once

enum kPLSponsorPayRequest : int {
    kPLSponsorPayNone = 0,
    kPLSponsorPayInterstitial = 1,
    kPLSponsorPayOfferWall = 2,
    kPLSponsorPayRewardedVideo = 3
};

class marketingSdksXDelegate {
public:
    virtual ~marketingSdksXDelegate();
    virtual void onSponsorPayActivityAvailability(kPLSponsorPayRequest, bool) {}
    virtual void onSponsorPayActivityResponse(kPLSponsorPayRequest, int) {}     // 101: watched to the end
    virtual void onMarketingSDKsProcessStarted() {}
    virtual void didShowInterstitialWithSuccess() {}
};
