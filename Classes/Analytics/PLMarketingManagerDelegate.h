// What a kit of the marketing side reports about itself: how its own work and that of its currency server ended.
#pragma once

class PLMarketingManagerDelegate {
public:
    virtual ~PLMarketingManagerDelegate() = default;
    virtual void marketingAPIEndedWithStatus(int status) = 0;
    virtual void marketingAPIForVCSEndedWithStatus(int status, int amount) = 0;
    virtual void didShowInterstitialWithSuccess() = 0;
};
