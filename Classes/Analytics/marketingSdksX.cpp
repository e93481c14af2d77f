#include "marketingSdksX.h"

#include "PLGameConstants.h"
#include "VGGameConfig.h"
#include "engine/NotBuiltYet.h"

marketingSdksX* marketingSdksX::sharedInstance() {
    static Ref<marketingSdksX> shared = makeRef<marketingSdksX>();
    return shared;
}
void marketingSdksX::startgrowMobileSession(const std::string&, const std::string&) { NOT_BUILT_YET(); }
void marketingSdksX::loadAdViewForCountry(const std::string&, int) { NOT_BUILT_YET(); }
bool marketingSdksX::showsAmazonAds() {
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    return PLGameConstants::sharedGameConstants(true)->getIsAmazonSimpleAdsEnable() && config->shouldShowAds() && !config->isPublisherBuild();
}
void marketingSdksX::loadAmazonAds(marketingSdksXDelegate*) { NOT_BUILT_YET(); }
void marketingSdksX::removeAmazonAds() { NOT_BUILT_YET(); }
void marketingSdksX::setDelegate(marketingSdksXDelegate*) { NOT_BUILT_YET(); }
void marketingSdksX::requestSponsorPayForActivity(marketingSdksXDelegate*, kPLSponsorPayRequest) { NOT_BUILT_YET(); }
