// The hub through which every feature reports what the player did. It adds what is common to all events and hands them to
// the marketing kits that the application has and the server's configuration switches on; with none of them, as on a
// desktop, an event ends in the log. Also keeps the kits' sessions and rewards, and the log of all currency changes.
//   PLAnalyticsManager.cpp   the way of an event, and the currency log
//   PLAnalyticsKits.cpp      sessions, rewards and interstitials
//   PLAnalyticsFarm.cpp      events of the farm;  ..Trade.cpp: orders, train, stall, visitors;  ..Player.cpp: all others
#pragma once

#include "PLTypes.h"
#include "WTObject.h"
#include "nGageXDelegate.h"

#include <cstdint>
#include <string>

class PLEventLogManager;
class WTArray;
class WTMap;

// What a report on the train station's repair is about.
enum kGTrainRepairAnalyticsType : int {
    kTrainRepairNone = 0,
    kTrainRepairOpened = 1,
    kTrainRepairPaid = 2,
    kTrainRepairShortCutOffered = 3,
    kTrainRepairShortCutUsed = 4,
    kTrainRepairSpeedUpOffered = 5,
    kTrainRepairSpeedUpUsed = 6,
};

class PLAnalyticsManager : public WTObject, public nGageXDelegate {
public:
    static PLAnalyticsManager* sharedPLAnalyticsManager();
    static void releaseShared();
    PLAnalyticsManager();
    ~PLAnalyticsManager() override;

    // Nothing for a null map. Forced events reach kits that the server's configuration switches off.
    void logAnalyticsEvent(const std::string& name, WTMap* values, bool force);
    WTMap* getCommonMapForLoggingR() const;           // the caller owns it
    void populateCommonLogInfo(WTMap* info) const;    // all that the farm has
    static std::string getLogKeyForObjectType(int kind);
    void GAlogScreenName(const std::string& name);

    // Every change of gems, coins, gift cards and train points
    void logCurrencyUpdateEvent(int amount, kGArithmaticOperationType operation, kGPremiumItemType type, const std::string& action);
    PLEventLogManager* getCurrencyUpdateLogManager();

    // The kits
    void startOtherAnalyticSessions();
    void startnGageSession();
    void startgrowMobileSession();
    void startAnalyticsSessions();
    void setFlurryUserId();
    void completenGageAction(const std::string& action);
    void completenGageActionValue(const std::string& action, const std::string& value);
    void getnGagePendingReward();
    int getnGageSavedReward();
    void onReceivenGageReward(int gems) override;
    void onDeltaPostSuccess();                        // what was granted is safe
    void shownGageAnaliticsPopup();
    bool showChartBoostInterstitial();
    void showInterstetialAd();                        // of two kits in turn
    void trackMatInAppActionWithParams(const std::string& a, const std::string& b, const std::string& c, const std::string& d);

    // Events. An empty name sends nothing.
    void logCommonInfoForEventId(const std::string& event);
    void logUpgradeFinishForEventId(const std::string& event) { logCommonInfoForEventId(event); }
    void logSessionEvent(const std::string& event);
    void logUIOpenEventId(const std::string& event);
    void logLevelUpEvent(const std::string& event);
    void logGameDownloadProgress(const std::string& event, float progress, std::int64_t startTicks, std::int64_t endTicks, bool success);
    void logForTutorials(const std::string& id);
    void logForAchievementComplete(const std::string& metaId, int stage);

    // .. of the farm. Harvests and feeds are counted one by one, and sent as one event when the finger is lifted.
    void updateCountforHarvestOrFeedLog(int unused, const std::string& itemKey);
    void logHarvestOrFeedEvent(const std::string& event, const std::string& idKey, const std::string& countKey);
    void logClearForm(const std::string& itemKey);
    void logTreeDieAndChop(const std::string& event, const std::string& treeKey);
    void logMakerCollectAndAddProduct(const std::string& event, const std::string& makerKey, const std::string& productKey);
    void logMakerQueueFull(const std::string& event, int size, const std::string& makerKey);
    void logProductionQueueSlotAdded(const std::string& event, const std::string& makerKey, int slot, kGPremiumItemType type, int amount);
    void logSpeedupForEventId(const std::string& event, int gems, std::int64_t timeLeft, int objectType, const std::string& itemKey,
                              bool used, const std::string& storeKey);
    void logSpeedupUseForEventId(const std::string& event, int gems, std::int64_t timeLeft);
    void logUpgradeStartForEventId(const std::string& event, kGPremiumItemType type, int amount);
    void logShortCutOfferOrUseForEventId(const std::string& type, const std::string& itemKey, const std::string& suffix,
                                         const std::string& costName, int gems, WTArray* items);
    void logCoinsShortCutOfferOrUseForEventId(const std::string& event, int coinsShortage, int gems, const std::string& costName);
    void logCoinsShortCutOfferForEventIdAndObj(
        const std::string& event, int coinsShortage, int gems, const std::string& itemKey, int objectType);
    void logExpansionStatus(const std::string& event, const std::string& area);
    void logPurchasedExpansionItem(const std::string& event, const std::string& area, const std::string& itemKey, int gems);
    void logStorageFullEventId(const std::string& event, int storageType, const std::string& itemKey);
    void logStorageUpgrade(const std::string& event);
    void logPurchasedStorageUpgradeItem(const std::string& event, const std::string& itemKey, int gems);
    void logEventWithPetHouseId(const std::string& event, const std::string& houseKey);

    // .. of orders, train, stall and visitors
    void logForOders(
        const std::string& event, const std::string& templateId, const std::string& orderId, int coins, int xps, WTArray* items);
    void logTruckOrderGetNew(const std::string& event, int gems);
    void logTrainOrdersAddNew(const std::string& event);
    void logTrainFullFillOrder(const std::string& event, int coins, int xps, const std::string& itemKey, int count);
    void logTrainAskHelpOrder(const std::string& event, const std::string& itemKey, int count);
    void logTrainHelpOrder(const std::string& event, const std::string& itemKey, int count, const std::string& neighbourId);
    void logTrainOrdersCompleteShipment(const std::string& event, int points, int xps);
    void logTrainCastOff(const std::string& event, int ordersLeft, std::int64_t timeLeft);
    void logTrainGetNow(const std::string& event, int gems, std::int64_t timeLeft);
    void logTrainLeaderBoard(const std::string& event);
    void logTrainRepairStats(const std::string& event, int type, int gems, std::int64_t timeLeft, int coins);
    void logRoadSideAddOrCollect(const std::string& event, const std::string& itemKey, int count, int coins);
    void logRoadSideBuy(const std::string& event, const std::string& neighbourId, const std::string& itemKey, int count, int coins);
    void logSaleDeletedOrSpeedUp(const std::string& event, const std::string& itemKey, int count, int coins, int gems);
    void logNewSlotAdded(const std::string& event, int slot, int value, const std::string& paidWith);      // "gems" or "friends"
    void logNewsPaperClick(const std::string& event, const std::string& sellerId, const std::string& itemKey, int count, int coins);
    void logItemSaleEvent(const std::string& event, const std::string& itemKey, int count, int gems);
    void logNpcEvents(
        const std::string& event, const std::string& visitorKey, const std::string& itemKey, int count, int price, kGPremiumItemType type);
    void logPeddlerBuyEvent(const std::string& event, const std::string& itemKey, int count, int coins);
    void logPeddlerAskEvent(const std::string& event, const std::string& itemKey, int gems);

    // .. of boxes, the mine, the daily wheel, friends and the store
    void logEventWithProductId(const std::string& event, const std::string& itemKey);
    void logLockedMysteryBoxFound(const std::string& event) { logCommonInfoForEventId(event); }
    void logUnLockedMysteryBoxOpened(const std::string& event, const std::string& itemKey, int count);
    void logLockedMysteryBoxOpened(const std::string& event, const std::string& itemKey, int count, int gems);
    void logOfferedLoginBonus(const std::string& event, int gems);
    void logPremiumLoginBonusUsed(const std::string& event, int gems, const std::string& itemKey, int count);
    void logFreeLoginBonusAvailed(const std::string& event, const std::string& itemKey, int count);
    void logFriendRequestEvent(const std::string& event);
    void logInviteCodeEvent(const std::string& event);
    void logMessagesEvent(const std::string& event, bool toFriend, const std::string& userId, const std::string& itemKey);
    void logVistFriendOrFollowerForm(const std::string& event, const std::string& userId, int kind);
    void logForTreeRevive(const std::string& event);
    void logForGiftCatalog(const std::string& event, const std::string& packKey, const std::string& itemKey);
    void logNotEnoughGems(const std::string& event, const std::string& productId);
    void logInApp(const std::string& event, const std::string& productId, bool coins);
    void logInAppStarterPack(const std::string& event, const std::string& productId, int coins, int gems, const std::string& decoration);
    void logForSpecialOffer(const std::string& event, const std::string& productId, std::int64_t timeLeft);
    void logGemsCreditedEvent(const std::string& event, int gems);
    void logMOfferWallOpen(const std::string& event) { logCommonInfoForEventId(event); }
    void logMOfferWallGems(const std::string& event, const std::string& gems);

private:
    bool isnGageOn() const;

    int pendingReward_ = 0;                           // gems granted by the engagement kit, which does not know it yet
    bool secondInterstitial_ = false;                 // whose turn is next
    Ref<WTMap> counts_;                               // by item: harvests and feeds that are not sent yet
    Ref<PLEventLogManager> currencyLog_;
};
