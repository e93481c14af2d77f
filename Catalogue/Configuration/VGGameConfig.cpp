/*
 * Reads the build's own settings when the shared instance is made and keeps them in two tables,
 * texts_ for strings and flags_ for switches. Top-level values are stored under their JSON key,
 * while the texts of a kit and the iOS switches get a prefix. The constructor fills the tables
 * directly and through readKit, adds the languages, and then lets check judge the result.
 * useAmazonServer works differently: it looks at the current user and the server configuration
 * whenever it is called.
 */
#include "VGGameConfig.h"

#include "VGConfigObject.h"
#include "VGLoadUtil.h"
#include "VGUtil.h"
#include "VXNUser.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Application.h"

#include <cstdlib>
#include <vector>

namespace {

Ref<VGGameConfig> theGameConfig;

// These are also the keys in texts_, where a missing setting is stored as an empty text, so check
// treats absent and empty alike.
constexpr const char* TEXTS[] = {"ads_key", "app_key", "game_name", "json_link", "recovery_url", "game_code", "game_server_url",
    "game_reskin_code", "social_server_url", "game_log_server_url", "in_app_log_server_url", "game_server_url_am",
    "game_log_server_url_am", "recovery_json_url", "game_version", "promoted_game_url"};
constexpr const char* FLAGS[] = {"is_live_build", "is_debug_build", "is_publisher_build", "is_Dunmeadow_Reskin", "kits_on"};
// An empty one makes the build invalid; game_id is a number and is checked separately.
constexpr const char* REQUIRED[] = {
    "app_key", "game_server_url", "social_server_url", "game_code", "game_log_server_url", "in_app_log_server_url"};

WTMap* object(const WTMap* map, std::string_view key) { return dynamic_cast<WTMap*>(WTMap::getValueForKey(map, key)); }

}

// A kit's block: the texts it must have to count as switched on, and those it may have.
struct VGGameConfig::Kit {
    const char* name;
    // One missing required text leaves the kit off, whereas a missing optional one is stored
    // empty.
    std::vector<const char*> required, optional;
    const char* logName;
    // When set, the block is looked up within "analytics" instead of at the top level.
    bool inAnalytics = false;
};

VGGameConfig* VGGameConfig::sharedInstance() {
    if (!theGameConfig) theGameConfig = makeRef<VGGameConfig>();
    return theGameConfig;
}

void VGGameConfig::releaseShared() { theGameConfig = nullptr; }

VGGameConfig::VGGameConfig() {
    const Ref<WTMap> map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTUtil::getGameConfigurations()));
    // Without usable settings the tables stay empty, and check below marks the build as invalid.
    if (map && map->count() > 0) {
        gameId_ = WTMap::getIntValueForKey(map, "game_id", -1);
        reportInterval_ = WTMap::getDoubleValueForKey(map, "sch_Interval", 0);
        for (const char* key : TEXTS) texts_[key] = WTMap::getStringValueForKey(map, key, "");
        for (const char* key : FLAGS) flags_[key] = WTMap::getBoolValueForKey(map, key, false);
        // muneris and gPlus have no required texts, so being enabled is enough for them.
        const Kit kits[] = {
            {"muneris", {}, {"app_id"}, ""},
            {"gPlus", {}, {"gPlusURL"}, ""},
            {"flurry", {"app_key"}, {}, "flurryConfig", true},
            {"apsalar", {"account_key", "account_name"}, {}, "apsalarConfig", true},
            {"facebook", {"app_id"}, {"fan_page_link_id"}, "facebookConfig"},
            {"chart_boost", {"app_id", "app_secret"}, {}, "chartBoostConfig", true},
            {"notifications", {"gcm_key"}, {}, "notificationsConfigs"},
            {"superSonic", {"app_key"}, {}, "SuperSonicConfigs", true},
            {"GameAnalytics", {"app_key"}, {"secret_key"}, "GameAnalyticsConfigs", true}};
        const WTMap* analytics = object(map, "analytics");
        for (const Kit& kit : kits) {
            if (kit.inAnalytics && !analytics) WTLog::log("\n LOG: VGGameConfig:: analytics Map is Null");
            else readKit(kit.inAnalytics ? analytics : map.get(), kit);
        }
        readLanguages(object(map, "supported_languages"));
        const int platform = Application::getTargetPlatform();
        // On other platforms these keys are absent from flags_, and flag answers false.
        if (const WTMap* ios = object(map, "ios_settings"); ios && (platform == 4 || platform == 5))
            for (const char* key : {"gamecenter_enabled", "iAds_enabled", "isHDBuild"})
                flags_[std::string("ios.") + key] = WTMap::getBoolValueForKey(ios, key, false);
    }
    // Has to come last, as it judges what was read above.
    valid_ = check();
}

VGGameConfig::~VGGameConfig() = default;

std::string VGGameConfig::text(std::string_view key) const {
    const auto found = texts_.find(key);
    return found == texts_.end() ? "" : found->second;
}

bool VGGameConfig::flag(std::string_view key) const {
    const auto found = flags_.find(key);
    return found != flags_.end() && found->second;
}

// Takes a kit as a whole or not at all: the required texts are checked before the first is stored,
// and the flag named after the kit is set at the end. A kit with gaps thus leaves nothing behind
// but a log line.
void VGGameConfig::readKit(const WTMap* owner, const Kit& kit) {
    const WTMap* block = object(owner, kit.name);
    if (!block || block->count() == 0 || !WTMap::getBoolValueForKey(block, "enabled", false)) return;
    const auto value = [block](const char* key) { return WTMap::getStringValueForKey(block, key, ""); };
    for (const char* key : kit.required) {
        if (!value(key).empty()) continue;
        WTLog::log("\n LOG: VGGameConfig:: missing key entries for %s", kit.logName);
        return;
    }
    // The prefix keeps flurry.app_key apart from the build's own app_key.
    const std::string prefix = std::string(kit.name) + ".";
    for (const char* key : kit.required) texts_[prefix + key] = value(key);
    for (const char* key : kit.optional) texts_[prefix + key] = value(key);
    flags_[kit.name] = true;
}

// Collects the usable languages under their number. An entry must be available and have a name, a
// code and a flag; one missing text drops that entry, and the rest are still read. If none is
// usable, languages_ is left as it was.
void VGGameConfig::readLanguages(const WTMap* table) {
    if (!table) return;
    const Ref<WTMap> languages = makeRef<WTMap>();
    for (const auto& [number, value] : *table) {
        const auto* entry = dynamic_cast<const WTMap*>(value.get());
        if (!WTMap::getBoolValueForKey(entry, "available", false)) continue;
        const Ref<WTMap> language = makeRef<WTMap>();
        bool complete = true;
        for (const char* key : {"name", "langCode", "flagImage"}) {
            const std::string content = WTMap::getStringValueForKey(entry, key, "");
            complete = complete && !content.empty();
            language->setString(key, content);
        }
        if (!complete) {
            WTLog::log("\n LOG: VGGameConfig:: missing entries for langCode: %s", number.c_str());
            continue;
        }
        language->setInt("langOrder", WTMap::getIntValueForKey(entry, "langOrder", -1));
        // Left out when empty, so that getLocalizedGameName falls back to the general name.
        if (const std::string name = WTMap::getStringValueForKey(entry, "game_name", ""); !name.empty())
            language->setString("game_name", name);
        languages->setKeyValue(number, language);
    }
    if (languages->count() == 0) return;
    languages_ = languages;
    // With a single language there is nothing to choose, so it is fixed here from the number in
    // its key.
    if (languages->count() == 1) forcedLanguage_ = VGUtil::getLanguageStringFromCode(std::atoi(languages->begin()->first.c_str()));
}

bool VGGameConfig::isMultiLingualBuild() const { return languages_ && languages_->count() > 1; }

bool VGGameConfig::check() const {
    bool complete = gameId_ != -1;
    for (const char* key : REQUIRED) complete = complete && !text(key).empty();
    // This game code needs both Amazon addresses as well; under other codes they may be empty.
    if (getGameCode() == "SNZ") complete = complete && !getAmazonGameServerUrl().empty() && !getAmazonGameLogServerUrl().empty();
    if (!complete) WTLog::log("\n LOG: VGGameConfig:: missing key entries for applicationConfig");
    return complete;
}

// Turns the language into its number, which is the key in languages_. A language without an entry
// or a name of its own gets the general game name.
std::string VGGameConfig::getLocalizedGameName(std::string_view language) const {
    const std::string number = std::to_string(VGUtil::getLanguageCodeFromString(language));
    const WTMap* entry = languages_ ? object(languages_, number) : nullptr;
    const std::string name = entry && entry->getValueForKey("game_name") ? WTMap::getStringValueForKey(entry, "game_name", "") : "";
    return name.empty() ? getGameName() : name;
}

// True for a known user who lies below the minimum number, if one is set, and is not marked as
// ported, as long as the configuration does not enable porting.
bool VGGameConfig::useAmazonServer() const {
    const VXNUser* user = VGLoadUtil::getSocialUser();
    const VGConfigObject* config = VGLoadUtil::getConfigObj();
    if (!user) return false;                          // nobody to have been ported
    const int minimum = config ? config->getGooglePlayMinUserId() : -1;
    // With a minimum of 5000, user 5000 gets false here and user 4999 goes on to the next test; -1
    // skips this step.
    if (minimum != -1 && WTUtil::stringToInt(user->getUserKey()) >= minimum) return false;
    // A saved 2 counts as ported; the default 0 and other values do not.
    const bool ported = WTUserDefaults::sharedInstance()->getIntForKey("game_ported", 0) == 2;
    return !ported && !(config && config->getIsPortingEnabled());
}
