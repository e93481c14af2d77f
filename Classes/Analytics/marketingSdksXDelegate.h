// Hears what the marketing kits answer.
#pragma once

#include "WTUtil.h"

class marketingSdksXDelegate {
public:
    virtual ~marketingSdksXDelegate() = default;
    virtual void onSponsorPayActivityAvailability(kPLSponsorPayRequest, bool) {}
    virtual void onSponsorPayActivityResponse(kPLSponsorPayRequest, int) {}
    virtual void onMarketingSDKsProcessStarted() {}
    virtual void didShowInterstitialWithSuccess() {}
};
