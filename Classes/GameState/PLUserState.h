// What the game remembers about the player beyond the player record: answers to rate-us, messages seen, train
// points, time stamps, used reward codes, picks of rewards. Saved as "user_info" when its changed flag is set.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <string>
#include <vector>

class WTMap;

class PLUserState : public WTObject {
public:
    PLUserState();
    ~PLUserState() override;
    bool loadFromServerMap(const WTMap* map);
    WTMap* getMapR();                                 // shares the record's own maps; the caller owns the outer one
    bool isStatsChanged() const { return changed_; }
    void setStatsFlag(bool changed) { changed_ = changed; }

    // Purchases and train points
    int getInappCount() const { return inAppCount_; }
    void incrementInappCount() { change(inAppCount_, inAppCount_ < MOST ? inAppCount_ + 1 : MOST); }
    int getMaxGemsPurchased() const { return maxGems_; }
    void updateMaxPurchasedGems(int count) { if (count > maxGems_) change(maxGems_, count); }
    int getMaxCoinsPurchased() const { return maxCoins_; }
    void updateMaxPurchasedCoins(int count) { if (count > maxCoins_) change(maxCoins_, count); }
    // What the store's orders gave: their numbers, the newest last, and the packs that were given when they were paid
    // for and that the store will report once more
    bool isOrderAwarded(const std::string& order) const;
    void noteOrderAwarded(const std::string& order);
    void notePackGiven(const std::string& productId);
    bool takePackGiven(const std::string& productId);
    // All that the offer wall ever gave
    int getOfferWallGems() const { return offerWallGems_; }
    void setOfferWallGems(int total) { change(offerWallGems_, total); }
    // All gems ever given for offers and films of the advertising kits: tells which of their reports were paid already
    std::int64_t getAdvertisedGems() const { return advertisedGems_; }
    void addAdvertisedGems(int gems) { change(advertisedGems_, advertisedGems_ + gems); }
    // The rewards of WTOwedRewards that were given: the last ones, and all that still wait there
    bool isFilmPaid(const std::string& film) const;
    void noteFilmPaid(const std::string& film);
    // Awards of the server from before this time are settled; 0: none was ever looked for
    std::int64_t getAwardMark() const { return std::max(awardMark_, firstAwardMark_); }
    void setAwardMark(std::int64_t time) { change(awardMark_, time); }           // one was paid: this never falls
    void setFirstAwardMark(std::int64_t time) { change(firstAwardMark_, time); }
    void limitFirstAwardMark();                       // after a clock that was ahead
    std::int64_t getTrainPoints() const { return trainPoints_; }
    void setTrainPoints(std::int64_t points) { trainPoints_ = points < 0 ? 0 : points; }
    void addAndUpdateTrainPoints(int points, kGArithmaticOperationType operation);
    std::int64_t getServerVoucher() const { return serverVouchers_; }
    void updateServerVoucher(std::int64_t count) { change(serverVouchers_, count); }

    // Times
    std::int64_t getLastFreeAdUseTime() const { return lastFreeAd_; }
    void setLastFreeAdUseTime(std::int64_t time) { change(lastFreeAd_, time); }
    std::int64_t getDailyLoginUseTime() const { return dailyLogin_; }
    void setDailyLoginUseTime(std::int64_t time) { change(dailyLogin_, time); }
    // Spins of the daily wheel that were paid for and not used yet
    int getPaidSpins() const { return paidSpins_; }
    void changePaidSpins(int by) {
        change(paidSpins_, by < 0 ? (paidSpins_ + by > 0 ? paidSpins_ + by : 0) : paidSpins_ < MOST - by ? paidSpins_ + by : MOST);
    }
    // What the own stall paid while its owner was at a friend's: goals count it at home
    int getStallCoinsToCount() const { return stallCoinsToCount_; }
    void addStallCoinsToCount(int coins) {
        change(stallCoinsToCount_, static_cast<int>(std::clamp<std::int64_t>(std::int64_t{stallCoinsToCount_} + coins, 0, MOST)));
    }
    // The last level that was celebrated, while a newer one still waits for it; else 0
    int getCelebratedLevel() const { return celebratedLevel_; }
    void setCelebratedLevel(int level) { if (level != celebratedLevel_) change(celebratedLevel_, level); }
    std::int64_t getSocialtMsgTS() const { return socialMessages_; }
    void setSocialMsgTS(std::int64_t time) { change(socialMessages_, time); }
    void setSocialUpdateTS(std::int64_t time) { change(socialUpdate_, time); }
    std::int64_t getFollowerParsedTime() const { return followerParsed_; }
    void setFollowerMaxTime(std::int64_t time) { change(followerParsed_, time); }
    std::int64_t getLikedTimeStamp() const { return liked_; }
    void updateLatestLikeTimeStamp(std::int64_t time) { latestLike_ = time; }
    void updateLikeTimeStamp() { if (latestLike_ > liked_) change(liked_, latestLike_); }
    bool getShowLikeSprite() const { return showLike_; }
    void setShowLikeSprite(bool show) { showLike_ = show; }
    const std::string& getLastRewardsTimeStamp() const { return lastReward_; }
    void updateLastRewardsTimeStamp(const std::string& time) { change(lastReward_, time); }

    // Orders, reward codes, picks
    int getOrderIndex() const { return orderIndex_; }
    void setOrderIndex(int index) { change(orderIndex_, index); }
    bool isRewardedAlready(const std::string& code) const;
    void updateRewardMap(const std::string& code);
    bool isLikePaid() const { return likePaid_; }
    void noteLikePaid() { change(likePaid_, true); }
    WTMap* getItemsProbablityUsedCountMap() const { return picks_; }
    std::int64_t getItemsProbablityTotalUsedCount(const std::string& feature) const;
    void updateItemsProbablityUsedCount(const std::string& feature, const std::string& item, std::int64_t count);
    void forgetItemsProbablityUsedCount(const std::string& feature);

    // Messages and rate-us, each device platform for itself
    int getUserMessageCount() const;
    std::string getUserMessageId() const;
    void updateUserMessageId(const std::string& id, int platform);
    void updateUserMessageCount(int count, int platform);
    int getRatedValue() const { return rateValue("rated"); }
    void setRatedValue(int value) { setRateValue("rated", value); }
    int getRateCount() const { return rateValue("rate_count"); }
    void setRateCount(int count) { setRateValue("rate_count", count); }
    void incRateCount(int limit);
    int getRatePopUpCount() const { return rateValue("rate_popup_count"); }
    void incRatePopUpCount() { setRateValue("rate_popup_count", getRatePopUpCount() + 1); }
    void createRateUsMap();
    void checkAndCreateRateMapForPlatform(int platform);

private:
    static constexpr int MOST = std::numeric_limits<int>::max();
    template <class T, class U> void change(T& field, const U& value) { field = value; changed_ = true; }
    template <class Fields> void showFields(Fields&& saved);
    int rateValue(const char* key) const;
    void setRateValue(const char* key, int value);
    int legacyRated_ = 0, legacyRateCount_ = 10000, legacyMessageCount_ = 0, legacyPopUpCount_ = 0;
    int inAppCount_ = 0, maxGems_ = 0, maxCoins_ = 0, orderIndex_ = 0, paidSpins_ = 0, offerWallGems_ = 0, celebratedLevel_ = 0;
    int stallCoinsToCount_ = 0;
    std::int64_t serverVouchers_ = 0, trainPoints_ = 0, advertisedGems_ = 0, lastFreeAd_ = 0, dailyLogin_ = 0, socialMessages_ = 0,
                 liked_ = 0, latestLike_ = 0, socialUpdate_ = 0, followerParsed_ = 0, awardMark_ = 0, firstAwardMark_ = 0;
    std::string lastReward_;
    std::vector<std::string> orders_, packsGiven_, filmsPaid_;
    Ref<WTMap> rewardCodes_, messageIds_, messageCounts_, rateUs_, picks_;
    bool changed_ = false, showLike_ = false, likePaid_ = false;
};
