// Hears what the marketing kits answer.
#pragma once

enum kPLSponsorPayRequest : int { kSponsorPayInterstitial = 1, kSponsorPayOfferWall = 2, kSponsorPayVideo = 3 };

class marketingSdksXDelegate {
public:
    virtual ~marketingSdksXDelegate() = default;
    virtual void onSponsorPayActivityAvailability(kPLSponsorPayRequest, bool) {}
    virtual void onSponsorPayActivityResponse(kPLSponsorPayRequest, int) {}
    virtual void onMarketingSDKsProcessStarted() {}
    virtual void didShowInterstitialWithSuccess() {}
};
