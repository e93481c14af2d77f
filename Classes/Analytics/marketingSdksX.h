// The bridge to the marketing kits.
#pragma once

#include "WTObject.h"
#include "marketingSdksXDelegate.h"

#include <string>

class marketingSdksX : public WTObject {
public:
    static marketingSdksX* sharedInstance();
    void startgrowMobileSession(const std::string& key, const std::string& secret);
    void loadAdViewForCountry(const std::string& country, int refreshInterval);
    static bool showsAmazonAds();                             // in this build, to this player
    void loadAmazonAds(marketingSdksXDelegate* delegate);
    void removeAmazonAds();
    void setDelegate(marketingSdksXDelegate* delegate);       // borrowed; null before it goes
    void requestSponsorPayForActivity(marketingSdksXDelegate* delegate, kPLSponsorPayRequest request);
};
