/*
 * Passes attribution events and native-advertisement commands on to Java helper classes, after
 * turning users, transactions and amounts into plain strings and numbers. No result of a call is
 * used here, so a caller learns nothing about how an event ended.
 */
#include "PLMarketingAPIManager.h"

#include "VXNUser.h"
#include "WTInAppCTransaction.h"
#include "WTUtil.h"
#include "engine/Java.h"

namespace {

constexpr const char* INSTALLS = "com/orv/analytics/MATHelper";
constexpr const char* ADS = "com/orv/analytics/InMobiHelper";

// An event without a user still goes out, with an empty key.
std::string keyOf(const VXNUser* user) { return user ? user->getUserKey() : std::string(); }

}

PLMarketingAPIManager* PLMarketingAPIManager::sharedInstance() {
    // Made on first use and never deleted, so the pointer stays valid until the process ends.
    static auto* const shared = new PLMarketingAPIManager;
    return shared;
}

// The attribution kit

void PLMarketingAPIManager::measureMATLoginAction(const std::string& action, VXNUser* user, bool existing) {
    Java::call(INSTALLS, "measureMATLoginAction", action, keyOf(user), existing);
}

void PLMarketingAPIManager::measureMATAcheivementAction(const std::string& action, VXNUser* user, int value) {
    // The value travels as text and ahead of the user's key, the reverse of this method's own
    // parameter order.
    Java::call(INSTALLS, "measureMATAcheivementAction", action, std::to_string(value), keyOf(user));
}

void PLMarketingAPIManager::measureMATINAPPAction(
    const std::string& action, float amount, WTInAppCTransaction* transaction, VXNUser* user) {
    // Stands in for a null transaction, so that the three getters below have an object to read and
    // the purchase is still reported.
    const WTInAppCTransaction none;
    const WTInAppCTransaction* bought = transaction ? transaction : &none;
    Java::call(INSTALLS, "measureMATINAPPAction", action, WTUtil::floatToString(amount), bought->getOrderId(),
        bought->getTransactionIdentifier(), bought->getSecurity(), keyOf(user));
}

void PLMarketingAPIManager::trackMatActionInApp(const std::string& a, const std::string& b, const std::string& c, const std::string& d,
                                                const std::string& e, const std::string& f) {
    Java::call(INSTALLS, "Bridge", "trackMatActionInApp", a, b, c, d, e, f);
}

// The number of strings picks the receiver: three go to FlurryHelper, six to the class that the
// measure calls use.
void PLMarketingAPIManager::trackMatActionInApp(const std::string& a, const std::string& b, const std::string& c) {
    Java::call("com/orv/analytics/FlurryHelper", "Bridge", "trackMatActionInApp", a, b, c);
}

// Native advertisements

void PLMarketingAPIManager::loadNativeAds(int count) { Java::call(ADS, "getNativeAdds", count); }
void PLMarketingAPIManager::nativeAdAtached(int index) { Java::call(ADS, "nativeAdAtached", index); }
void PLMarketingAPIManager::nativeAdDetached(int index) { Java::call(ADS, "nativeAdDetached", index); }
void PLMarketingAPIManager::nativeAdHandleClick(int index) { Java::call(ADS, "nativeAdHandleClick", index); }
void PLMarketingAPIManager::openLandingURL(const std::string& url) { Java::call(ADS, "openURL", url); }
void PLMarketingAPIManager::clearNativeAdsData() { Java::call(ADS, "clearNativeAdsData"); }
