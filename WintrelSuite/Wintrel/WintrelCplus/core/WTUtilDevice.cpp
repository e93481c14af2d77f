// The calls of WTUtil that the Java side answers: facts of the device and the app, links, sharing, videos, digests.
// Where a method is missing they answer "", 0 or false.
#include "WTUtil.h"

#include "DeviceCalls.h"
#include "WTLog.h"
#include "WebAddress.h"
#include "engine/Java.h"

// Class names in JNI form, with slashes for dots. The C++ compiler checks neither these nor the
// method names below, so a rename in Java has to be repeated here.
static constexpr const char* DEVICE_HELPER = "com/orv/wintrel/core/WTJCoreHelper";
static constexpr const char* UTIL_HELPER = "com/orv/wintrel/modules/UtilHelper";
static constexpr const char* WEB = "com/orv/wintrel/modules/WebViewHelper";

// The platform's dialogs

void WTUtil::showAlertDialog(const std::string& first, const std::string& second) {
    Java::call(DEVICE_HELPER, "showAlertDialog", first, second);
}
void WTUtil::showExitDialog() { Java::call(DEVICE_HELPER, "showExitDialog"); }
void WTUtil::showProgressDialog(const std::string& first, const std::string& second) {
    // Java calls it the loading dialog; hiding it and asking for it use that name too, so the
    // three belong together.
    Java::call(DEVICE_HELPER, "showLoadingDialog", first, second);
}
void WTUtil::hideProgressDialog() { Java::call(DEVICE_HELPER, "hideLoadingDialog"); }
// The template argument is the result type. JNI finds a method by its signature, which includes
// that type, so the two sides must agree on it.
bool WTUtil::isLoadingDialogShowing() { return Java::call<bool>(DEVICE_HELPER, "isLoadingDialogShowing"); }

// Device and app

std::string WTUtil::getUDID() { return Java::call<std::string>(UTIL_HELPER, "getUDID"); }
std::string WTUtil::getAndroidID() { return Java::call<std::string>(UTIL_HELPER, "getAndroidID"); }
std::string WTUtil::getMacAddress() { return Java::call<std::string>(UTIL_HELPER, "getMacAddress"); }
std::string WTUtil::getOSVersion() { return Java::call<std::string>(UTIL_HELPER, "getOSVersion"); }
std::string WTUtil::getDeviceName() { return Java::call<std::string>(UTIL_HELPER, "getDeviceName"); }
// The Java name differs from the C++ one here and in several calls below; the string is what
// counts when the method is looked up.
std::string WTUtil::getNetworkType() { return Java::call<std::string>(UTIL_HELPER, "getNetworkName"); }
// The version as a number; getAppVersionName() asks for the one in text form.
float WTUtil::getBundledVersion() { return Java::call<float>(UTIL_HELPER, "getAppVersion"); }
std::string WTUtil::getAppVersionName() { return Java::call<std::string>(UTIL_HELPER, "getAppVersionName"); }
std::string WTUtil::getBuildNumber() { return Java::call<std::string>(UTIL_HELPER, "getBuildNumber"); }
std::string WTUtil::getGameConfigurations() { return Java::call<std::string>(UTIL_HELPER, "getGameConfigurations"); }
// Java's int has 32 bits by definition, hence the fixed-width type.
int WTUtil::getTextureAlphaPixelSize() { return Java::call<std::int32_t>(UTIL_HELPER, "getTextureAlphaPixelSize"); }
// kWTDevicePlatform starts at 1, so the 0 of a missing method matches none of its values.
int WTUtil::getDevicePlatform() { return Java::call<std::int32_t>(UTIL_HELPER, "getDevicePlatform"); }
float WTUtil::getScreenSizeInches() { return Java::call<float>(UTIL_HELPER, "getScreenSizeInches"); }
std::string WTUtil::getAppStoreLink() { return Java::call<std::string>(UTIL_HELPER, "getAppStoreHttpLink"); }
bool WTUtil::isVideoLoaded() { return Java::call<bool>(UTIL_HELPER, "getIsVideoLoaded"); }
bool WTUtil::isAppInstalled(const std::string& package) { return Java::call<bool>(UTIL_HELPER, "getIsApplicationInstalled", package); }
// A free function with external linkage that WTUtil.h does not declare: its signature must agree
// with the declaration its callers use. The Java name has to be spelled exactly as it is there.
bool getIsConnectedToInternetJNI() { return Java::call<bool>(UTIL_HELPER, "getIsInetnetAvailable"); }

// The seconds travel as decimal text. When no date comes back, that text is the answer, so 86400
// gives "86400" and the caller has something to show.
std::string WTUtil::getformatedDateFromSeconds(std::int64_t seconds) {
    const std::string text = longToString(seconds);
    const auto date = Java::call<std::string>(UTIL_HELPER, "getFormatedDate", text);
    return date.empty() ? text : date;
}

// Links, sharing, the app itself

void WTUtil::openURL(const std::string& url) {
    // The check comes before the call, so a refused address does not reach Java. The caller is not
    // told; the log mentions the refusal without the address.
    if (WebAddress::isOpenable(url)) Java::call(WEB, "openUrl", url);
    else WTLog::log("\n LOG: a link is not opened: it leads neither to the web nor to a store");
}
// The caller hands over no address here, so nothing goes through WebAddress.
void WTUtil::openMarketAppUrl() { Java::call(WEB, "openMarketAppUrl"); }
void WTUtil::openAppStore() { Java::call(UTIL_HELPER, "openAppGooglePlay"); }
void WTUtil::openFanPage(const std::string& pageId) { Java::call(UTIL_HELPER, "openFanPage", pageId); }
void WTUtil::smsShare(const std::string& text) { Java::call(UTIL_HELPER, "smsShare", text); }
void WTUtil::emailShare(const std::string& subject, const std::string& body) { Java::call(UTIL_HELPER, "emailShare", subject, body); }
void WTUtil::saveUserLanguage(const std::string& code) { Java::call(UTIL_HELPER, "saveUserLanguage", code); }
void WTUtil::quitGame() { Java::call(UTIL_HELPER, "quitGame"); }
void WTUtil::GAlogScreenName(const std::string& name) { Java::call(UTIL_HELPER, "GAlogScreenName", name); }
void WTUtil::tapjoyPPEActionComplete(const std::string& actionId) { Java::call(UTIL_HELPER, "tapjoyPPEActionComplete", actionId); }
// Also a free function that WTUtil.h does not declare. It returns nothing, so the caller cannot
// learn from it whether the download worked.
void downloadJsonFile(const std::string& recoveryCode) {
    Java::call("com/orv/wintrel/network/JsonDownloader", "downloadJsonFromServer", recoveryCode);
}

// Advertisements; videos and the offer wall answer through AppHooks

static void show(const char* method) {
    WTLog::log("\n LOG: %s", method);
    Java::call(UTIL_HELPER, method);
}
void WTUtil::showChartBoost() { WTLog::log("\n LOG: showChartBoost_Android"); }
void WTUtil::showAdmobInter() { show("showAdmob"); }
void WTUtil::showUnityInter() { show("showUnity"); }
void WTUtil::showUnityVideoAd() { show("showUnityVideo"); }
void WTUtil::showSuperSonicRewardVideo() { show("showSuperSonicRewardVideo"); }
void WTUtil::showADMobRewardedVideo() { show("showADMobRewardedVideo"); }
// Calls Java directly because show() cannot pass the placement on; so this one leaves no line in
// the log.
void WTUtil::showSuperSonicOW(const std::string& placement) { Java::call(UTIL_HELPER, "showSuperSonicOfferWall", placement); }

// Encoding

std::string WTUtil::getSHA256(const std::string& text) { return Java::call<std::string>(UTIL_HELPER, "calculateSHA256", text); }
// For a text that is not empty, an empty answer means failure, as Base64 gives at least four
// characters for one byte with padding.
std::string WTUtil::getBase64EnCodedString(const std::string& text) {
    return Java::call<std::string>(UTIL_HELPER, "getBase64Encoding", text);
}
// An empty answer is ambiguous: the decoded text may be empty, or the call may have failed.
std::string WTUtil::getBase64DeCodedString(const std::string& text) {
    return Java::call<std::string>(UTIL_HELPER, "getBase64Decoding", text);
}
