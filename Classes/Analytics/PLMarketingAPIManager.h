// Reports installs, logins and purchases to the attribution kit, and runs the native advertisements of another one.
// Callers need not know that the rest serves kits of another platform only: it does nothing here.
#pragma once

#include "WTObject.h"

#include <string>

class VXNUser;
class WTInAppCTransaction;

class PLMarketingAPIManager : public WTObject {
public:
    static PLMarketingAPIManager* sharedInstance();

    static void measureMATLoginAction(const std::string& action, VXNUser* user, bool existing);
    static void measureMATAcheivementAction(const std::string& action, VXNUser* user, int value);
    static void measureMATINAPPAction(const std::string& action, float amount, WTInAppCTransaction* transaction, VXNUser* user);
    static void trackMatActionInApp(
        const std::string& a, const std::string& b, const std::string& c, const std::string& d, const std::string& e, const std::string& f);
    static void trackMatActionInApp(const std::string& a, const std::string& b, const std::string& c);

    static void loadNativeAds(int count);             // InMobiManager hears of each
    static void nativeAdAtached(int index);
    static void nativeAdDetached(int index);
    static void nativeAdHandleClick(int index);
    static void openLandingURL(const std::string& url);
    static void clearNativeAdsData();

    static void initiateTapjoy() {}
    static void tapJoyActionCompleteForKey(const std::string&) {}
    static void initiateChartBoost() {}
    static void initiateGrow() {}
    static void setFiksuClientId(const std::string&) {}
    static void trackFiksuPurchaseEvent(const std::string&, float, const std::string&) {}
    static void trackFiksuCustomEvent(const std::string&) {}
    static void trackFiksuEvent(const std::string&) {}
    static void initializeMAT() {}
    static void measureMATSession() {}
    static void setExistingMATUser(bool) {}
    static void setMATUserId(const std::string&) {}
    static void loadiAdsBanner() {}
    static void showiAdsBanner() {}
    static void hideiAdsBanner() {}
    static void removeiAdsBanner() {}
    static bool isiAdsAvailible() { return false; }
};
