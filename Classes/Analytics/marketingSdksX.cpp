/*
 * Passes requests to helper classes on the Java side and hands their answers to a single
 * registered delegate. A request that names a delegate registers it and publishes this bridge
 * before it calls Java; the reports then come back through the on... methods. awaitsActivity_
 * marks an open question to the offer wall, so that a report about banners does not drop the
 * delegate that waits for it. Granted gems bypass the delegate and go straight into the settings.
 */
#include "marketingSdksX.h"

#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLSponsorPayOffersManager.h"
#include "VGGameConfig.h"
#include "WTLog.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Hold.h"
#include "engine/Java.h"

#include <memory>

namespace {

constexpr const char* OFFERS = "com/orv/analytics/SponsorPayHelper";
constexpr const char* BANNERS = "com/orv/analytics/AmazonAdsHelper";

marketingSdksX* marketingBridge = nullptr;

// The way back from the name that ask() sends: Java answers with the activity's name, and
// delegates expect the enum.
kPLSponsorPayRequest requestOf(const std::string& activity) {
    return static_cast<kPLSponsorPayRequest>(WTUtil::getSponsorPayActivityForActivityName(activity));
}

}

marketingSdksXDelegate::~marketingSdksXDelegate() { marketingSdksX::sharedInstance()->forget(this); }

// Never destroyed: a delegate may outlive the end of main().
marketingSdksX* marketingSdksX::sharedInstance() {
    static auto* const shared = new marketingSdksX;
    return shared;
}

void setDelegate(marketingSdksX* bridge) { marketingBridge = bridge; }
void invalidateDelegate() { marketingBridge = nullptr; }
marketingSdksX* currentMarketingBridge() { return marketingBridge; }

void marketingSdksX::setDelegate(marketingSdksXDelegate* delegate) {
    delegate_ = delegate;
    // Cleared on each registration, so ask() has to set the mark after this call, not before.
    awaitsActivity_ = false;
}

// Inside the class the plain name means the member, so this clears delegate_ and the mark but
// leaves marketingBridge as it is.
void marketingSdksX::forget(const marketingSdksXDelegate* delegate) { if (delegate_ == delegate) invalidateDelegate(); }

void marketingSdksX::startgrowMobileSession(const std::string& key, const std::string& secret) {
    Java::call("com/orv/analytics/GrowMobileHelper", "startSession", key, secret);
}

void marketingSdksX::showChartBoostInterstitial() { Java::call("com/orv/analytics/ChartboostHelper", "showChartBoostInterstitial"); }

// Banners

bool marketingSdksX::showsAmazonAds() {
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    return PLGameConstants::sharedGameConstants(true)->getIsAmazonSimpleAdsEnable() && config->shouldShowAds() &&
           !config->isPublisherBuild();
}

void marketingSdksX::loadAdViewForCountry(const std::string& country, int refreshInterval) {
    Java::call(BANNERS, "loadAdViewForCountry", country, refreshInterval);
}

void marketingSdksX::loadAmazonAds(marketingSdksXDelegate* delegate) {
    // The plain name registers the listener; the free function with the leading :: publishes this
    // bridge. Both come before the Java call, so a report that arrives during it finds them.
    setDelegate(delegate);
    ::setDelegate(this);
    Java::call(BANNERS, "loadAmazonAds");
}

void marketingSdksX::removeAmazonAds() { Java::call(BANNERS, "removeAmazonAds"); }

// A film may have been asked for while the banners loaded: its answer, with the player's reward, still has to arrive.
void marketingSdksX::onProcessStarted() {
    // Read before the callback, which may register somebody else or ask something new and so
    // change the mark.
    const bool other = awaitsActivity_;
    if (marketingSdksXDelegate* delegate = delegate_) {
        const Hold hold(dynamic_cast<const Object*>(delegate));
        delegate->onMarketingSDKsProcessStarted();
        // The delegate is dropped only if no question was open before the callback and the
        // callback put nobody else in its place. With a film still awaited it stays, and the
        // bridge stays published too.
        if (!other && delegate_ == delegate) setDelegate(nullptr);
    }
    if (!delegate_) ::invalidateDelegate();
}

// The offer wall, its films and interstitials

void marketingSdksX::ask(const char* method, marketingSdksXDelegate* delegate, kPLSponsorPayRequest request) {
    setDelegate(delegate);
    awaitsActivity_ = true;
    ::setDelegate(this);
    Java::call(OFFERS, method, WTUtil::getActivityNameForSponsorPayActivity(request));
}

void marketingSdksX::requestSponsorPayForActivity(marketingSdksXDelegate* delegate, kPLSponsorPayRequest request) {
    ask("requestSponsorPayForActivity", delegate, request);
}

void marketingSdksX::checkSponsorPayForActivity(marketingSdksXDelegate* delegate, kPLSponsorPayRequest request) {
    ask("checkSponsorPayForActivity", delegate, request);
}

void marketingSdksX::getSponsorPayVideo() { Java::call(OFFERS, "getSponsorPayVideo"); }
bool marketingSdksX::isSponsorPayVideoAvailable() { return Java::call<bool>(OFFERS, "isSponsorPayVideoAvailable"); }

void marketingSdksX::onSponsorPayActivityResponse(const std::string& activity, int code) {
    PLGameRestartManager::getSharedInstance(true)->forgetSendingAway();
    // Cleared before the delegate is told: if it asks again from within the callback, the new mark
    // survives.
    awaitsActivity_ = false;
    // With nobody registered the answer ends here, but the sending away and the mark are settled
    // already.
    if (!delegate_) return;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    delegate_->onSponsorPayActivityResponse(requestOf(activity), code);
}

void marketingSdksX::onSponsorPayActivityAvailability(const std::string& activity, bool available) {
    // The delegate stays registered after this answer, so it can go on to request the activity it
    // has just asked about.
    awaitsActivity_ = false;
    if (!delegate_) return;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    delegate_->onSponsorPayActivityAvailability(requestOf(activity), available);
}

void marketingSdksX::awardFreeCurrency(int amount) {
    WTLog::log("\n DEBUG: offerwall response currency : %i", amount);
    // The lambda captures by copy, so the sum travels out through a shared pointer: both copies
    // point to the same int. It is logged only when changeNow() reports success.
    const auto total = std::make_shared<int>(0);
    const bool written = WTUserDefaults::changeNow(
        [=](WTMap& settings) { *total = PLSponsorPayOffersManager::addRewardedGems(settings, amount); });
    if (written) WTLog::log("\n DEBUG: offerwall response currency after persist : %i", *total);
}
