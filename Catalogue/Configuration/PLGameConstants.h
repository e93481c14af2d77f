// The game's tuning values: built-in defaults that the server configuration overrides. Numbers and texts live in
// one table in the .cpp; whole objects are kept as they came for the features that read them. Also decides
// which marketing kit may run and how often it may show itself.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <array>
#include <string>
#include <string_view>

class WTArray;
class WTMap;

class PLGameConstants : public WTObject {
public:
    static PLGameConstants* sharedGameConstants(bool create);
    static void releaseShared();
    PLGameConstants();
    ~PLGameConstants() override;

    // The payload of the server configuration, and its leaderboard leader
    void populateCustomObj(const WTMap* payload);
    void populateTopperMap(const WTMap* topper);

    // Timers and intervals, in seconds
    int getDeltaPostInterval() const { return deltaPostInterval_; }
    int getRestartTime() const { return number(RestartTime); }
    int getNewsPaperRefreshTime() const { return number(NewspaperRefresh); }
    int getSocialLevelInterval() const { return number(SocialLevelInterval); }
    int getSocialMsgSentInterval() const { return number(MessageSentInterval); }
    int getSocialMsgFetchInterval() const { return number(MessageFetchInterval); }
    int getForceRestartTime() const { return number(ForceRestartTime); }
    int getUpdatePopupIntervalAtResume() const { return number(UpdatePopupInterval); }
    int getAmazonAdRefreshInterval() const { return number(AmazonAdRefresh); }
    float getLongPressInterval() const { return static_cast<float>(longPressInterval_); }
    // Limits, factors, levels
    int getSocialFollowLimit() const { return number(SocialFollowLimit); }
    int getSocialMsgDeleteCount() const { return number(MaxExpireMessages); }
    int getSocialMsgExpireDays() const { return number(MessageExpireDays); }
    int getTGDivisorFactor() const { return number(ToolDivisor); }
    int getTGUpperLimit() const { return number(ToolUpperLimit); }
    int getTGZRange() const { return number(ToolZRange); }
    int getTGSubCount() const { return number(ToolSubCount); }
    int getTGLevelMultiplier() const { return number(ToolLevelMultiplier); }
    int getPresetOrdersMaxLevel() const { return number(PresetOrdersMaxLevel); }
    int getBoostUpLevelUpRequired() const { return number(BoostUpLevel); }
    int getInviteFriendIncentiveOnCount() const { return number(FriendIncentiveCount); }
    int getInviteFriendIncentiveAmount() const { return number(FriendIncentiveBonus); }
    int getInventoryLimit() const { return number(InventoryLimit); }
    int getLimitAchievementCompleteStageOne() const { return number(AchievementLimitOne); }
    int getLimitAchievementCompleteStageTwo() const { return number(AchievementLimitTwo); }
    int getGemsToCoinsConversion() const { return number(GemsToCoins); }
    int getVoucherToGemsConversion() const { return number(VoucherToGems); }
    GridPoint getHomeLocation() const { return {number(HomeX), number(HomeY)}; }
    int getCoinsValueForLevel(int level) const { return valueForLevel(levelCoins_, level); }
    int getGemsValueForLevel(int level) const { return valueForLevel(levelGems_, level); }
    // Texts
    std::string getTGDynamiteKey() const { return text(DynamiteKey); }
    std::string getTGAxeKey() const { return text(AxeKey); }
    std::string getFacebookIconsUrl() const { return text(FacebookIcons); }
    std::string getFeedBackEmailAddress() const { return text(FeedbackEmail); }
    std::string getRecoveryEmailAddress() const { return text(RecoveryEmail); }
    std::string getCountry() const { return country_; }
    std::string getHelpURL() const { return pageAddress(text(HelpUrl)); }
    std::string getAboutUsURL() const { return pageAddress(text(AboutUsUrl)); }
    std::string getAppStoreShortUrlForPlatform(int platform) const;
    int getSessionID() const { return sessionId_; }
    bool getIsAnalyticsEnabled() const { return analytics_; }
    bool getIsCurrencyAnalyticsEnabled() const { return currencyAnalytics_; }

    // Objects as they came; borrowed, null when the configuration has none
    WTArray* getLoadingTips() const { return getLoadingLocalizeLoadingTips(loadingTips_); }
    static WTArray* getLoadingLocalizeLoadingTips(const WTMap* tips);
    WTMap* getSpecialOfferMap() const { return specialOffers_; }
    WTMap* getStarterPackMap() const { return starterPack_; }
    WTMap* getDailyLoginMap() const { return dailyLogin_; }
    WTMap* getMultiplierOfferMap() const { return multiplierPack_; }
    WTMap* getMegaSalePackMap() const { return megaSale_; }
    WTMap* getLevelOfferMap(const std::string& key) const;
    WTMap* getOfferPackMap() const { return offerPack_; }
    WTArray* getKvDiscountMapArray() const { return discounts_; }
    WTMap* getKvDiscountMap() const { return discount_; }
    void upDateKVDiscountMaponForeGround();
    WTMap* getSpecialItemSaleMap() const { return specialItemSale_; }
    WTMap* getDecorationSaleMap() const { return decorationSale_; }
    WTArray* getCropsListStaticImagesTouch() const { return staticImageCrops_; }
    WTMap* getTGProbabilityMap() const { return toolCategories_; }
    WTMap* getTGUpgradeProbabilityMap() const { return toolUpgrades_; }
    WTMap* getTGExpansionProbabilityMap() const { return toolExpansions_; }
    WTMap* getNpcMap() const { return npc_; }
    WTMap* getNotEnoughGemsOfferMap() const { return notEnoughGems_; }
    WTMap* getSponsorPayOffers() const { return sponsorPayOffers_; }
    WTArray* getInMobiNativeAdsProbabilities() const { return nativeAds_; }
    WTMap* getTopperMap() const { return topper_; }

    // Marketing kits: whether one runs, and whether its popup may show to this player today
    bool getIsnGageEnable() const { return kitSwitch("ngage", "enabled"); }
    bool getIsChartBoostEnable() const { return kitSwitch("chartBoost", "enabled"); }
    bool getIsMunerisOfferWallPopupEnable() const { return kitSwitch("muneris", "popup_enabled"); }
    bool getIsInMobiEnable() const { return kitSwitch("inmobi", "enabled"); }
    bool getIsrevMobEnable() const { return kitSwitch("revMob", "enabled"); }
    bool getIsgrowMobileEnable() const { return kitSwitch("growMobile", "enabled"); }
    bool getIsFlurryEnable() const { return kitSwitch("flurry", "enabled"); }
    bool getIsApsalarEnable() const { return kitSwitch("apsalar", "enabled"); }
    bool getIsAmazonSimpleAdsEnable() const;
    bool isPopupEnableForUser(const std::string& kit) const;
    bool canShowPopUpToUser(const std::string& kit, const std::string& lastTimeKey, const std::string& lastCountKey, const std::string& capKey);
    bool canShowGagePopup() { return canShowPopUpToUser("ngage", "lastNgagePopupTime", "lastNgagePopupCount", "ngage_popup_count"); }
    bool canShowChartBoostPopup() { return canShowPopUpToUser("chartBoost", "lastChartBoostPopupTime", "lastChartBoostPopupCount", "popup_count"); }

private:
    enum Number { RestartTime, NewspaperRefresh, SocialFollowLimit, ToolDivisor, ToolUpperLimit, ToolZRange, ToolSubCount,
        PresetOrdersMaxLevel, BoostUpLevel, FriendIncentiveCount, FriendIncentiveBonus, SocialLevelInterval, MessageSentInterval,
        MessageFetchInterval, MaxExpireMessages, MessageExpireDays, InventoryLimit, AchievementLimitOne, AchievementLimitTwo,
        GemsToCoins, VoucherToGems, ToolLevelMultiplier, HomeX, HomeY, ForceRestartTime, UpdatePopupInterval, AmazonAdRefresh,
        NUMBERS };
    enum Text { DynamiteKey, AxeKey, FacebookIcons, HelpUrl, AboutUsUrl, FeedbackEmail, RecoveryEmail, TEXTS };
    struct NumberRow;
    struct TextRow;
    static const std::array<NumberRow, NUMBERS>& numberTable();
    static const std::array<TextRow, TEXTS>& textTable();
    int number(Number which) const { return numbers_[which]; }
    const std::string& text(Text which) const { return texts_[which]; }
    static int valueForLevel(const WTMap* ranges, int level);
    static std::string pageAddress(const std::string& configured);
    const WTMap* kitBlock(std::string_view kit) const;
    bool kitSwitch(std::string_view kit, std::string_view member) const;
    static bool isAudience(const WTMap* block, std::string_view group, std::string_view minimumLevel);
    void readCustomConfig(const WTMap* custom);

    std::array<int, NUMBERS> numbers_{};
    std::array<std::string, TEXTS> texts_;
    double longPressInterval_ = 0.045;
    int deltaPostInterval_ = 1, sessionId_ = 0;
    bool analytics_ = false, currencyAnalytics_ = false;
    std::string country_;
    Ref<WTMap> loadingTips_, specialOffers_, starterPack_, dailyLogin_, multiplierPack_, megaSale_, levelOffers_, offerPack_,
        discount_, specialItemSale_, decorationSale_, marketing_, toolCategories_, toolUpgrades_, toolExpansions_, npc_,
        levelCoins_, levelGems_, notEnoughGems_, sponsorPayOffers_, storeUrls_, topper_;
    Ref<WTArray> discounts_, staticImageCrops_, nativeAds_;
};
