// The application configuration that the Java side hands over: identity, server addresses, build flags, kit
// settings, languages. Read once, then only asked.
#pragma once

#include "WTObject.h"

#include <map>
#include <string>
#include <string_view>

// Answers questions about the configuration out of two tables, one of strings and one of booleans,
// addressed by flat keys. Most getters only name a key and pass it to text() or flag(). The
// settings of a kit carry its name and a dot in front, as in "facebook.app_id", while the bare
// name, "facebook", is the flag that says whether the kit is on. Some answers are fixed in the
// code, and one group of kits hangs on the debug flag together with "kits_on". The game number,
// report interval, forced language and validity have fields of their own.
class WTMap;

class VGGameConfig : public WTObject {
public:
    // Ask for it at each use instead of keeping the pointer: after releaseShared() the next call
    // works with a newly read configuration.
    static VGGameConfig* sharedInstance();
    static void releaseShared();                      // for tests: the next use reads the configuration anew
    VGGameConfig();
    // Defined out of line because WTMap is only forward-declared here, and releasing languages_
    // needs the full type.
    ~VGGameConfig() override;
    // False from the start, so a configuration counts as invalid until it has been found good.
    bool isConfigurationValid() const { return valid_; }

    // Identity
    int getGameId() const { return gameId_; }
    std::string getAppKey() const { return text("app_key"); }
    std::string getGameCode() const { return text("game_code"); }
    std::string getGameName() const { return text("game_name"); }
    std::string getLocalizedGameName(std::string_view language) const;      // "fr" or "_fr"
    std::string getGameVersion() const { return text("game_version"); }
    std::string getGameReskinCode() const { return text("game_reskin_code"); }

    // Servers
    std::string getGameServerURL() const { return text("game_server_url"); }
    std::string getSocialServerURL() const { return text("social_server_url"); }
    std::string getGameLogServerURL() const { return text("game_log_server_url"); }
    std::string getInAppLogServerURL() const { return text("in_app_log_server_url"); }
    std::string getAmazonGameServerUrl() const { return text("game_server_url_am"); }
    std::string getAmazonGameLogServerUrl() const { return text("game_log_server_url_am"); }
    std::string getJsonDownloadLink() const { return text("json_link"); }
    std::string getRecoveryUrl() const { return text("recovery_url"); }
    std::string getRecoveryJsonURL() const { return text("recovery_json_url"); }
    double getJsonThresholdTime() const { return reportInterval_; }          // seconds before a slow start may be reported
    // Whether this user still belongs to the alternative servers.
    bool useAmazonServer() const;

    // The build
    bool isLiveBuild() const { return flag("is_live_build"); }
    // Also one half of areTestKitsOn(), so a change here switches that group of kits as well.
    bool isDebugBuild() const { return flag("is_debug_build"); }
    bool isPublisherBuild() const { return flag("is_publisher_build"); }
    // The key has capitals where its neighbours have none. Keys are compared byte by byte, so the
    // spelling must match exactly.
    bool isDunmeadowReskin() const { return flag("is_Dunmeadow_Reskin"); }
    // Fixed, whatever the configuration says; useAmazonServer() is a separate question about the
    // user, not about the build.
    bool isAmazonBuild() const { return false; }

    std::string getPromotedGameUrl() const { return text("promoted_game_url"); }      // the makers' other game, in the store

    // Kits. What no configuration can switch on stays off.
    std::string getAdsKey() const { return text("ads_key"); }
    // Ads have no flag of their own: a key that is not empty turns them on.
    bool shouldShowAds() const { return !getAdsKey().empty(); }
    bool isMunerisIntegrated() const { return kit("muneris"); }
    std::string getMunerisAppId() const { return text("muneris.app_id"); }
    bool isGooglePlusIntegrated() const { return kit("gPlus"); }
    std::string getGooglePlusURL() const { return text("gPlus.gPlusURL"); }
    bool isFaceBookIntegrated() const { return kit("facebook"); }
    std::string getFacebookAppId() const { return text("facebook.app_id"); }
    std::string getFacebookFanpageLinkId() const { return text("facebook.fan_page_link_id"); }
    bool isFlurryIntegrated() const { return kit("flurry"); }
    std::string getFlurryAppKey() const { return text("flurry.app_key"); }
    bool isApsalarIntegrated() const { return kit("apsalar"); }
    std::string getApsalarAccountKey() const { return text("apsalar.account_key"); }
    std::string getApsalarAccountName() const { return text("apsalar.account_name"); }
    bool isChartBoostIntegrated() const { return kit("chart_boost"); }
    std::string getChartBoostAppId() const { return text("chart_boost.app_id"); }
    std::string getChartBoostAppSecret() const { return text("chart_boost.app_secret"); }
    // This kit and GameAnalytics have keys but no question here whether they are integrated.
    std::string getSuperSonicAppKey() const { return text("superSonic.app_key"); }
    std::string getGameAnaGameKey() const { return text("GameAnalytics.app_key"); }
    std::string getGameAnaSecretKey() const { return text("GameAnalytics.secret_key"); }
    bool isNotificationSupported() const { return kit("notifications"); }
    std::string getGCMKey() const { return text("notifications.gcm_key"); }
    bool isMatIntegrated() const { return false; }
    bool isNGageIntegrated() const { return false; }
    bool isRevMobIntegrated() const { return false; }
    bool isGrowMobileIntegrated() const { return false; }
    bool isFiksuIntegrated() const { return false; }
    // This and the four answers below share one condition. With "kits_on" true but
    // "is_debug_build" false, they are all false.
    bool isSponsorPayIntegrated() const { return areTestKitsOn(); }
    bool isSponsorPayInterstitialEnabled() const { return areTestKitsOn(); }
    bool isSponsorPayOfferwallEnabled() const { return areTestKitsOn(); }
    bool isSponsorPayVideoEnabled() const { return areTestKitsOn(); }
    bool isInMobiEnabled() const { return areTestKitsOn(); }
    std::string getNGageAppKey() const { return {}; }
    std::string getGrowMobileAppKey() const { return {}; }
    std::string getGrowMobileAppSecret() const { return {}; }
    std::string getAmazonAppStoreUrl() const { return {}; }
    bool isGameCenterIntegrated() const { return flag("ios.gamecenter_enabled"); }
    bool isiAdsIntegrated() const { return flag("ios.iAds_enabled"); }
    bool isHDBuild() const { return flag("ios.isHDBuild"); }

    // Languages: number in decimal to {"name", "langOrder", "langCode", "flagImage"}; null when none is offered.
    WTMap* getSupportedLanguages() const { return languages_; }
    bool isMultiLingualBuild() const;
    // A bare code without the leading underscore by default: "en".
    std::string getForcedGameLanguageCode() const { return forcedLanguage_; }

private:
    std::string text(std::string_view key) const;
    bool flag(std::string_view key) const;
    // The same lookup as flag(), under a name that shows the key is a kit. The kit's other
    // settings lie under longer keys and do not affect the answer.
    bool kit(std::string_view name) const { return flag(name); }
    bool areTestKitsOn() const { return isDebugBuild() && flag("kits_on"); }
    // Only named here: a reference parameter needs no full type, so the layout can change without
    // touching this header.
    struct Kit;
    void readKit(const WTMap* owner, const Kit& kit);
    void readLanguages(const WTMap* table);
    bool check() const;

    // std::less<> lets find() take a string_view without building a string first. Keep to find()
    // for lookups, as operator[] would also insert a missing key.
    std::map<std::string, std::string, std::less<>> texts_;
    std::map<std::string, bool, std::less<>> flags_;
    // Owned here. getSupportedLanguages() lends the bare pointer, so whoever needs the map longer
    // than the configuration lives must hold a reference.
    Ref<WTMap> languages_;
    std::string forcedLanguage_ = "en";
    // Stays -1 until a game number has been read, so -1 must not be used as a real one.
    int gameId_ = -1;
    double reportInterval_ = 0;
    bool valid_ = false;
};
