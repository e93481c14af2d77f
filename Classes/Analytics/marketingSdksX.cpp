#include "marketingSdksX.h"

#include "engine/NotBuiltYet.h"

marketingSdksX* marketingSdksX::sharedInstance() {
    static Ref<marketingSdksX> shared = makeRef<marketingSdksX>();
    return shared;
}
void marketingSdksX::loadAdViewForCountry(const std::string&, int) { NOT_BUILT_YET(); }
void marketingSdksX::loadAmazonAds(marketingSdksXDelegate*) { NOT_BUILT_YET(); }
void marketingSdksX::removeAmazonAds() { NOT_BUILT_YET(); }
void marketingSdksX::setDelegate(marketingSdksXDelegate*) { NOT_BUILT_YET(); }
void marketingSdksX::requestSponsorPayForActivity(marketingSdksXDelegate*, kPLSponsorPayRequest) { NOT_BUILT_YET(); }
