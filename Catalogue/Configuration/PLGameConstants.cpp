/*
 * Fills the tuning values in two stages: the constructor parses the built-in JSON texts, and
 * populateCustomObj later lays the server's payload over them. readCustomConfig keeps the
 * CustomConfig section whole in custom_, where the plain getters look values up on demand, and
 * takes out in advance the parts that need a default, a random draw or a condition. Messages and
 * offers in the payload go straight to their managers. Until custom_ is set the built-in answers
 * apply, so a value asked for early can differ from the same value asked for later.
 */
#undef BELOW_Classes     // what the server sends goes on to messages and offers, and the player counts
#include "PLGameConstants.h"

#include "PLGameState.h"
#include "PLInAppOffersManager.h"
#include "PLUser.h"
#include "PLUserMessageManager.h"
#include "VGGameConfig.h"
#include "VGLoadUtil.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "engine/Random.h"

#include <cstdlib>

namespace {

// Made by the first call with create set and dropped by releaseShared; callers get a bare pointer
// that does not keep it alive.
Ref<PLGameConstants> theGameConstants;

// The weights add up to 100: 65 + 35 + 0, so expansion_items has no share unless the server's map
// gives it one.
constexpr const char* TOOL_CATEGORIES = R"({"tool_items":65,"upgrade_items":35,"expansion_items":0})";
constexpr const char* NPC =
    R"({"unlock_level":5,"max_npc":2,"max_time_interval":120,"min_time_interval":900,"max_coins":100,"min_coins":300})";
// Each variant adds up to 100, as in 10 + 20 + 20 + 10 + 20 + 20 for "0". The outer keys must stay
// "0" to "2", because drawnVariant asks for no others.
constexpr const char* TOOL_UPGRADES = R"({"0":{"3_5_3":10,"3_5_4":20,"3_5_5":20,"3_5_6":10,"3_5_7":20,"3_5_8":20},
    "1":{"3_5_3":20,"3_5_4":10,"3_5_5":20,"3_5_6":20,"3_5_7":10,"3_5_8":20},
    "2":{"3_5_3":20,"3_5_4":20,"3_5_5":10,"3_5_6":20,"3_5_7":20,"3_5_8":10}})";
constexpr const char* TOOL_EXPANSIONS = R"({"0":{"3_5_9":20,"3_5_10":40,"3_5_11":40},"1":{"3_5_9":40,"3_5_10":20,"3_5_11":40},
    "2":{"3_5_9":40,"3_5_10":40,"3_5_11":20}})";
constexpr const char* LEVEL_COINS = R"({"2_2":100,"6_6":500})";
constexpr const char* LEVEL_GEMS = R"({"3_5":1,"7_39":1,"40_49":2,"50_50":10,"51_66":3})";
constexpr const char* NATIVE_ADS = "[0.35,0.20,0.15,0.15]";
// Has no ending, because pageAddress puts the language between this and ".html".
constexpr const char* ERROR_PAGE = "https://localhost/error";

Ref<WTMap> parsed(const char* json) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json)); }
// Null for a value of another type as well as for a missing one, so a malformed section is treated
// as absent.
WTArray* arrayIn(const WTMap* map, std::string_view key) { return dynamic_cast<WTArray*>(WTMap::getValueForKey(map, key)); }
Ref<WTMap> mapOr(const WTMap* map, std::string_view key, const char* json) {
    WTMap* found = mapIn(map, key);
    return found ? Ref<WTMap>(found) : parsed(json);
}

// One of the variants "0" to "2", drawn evenly; empty when that one is missing.
Ref<WTMap> drawnVariant(const WTMap* variants) {
    WTMap* variant = mapIn(variants, std::to_string(Random::below(3)));
    return variant ? Ref<WTMap>(variant) : makeRef<WTMap>();
}

}

PLGameConstants* PLGameConstants::sharedGameConstants(bool create) {
    if (!theGameConstants && create) theGameConstants = makeRef<PLGameConstants>();
    return theGameConstants;
}

void PLGameConstants::releaseShared() { theGameConstants = nullptr; }

// Tables with a built-in default get it here, so their getters work before a server configuration
// is read. The discounts, the offers and the leader have none and stay null.
PLGameConstants::PLGameConstants() {
    staticImageCrops_ = makeRef<WTArray>();
    toolCategories_ = parsed(TOOL_CATEGORIES);
    toolUpgrades_ = drawnVariant(parsed(TOOL_UPGRADES));
    toolExpansions_ = drawnVariant(parsed(TOOL_EXPANSIONS));
    npc_ = parsed(NPC);
    levelCoins_ = parsed(LEVEL_COINS);
    levelGems_ = parsed(LEVEL_GEMS);
    nativeAds_ = Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(NATIVE_ADS));
}

PLGameConstants::~PLGameConstants() = default;

// Tells two cases apart: missing applies when a configuration exists without the key, builtIn
// while there is no configuration. getSocialLevelInterval thus gives 0 at first and 86401 once a
// configuration without social_level_interval has been read.
int PLGameConstants::number(std::string_view key, int missing, int builtIn) const {
    return custom_ ? WTMap::getIntValueForKey(custom_, key, missing) : builtIn;
}

std::string PLGameConstants::text(std::string_view key, const char* missing) const {
    return custom_ ? WTMap::getStringValueForKey(custom_, key, missing) : missing;
}

WTMap* PLGameConstants::object(std::string_view key) const { return mapIn(custom_, key); }

float PLGameConstants::getLongPressInterval() const {
    return static_cast<float>(custom_ ? WTMap::getDoubleValueForKey(custom_, "long_press_interval", 0.045) : 0.045);
}

// The sections are read independently; one that is absent leaves in place what an earlier payload
// brought, apart from the decoration sale.
void PLGameConstants::populateCustomObj(const WTMap* payload) {
    if (WTMap* custom = mapIn(payload, "CustomConfig")) readCustomConfig(custom);
    if (const WTMap* global = mapIn(payload, "GlobalConfig")) {
        country_ = WTMap::getStringValueForKey(global, "country", "");
        sessionId_ = WTMap::getIntValueForKey(global, "session_id", 0);
        analytics_ = WTMap::getIntValueForKey(global, "analyticsmode", 0) != 0;
        currencyAnalytics_ = WTMap::getIntValueForKey(global, "currency_analyticsmode", 0) != 0;
    }
    if (WTArray* messages = arrayIn(payload, "game_messages")) PLUserMessageManager::sharedInstance(true)->loadMetaFromServerJson(messages);
    // Assigned without a test, so a sale ends with the first payload that lacks it.
    decorationSale_ = mapIn(payload, "decoration_items_sale");
    if (WTMap* offers = mapIn(payload, "InAppOfferConfig")) PLInAppOffersManager::sharedInstance()->populate(offers);
}

void PLGameConstants::readCustomConfig(WTMap* custom) {
    // From here on number and text answer from the server's section instead of the built-in
    // values.
    custom_ = custom;
    discounts_ = arrayIn(custom, "kvDiscount_offer_list");
    // Has to follow the line above, as it picks the current discount from discounts_.
    upDateKVDiscountMaponForeGround();
    WTArray* crops = arrayIn(custom, "static_images_crops_list");
    staticImageCrops_ = crops ? Ref<WTArray>(crops) : makeRef<WTArray>();
    toolCategories_ = mapOr(custom, "tg_category_probability", TOOL_CATEGORIES);
    npc_ = mapOr(custom, "npc", NPC);
    // The draw is repeated whenever a configuration is read, so the player's variant may change
    // with it.
    toolUpgrades_ = drawnVariant(mapOr(custom, "tg_upgrade_probability", TOOL_UPGRADES));
    toolExpansions_ = drawnVariant(mapOr(custom, "tg_expansion_probability", TOOL_EXPANSIONS));
    // Unlike the tables above, these keep their present value when the section is missing: the
    // built-in one or that of an earlier configuration.
    if (WTMap* coins = mapIn(custom, "level_coins_map")) levelCoins_ = coins;
    if (WTMap* gems = mapIn(custom, "level_gems_map")) levelGems_ = gems;
    if (WTMap* offer = mapIn(custom, "not_enough_gems_offer")) notEnoughGems_ = offer;
    const VGGameConfig* build = VGGameConfig::sharedInstance();
    // An empty map counts as none, and publisher and Amazon builds take no such offers.
    if (WTMap* offers = mapIn(custom, "sponsor_pay_offers");
        offers && offers->count() > 0 && !build->isPublisherBuild() && !build->isAmazonBuild())
        sponsorPayOffers_ = offers;
    WTArray* ads = arrayIn(custom, "inmobi_native_ads_prob");
    nativeAds_ = ads ? Ref<WTArray>(ads) : Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(NATIVE_ADS));
}

void PLGameConstants::populateTopperMap(const WTMap* topper) {
    // A leader without a cid is ignored, and the one stored earlier stays.
    if (WTMap::getStringValueForKey(topper, "cid", "").empty()) return;
    // A new map with fixed keys and types: missing texts become empty and missing numbers 0, so
    // readers need not test for them.
    topper_ = makeRef<WTMap>();
    for (const char* key : {"cid", "facebook_id", "last_updated", "rank", "user_name"})
        topper_->setString(key, WTMap::getStringValueForKey(topper, key, ""));
    for (const char* key : {"level", "points", "xp"}) topper_->setInt(key, WTMap::getIntValueForKey(topper, key, 0));
}

// Picks the discount at the saved index. With two discounts and a saved index of 3 the first one
// is taken; without a list the discount is null.
void PLGameConstants::upDateKVDiscountMaponForeGround() {
    const int index = WTUserDefaults::sharedInstance()->getIntForKey("kv_discount_offer_index", 0);
    discount_ = discounts_ ? discounts_->getValueAtIndex<WTMap>(static_cast<std::size_t>(index)) : nullptr;
    // The list was longer when that one was drawn. Without any, no discount would begin, and so no other be drawn.
    if (discounts_ && !discount_) discount_ = discounts_->getValueAtIndex<WTMap>(0);
}

WTArray* PLGameConstants::getLoadingLocalizeLoadingTips(const WTMap* tips) {
    return tips ? arrayIn(tips, VGLoadUtil::getLocalName("loading")) : nullptr;
}

WTMap* PLGameConstants::getLevelOfferMap(const std::string& key) const { return mapIn(object("level_offers"), key); }

std::string PLGameConstants::getAppStoreShortUrlForPlatform(int platform) const {
    return WTMap::getStringValueForKey(object("app_store_short_url"), std::to_string(platform), "");
}

// Keys are "lowest_highest"; the first range in the order of the keys counts.
int PLGameConstants::valueForLevel(const WTMap* ranges, int level) {
    if (!ranges) return 0;
    for (const auto& [key, value] : *ranges) {
        // An empty key has to be skipped, since substr(1) below would throw on it.
        if (key.empty()) continue;
        // Splits at the last bar, and both ends are inclusive. With the built-in gems "40_49"
        // covers level 45, which gives 2, while level 6 falls between "3_5" and "7_39" and gives
        // 0.
        const std::size_t bar = key.rfind('_');
        const int lowest = bar == std::string::npos ? 0 : std::atoi(key.substr(0, bar).c_str());
        const int highest = std::atoi(key.substr(bar == std::string::npos ? 1 : bar + 1).c_str());
        if (level >= lowest && level <= highest) return WTMap::getIntValueForKey(ranges, key, 0);
    }
    return 0;
}

// For a player whose code is fr "help.html" becomes "help_fr.html"; for en, an empty code or no
// user it stays "help.html".
std::string PLGameConstants::pageAddress(std::string configured) {
    // The ending comes off first so that the language can go before it, and is put back at the
    // end.
    if (const std::size_t at = configured.find(".html"); at != std::string::npos) configured.erase(at, 5);
    const PLUser* user = PLGameState::sharedGameState(true)->getUser();
    const std::string code = user ? user->getLanguageCode() : "en";
    const std::string language = code == "en" || code.empty() ? "" : "_" + code;
    if (configured.empty()) return ERROR_PAGE + language + ".html";
    // An address that already contains "_ar" gets no second language, whatever the player's own
    // is.
    return configured + (configured.find("_ar") == std::string::npos ? language : "") + ".html";
}
