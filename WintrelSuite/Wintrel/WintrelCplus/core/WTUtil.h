// Texts and numbers, and everything the game asks of the device: facts, links, sharing, shows of the ad kits,
// hashes. The device's part is Java's; where a method is missing there, the answer is empty, 0 or false.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class WTCollection;
class WTMap;

enum kWTDevicePlatform { kWTDevicePlatformIOS = 1, kWTDevicePlatformGooglePlay = 2, kWTDevicePlatformAmazon = 3 };

class WTUtil {
public:
    static std::size_t getCountOfCollection(const WTCollection* collection);

    static std::string boolToString(bool value) { return value ? "1" : "0"; }
    static std::string intToString(int value) { return std::to_string(value); }
    static std::string intUToString(unsigned value) { return std::to_string(value); }
    static std::string longToString(std::int64_t value) { return std::to_string(value); }
    static std::string unsignedlongToString(std::uint64_t value) { return std::to_string(value); }
    static std::string longlongToString(std::int64_t value) { return std::to_string(value); }
    // Six significant digits, the shorter form, a decimal point in every language.
    static std::string floatToString(float value);
    static std::string doubleToString(double value);
    // The number that the text begins with, held within the type; 0 when it begins with none.
    static int stringToInt(const std::string& text);
    static std::int64_t stringToLong(const std::string& text);
    static float stringToFloat(const std::string& text);

    // 1234567 as 1,234,567.
    static std::string getCurrencyString(std::int64_t value);
    static bool validateEmail(std::string_view text);
    static bool validatePassword(std::string_view text);
    static std::string getActivityNameForSponsorPayActivity(int kind);
    static int getSponsorPayActivityForActivityName(std::string_view name);
    // "level,nick,user id,V1,V2,V3"
    static std::string getFeedbackBody(const std::string& userInfo);
    // "link,code"
    static std::string getIviteEmailBody(const std::string& userInfo);
    static std::string getQueryStringFromWTMap(const WTMap* map);

    // For C interfaces: the caller frees the copy.
    [[nodiscard]] static char* constCharPtrToCharPtrN(const char* text);
    [[nodiscard]] static char* strcatN(const char* first, const char* second);
    // Up to four bytes and a zero; their number, 0 for what is no character.
    static int w2utf8(char32_t codePoint, char* out);
    static std::string wstringToString(std::wstring_view wide);
    // Without decoding, and where a byte belongs to no character, each byte is one.
    static std::wstring stringToWString(std::string_view text, bool decode);

    // The device and the installed app.
    static std::string getUDID();
    static std::string getAndroidID();
    static std::string getMacAddress();
    static std::string getOSVersion();
    static std::string getDeviceName();
    static std::string getNetworkType();
    static float getBundledVersion();
    static std::string getAppVersionName();
    static std::string getBuildNumber();
    static std::string getGameConfigurations();
    static int getTextureAlphaPixelSize();
    static int getDevicePlatform();
    static float getScreenSizeInches();
    static std::string getformatedDateFromSeconds(std::int64_t seconds);
    static std::string getAppStoreLink();
    static bool isVideoLoaded();
    static bool isAppInstalled(const std::string& package);
    static bool isSimulator() { return false; }
    static bool isiPadDevice() { return false; }

    // The platform's own dialogs.
    static void showAlertDialog(const std::string& title, const std::string& text);
    static void showExitDialog();
    static void showProgressDialog(const std::string& title, const std::string& text);
    static void hideProgressDialog();
    static bool isLoadingDialogShowing();

    // Addresses come from server files: only pages of the web and of app stores open.
    static void openURL(const std::string& url);
    static void openMarketAppUrl();
    static void openAppStore();
    static void openFanPage(const std::string& pageId);
    static void smsShare(const std::string& text);
    static void emailShare(const std::string& subject, const std::string& body);
    static void saveUserLanguage(const std::string& code);
    static void quitGame();
    static void GAlogScreenName(const std::string& name);
    static void tapjoyPPEActionComplete(const std::string& actionId);

    // The results come through AppHooks.
    static void showChartBoost();
    static void showAdmobInter();
    static void showUnityInter();
    static void showUnityVideoAd();
    static void showSuperSonicRewardVideo();
    static void showADMobRewardedVideo();
    static void showSuperSonicOW(const std::string& placement);

    static std::string getSHA256(const std::string& text);
    static std::string getBase64EnCodedString(const std::string& text);
    static std::string getBase64DeCodedString(const std::string& text);
};
