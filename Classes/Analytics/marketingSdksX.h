// The bridge to the marketing kits of the Java side: the offer wall with its films and interstitials, banners,
// installs. It keeps no rules: callers decide which kit is on. There is one delegate, so whoever asked last hears
// the next answer.
#pragma once

#include "PLMarketingManagerDelegate.h"
#include "WTObject.h"
#include "marketingSdksXDelegate.h"

#include <string>

class marketingSdksX : public WTObject, public PLMarketingManagerDelegate {
public:
    static marketingSdksX* sharedInstance();          // lives as long as the process

    void setDelegate(marketingSdksXDelegate* delegate);       // borrowed
    void invalidateDelegate() { setDelegate(nullptr); }
    void forget(const marketingSdksXDelegate* delegate);       // it closes; another one stays registered

    void startgrowMobileSession(const std::string& key, const std::string& secret);
    void showChartBoostInterstitial();

    static bool showsAmazonAds();                             // in this build, to this player
    void loadAdViewForCountry(const std::string& country, int refreshInterval);
    void loadAmazonAds(marketingSdksXDelegate* delegate);
    void removeAmazonAds();

    void requestSponsorPayForActivity(marketingSdksXDelegate* delegate, kPLSponsorPayRequest request);   // shows it
    void checkSponsorPayForActivity(marketingSdksXDelegate* delegate, kPLSponsorPayRequest request);     // is there one?
    void getSponsorPayVideo();                                // fetches one
    bool isSponsorPayVideoAvailable();
    void initiateSponsorPay() {}                              // the Java side does both by itself
    void requestVCSSponsorPay() {}

    // What the Java side reports, on the main thread; gems of the offer wall on any, for they are told once: they are on the disk
    // when the call returns, and granted with the next farm.
    void awardFreeCurrency(int amount);
    void onSponsorPayActivityResponse(const std::string& activity, int code);
    void onSponsorPayActivityAvailability(const std::string& activity, bool available);
    void onProcessStarted();                                  // of the banners; ends their request

    void marketingAPIEndedWithStatus(int) override {}
    void marketingAPIForVCSEndedWithStatus(int, int) override {}
    void didShowInterstitialWithSuccess() override {}

private:
    void ask(const char* method, marketingSdksXDelegate* delegate, kPLSponsorPayRequest request);

    marketingSdksXDelegate* delegate_ = nullptr;
    bool awaitsActivity_ = false;
};

// The bridge that hears the Java side's reports: none until something was asked.
void setDelegate(marketingSdksX* bridge);
void invalidateDelegate();
marketingSdksX* currentMarketingBridge();
