// The game's tuning values: built-in defaults that the server configuration overrides. Each getter names its
// key and default; whole objects are handed on as they came to the features that read them. Also decides which
// marketing kit may run and how often it may show itself.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <algorithm>
#include <string>
#include <string_view>

class WTArray;
class WTMap;

// Starts with built-in values and takes on the server's when populateCustomObj runs; custom_ is
// null until a CustomConfig section has been read. The objects the getters return are borrowed: a
// later configuration may replace them, so fetch them anew rather than keeping the pointers.
class PLGameConstants : public WTObject {
public:
    // Pass false to look without creating; the result is then null if the constants have not been
    // created yet.
    static PLGameConstants* sharedGameConstants(bool create);
    // Drops what the server sent too: the next call with create set starts again from the built-in
    // values and a new draw of the tool variants.
    static void releaseShared();
    PLGameConstants();
    ~PLGameConstants() override;

    // The payload of the server configuration, and its leaderboard leader
    void populateCustomObj(const WTMap* payload);
    // Copies the fields it needs, so it does not hold on to the caller's map.
    void populateTopperMap(const WTMap* topper);

    // Timers and intervals, in seconds
    int getDeltaPostInterval() const { return custom_ ? 5 : 1; }
    int getRestartTime() const { return number("restart_time", 10); }
    int getNewsPaperRefreshTime() const { return number("newspaper_refresh_time", 600); }
    // A day and a second if the configuration lacks the key, but 0 while there is no
    // configuration; the two that follow work alike, with 70 and 0.
    int getSocialLevelInterval() const { return number("social_level_interval", 86401, 0); }
    int getSocialMsgSentInterval() const { return number("message_sent_interval", 70, 0); }
    int getSocialMsgFetchInterval() const { return number("message_fetch_interval", 70, 0); }
    int getForceRestartTime() const { return number("force_restart_time", 300); }
    int getUpdatePopupIntervalAtResume() const { return number("update_popup_resume_interval", 1800); }
    int getAmazonAdRefreshInterval() const { return number("amazon_ad_refresh_interval", 30); }
    float getLongPressInterval() const;
    // Limits, factors, levels
    int getSocialFollowLimit() const { return number("social_follow_limit", 5); }
    // The 50 here and the 30 days below apply under a configuration without the key; before one is
    // read both are 0.
    int getSocialMsgDeleteCount() const { return number("max_expire_message_count", 50, 0); }
    int getSocialMsgExpireDays() const { return number("message_expire_time_days", 30, 0); }
    int getTGDivisorFactor() const { return number("tg_divisor_factor", 10); }
    int getTGUpperLimit() const { return number("tg_upper_limit", 20); }
    int getTGZRange() const { return number("tg_z_range", 20); }
    int getTGSubCount() const { return number("tg_sub_count", 50); }
    int getTGLevelMultiplier() const { return number("tg_level_multiplier", 2); }
    int getPresetOrdersMaxLevel() const { return number("preset_orders_max_level", 6); }
    int getBoostUpLevelUpRequired() const { return number("boostUpLevelRequired", 1, 0); }
    // -1 marks a value the server has not set, here and for the amount below, and so differs from
    // a configured 0.
    int getInviteFriendIncentiveOnCount() const { return number("friend_incentive_count", -1); }
    int getInviteFriendIncentiveAmount() const { return number("friend_incentive_bonus", -1); }
    int getInventoryLimit() const { return number("inventory_limit", 99); }
    int getLimitAchievementCompleteStageOne() const { return number("limit_achievement_complete_1", 2); }
    int getLimitAchievementCompleteStageTwo() const { return number("limit_achievement_complete_2", 3); }
    int getGemsToCoinsConversion() const { return number("gems_to_coins_conversion", 20); }
    int getVoucherToGemsConversion() const { return number("voucher_to_gems_conversion", 20); }
    // The coordinates are limited to 0 to 1000 separately: a configured 1200 and 7 give 1000 and
    // 7. Without a configuration the point is 15, 13.
    GridPoint getHomeLocation() const {
        return {std::clamp(number("home_location_x", 15), 0, 1000), std::clamp(number("home_location_y", 13), 0, 1000)};
    }
    // 0 means that no range covers the level. With the built-in table level 6 gives 500 and level
    // 7 gives 0.
    int getCoinsValueForLevel(int level) const { return valueForLevel(levelCoins_, level); }
    int getGemsValueForLevel(int level) const { return valueForLevel(levelGems_, level); }
    // Texts
    std::string getTGDynamiteKey() const { return text("tg_dynamite_key", "3_5_1"); }
    std::string getTGAxeKey() const { return text("tg_axe_key", "3_5_2"); }
    std::string getFacebookIconsUrl() const { return text("facebook_icons", "https://localhost/icons/"); }
    std::string getFeedBackEmailAddress() const { return text("feedback_email", "support@localhost"); }
    std::string getRecoveryEmailAddress() const { return text("recovery_email", "support@localhost"); }
    std::string getCountry() const { return country_; }
    // Gives an address even if none is configured, since pageAddress then falls back to the error
    // page.
    std::string getHelpURL() const { return pageAddress(text("help_url", "")); }
    std::string getAboutUsURL() const { return pageAddress(text("aboutus_url", "")); }
    std::string getAppStoreShortUrlForPlatform(int platform) const;
    // Comes from GlobalConfig, as do the country and the two analytics switches; until a payload
    // brings that section they are 0, empty and off.
    int getSessionID() const { return sessionId_; }
    bool getIsAnalyticsEnabled() const { return analytics_; }
    bool getIsCurrencyAnalyticsEnabled() const { return currencyAnalytics_; }

    // Objects as they came; borrowed, null when the configuration has none
    WTArray* getLoadingTips() const { return getLoadingLocalizeLoadingTips(object("loading_tips_localize")); }
    // Takes the table as an argument, so it also serves tips that do not come from custom_.
    static WTArray* getLoadingLocalizeLoadingTips(const WTMap* tips);
    WTMap* getSpecialOfferMap() const { return object("specialOffers"); }
    WTMap* getStarterPackMap() const { return object("starter_pack"); }
    WTMap* getDailyLoginMap() const { return object("daily_login_pack"); }
    WTMap* getMultiplierOfferMap() const { return object("muliplier_pack"); }
    WTMap* getMegaSalePackMap() const { return object("megasale_pack"); }
    // Looks in two steps, first for level_offers and then for the key within it.
    WTMap* getLevelOfferMap(const std::string& key) const;
    WTMap* getOfferPackMap() const { return object("offer_pack"); }
    WTArray* getKvDiscountMapArray() const { return discounts_; }
    // The entry of the list above that upDateKVDiscountMaponForeGround picked last.
    WTMap* getKvDiscountMap() const { return discount_; }
    // Call it when the saved index has changed; reading a CustomConfig section does so by itself.
    void upDateKVDiscountMaponForeGround();
    WTMap* getSpecialItemSaleMap() const { return object("specialItemSale"); }
    // Lies beside CustomConfig in the payload, not inside it, so object() would not find it.
    WTMap* getDecorationSaleMap() const { return decorationSale_; }
    // An empty list stands for a missing one, so this is not null.
    WTArray* getCropsListStaticImagesTouch() const { return staticImageCrops_; }
    WTMap* getTGProbabilityMap() const { return toolCategories_; }
    // One drawn variant, from item key to weight, and not the table of three; the same holds for
    // the expansions.
    WTMap* getTGUpgradeProbabilityMap() const { return toolUpgrades_; }
    WTMap* getTGExpansionProbabilityMap() const { return toolExpansions_; }
    WTMap* getNpcMap() const { return npc_; }
    // Keeps the last offer received when a newer configuration has none.
    WTMap* getNotEnoughGemsOfferMap() const { return notEnoughGems_; }
    WTMap* getSponsorPayOffers() const { return sponsorPayOffers_; }
    WTArray* getInMobiNativeAdsProbabilities() const { return nativeAds_; }
    // Null until a leader with a cid has arrived.
    WTMap* getTopperMap() const { return topper_; }

    // Marketing kits: whether one runs, and whether its popup may show to this player today
    bool getIsnGageEnable() const { return kitSwitch("ngage", "enabled"); }
    // The kit names are keys of marketing_sdks and can differ from those VGGameConfig reads, which
    // has chart_boost for chartBoost.
    bool getIsChartBoostEnable() const { return kitSwitch("chartBoost", "enabled"); }
    // Asks for popup_enabled alone; the kit's enabled switch plays no part here.
    bool getIsMunerisOfferWallPopupEnable() const { return kitSwitch("muneris", "popup_enabled"); }
    bool getIsInMobiEnable() const { return kitSwitch("inmobi", "enabled"); }
    bool getIsrevMobEnable() const { return kitSwitch("revMob", "enabled"); }
    bool getIsgrowMobileEnable() const { return kitSwitch("growMobile", "enabled"); }
    bool getIsFlurryEnable() const { return kitSwitch("flurry", "enabled"); }
    bool getIsApsalarEnable() const { return kitSwitch("apsalar", "enabled"); }
    // Depends on the player's level and payments besides the switch, so the answer can change
    // during play.
    bool getIsAmazonSimpleAdsEnable() const;
    // Looks without counting; canShowPopUpToUser is the one that uses up a showing.
    bool isPopupEnableForUser(const std::string& kit) const;
    // Under a positive cap a true answer is already counted as a showing and saved, so ask once,
    // right before the popup appears.
    bool canShowPopUpToUser(
        const std::string& kit, const std::string& lastTimeKey, const std::string& lastCountKey, const std::string& capKey);
    // The cap's key is ngage_popup_count here but popup_count for the kit below.
    bool canShowGagePopup() { return canShowPopUpToUser("ngage", "lastNgagePopupTime", "lastNgagePopupCount", "ngage_popup_count"); }
    bool canShowChartBoostPopup() {
        return canShowPopUpToUser("chartBoost", "lastChartBoostPopupTime", "lastChartBoostPopupCount", "popup_count");
    }

private:
    // A value of the server configuration; the last argument counts until there is one.
    int number(std::string_view key, int missing) const { return number(key, missing, missing); }
    int number(std::string_view key, int missing, int builtIn) const;
    std::string text(std::string_view key, const char* missing) const;
    WTMap* object(std::string_view key) const;
    static int valueForLevel(const WTMap* ranges, int level);
    static std::string pageAddress(std::string configured);
    const WTMap* kitBlock(std::string_view kit) const;
    bool kitSwitch(std::string_view kit, std::string_view member) const;
    static bool isAudience(const WTMap* block, std::string_view group, std::string_view minimumLevel);
    void readCustomConfig(WTMap* custom);

    int sessionId_ = 0;
    bool analytics_ = false, currencyAnalytics_ = false;
    std::string country_;
    // The tables the constructor fills stay non-null, because their replacements fall back to a
    // default or are skipped when missing; the others can be null.
    Ref<WTMap> custom_, discount_, decorationSale_, toolCategories_, toolUpgrades_, toolExpansions_, npc_, levelCoins_, levelGems_,
        notEnoughGems_, sponsorPayOffers_, topper_;
    Ref<WTArray> discounts_, staticImageCrops_, nativeAds_;
};
