// The hub through which every feature reports what happened.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <cstdint>
#include <string>

class WTArray;
class WTMap;

class PLAnalyticsManager : public WTObject {
public:
    static PLAnalyticsManager* sharedPLAnalyticsManager();
    void GAlogScreenName(const std::string& name);
    void getnGagePendingReward();
    void logCurrencyUpdateEvent(int amount, kGArithmaticOperationType operation, kGPremiumItemType type, const std::string& key);
    void logFriendRequestEvent(const std::string& event);
    void logInviteCodeEvent(const std::string& event);
    void logForGiftCatalog(const std::string& event, const std::string& first, const std::string& second);
    void logGameDownloadProgress(const std::string& name, float progress, std::int64_t startTicks, std::int64_t nowTicks, bool success);
    void logLevelUpEvent(const std::string& name);
    void logSessionEvent(const std::string& name);
    void logUIOpenEventId(const std::string& name);
    void logCommonInfoForEventId(const std::string& name);
    void onDeltaPostSuccess();
    void setFlurryUserId();
    void startOtherAnalyticSessions();
    void logClearForm(const std::string& itemKey);
    void logCoinsShortCutOfferOrUseForEventId(const std::string& event, int coins, int gems, const std::string& costName);
    void logShortCutOfferOrUseForEventId(const std::string& type, const std::string& itemKey, const std::string& event,
                                         const std::string& costName, int gems, WTArray* items);
    void logExpansionStatus(const std::string& event, const std::string& area);
    void logHarvestOrFeedEvent(const std::string& event, const std::string& idKey, const std::string& countKey);
    void updateCountforHarvestOrFeedLog(int count, const std::string& key);
    void logTreeDieAndChop(const std::string& event, const std::string& key);
    void logMakerCollectAndAddProduct(const std::string& event, const std::string& makerKey, const std::string& recipeKey);
    void logMakerQueueFull(const std::string& event, int size, const std::string& makerKey);
    void logSpeedupForEventId(const std::string& event, int price, std::int64_t timeLeft, int objectType, const std::string& itemKey,
                              bool used, const std::string& storeKey);
    void logProductionQueueSlotAdded(const std::string& event, const std::string& storeKey, int slot, int price);
    void completenGageAction(const std::string& name);
    void logStorageFullEventId(const std::string& event, int storageType, const std::string& itemKey);
    void logStorageUpgrade(const std::string& event);
    void logPurchasedStorageUpgradeItem(const std::string& event, const std::string& itemKey, int gems);
    void logPurchasedExpansionItem(const std::string& event, const std::string& area, const std::string& itemKey, int gems);
    void logNotEnoughGems(const std::string& event, const std::string& productId);
    void logForTutorials(const std::string& id);
    void logForOders(const std::string& event, const std::string& templateId, const std::string& orderId, int coins, int xps, WTArray* items);
    void logVistFriendOrFollowerForm(const std::string& event, const std::string& userId, int from);
    void logForTreeRevive(const std::string& event, const std::string& treeKey);
    void logTruckOrderGetNew(const std::string& event, int gems);
    void logRoadSideAddOrCollect(const std::string& event, const std::string& itemKey, int count, int coins);
    void logRoadSideBuy(const std::string& event, const std::string& neighbourId, const std::string& itemKey, int count, int coins);
    void logSaleDeletedOrSpeedUp(const std::string& event, const std::string& itemKey, int count, int coins, int gems);
    void logNewSlotAdded(const std::string& event, int slot, int cost, const std::string& mode);
    void logForAchievementComplete(const std::string& metaId, int stage);
    void logTrainOrdersAddNew(const std::string& event);
    void logTrainFullFillOrder(const std::string& event, int coins, int xps, const std::string& itemKey, int count);
    void logTrainAskHelpOrder(const std::string& event, const std::string& itemKey, int count);
    void logTrainHelpOrder(const std::string& event, const std::string& itemKey, int count, const std::string& neighbourId);
    void logTrainOrdersCompleteShipment(const std::string& event, int points, int xps);
    void logTrainCastOff(const std::string& event, int ordersLeft, std::int64_t secondsLeft);
    void logTrainGetNow(const std::string& event, int gems, std::int64_t secondsLeft);
    void logTrainLeaderBoard(const std::string& event);
    void logTrainRepairStats(const std::string& name, int type, int price, std::int64_t time, const std::string& extra);
    void logPeddlerBuyEvent(const std::string& event, const std::string& itemKey, int quantity, int price);
    void logPeddlerAskEvent(const std::string& event, const std::string& itemKey, int gems);
    void logNewsPaperClick(const std::string& event, const std::string& sellerId, const std::string& itemKey, int quantity, int price);
    void logItemSaleEvent(const std::string& event, const std::string& itemKey, int quantity, int price);
    void logNpcEvents(const std::string& event, const std::string& visitorKey, const std::string& itemKey, int quantity, int price, kGPremiumItemType type);
    WTMap* getCommonMapForLoggingR();                 // the caller owns it
    void logAnalyticsEvent(const std::string& name, WTMap* values, bool timed);
    void logEventWithProductId(const std::string& event, const std::string& itemKey);
    void logLockedMysteryBoxFound(const std::string& event);
    void logUnLockedMysteryBoxOpened(const std::string& event, const std::string& itemKey, int count);
    void logLockedMysteryBoxOpened(const std::string& event, const std::string& itemKey, int count, int gems);
    bool showChartBoostInterstitial();
    void logEventWithPetHouseId(const std::string& event, const std::string& houseKey);
    void shownGageAnaliticsPopup();
    void logInApp(const std::string& event, const std::string& productId, bool coins);
    void logInAppStarterPack(const std::string& event, const std::string& productId, int coins, int gems, const std::string& decoration);
    void logMOfferWallGems(const std::string& event, const std::string& gems);
};
