#include "PLAnalyticsManager.h"

#include "engine/NotBuiltYet.h"

PLAnalyticsManager* PLAnalyticsManager::sharedPLAnalyticsManager() {
    static Ref<PLAnalyticsManager> shared = makeRef<PLAnalyticsManager>();
    return shared;
}
void PLAnalyticsManager::GAlogScreenName(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::getnGagePendingReward() { NOT_BUILT_YET(); }
void PLAnalyticsManager::logCurrencyUpdateEvent(int, kGArithmaticOperationType, kGPremiumItemType, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logFriendRequestEvent(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logInviteCodeEvent(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logForGiftCatalog(const std::string&, const std::string&, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logGameDownloadProgress(const std::string&, float, std::int64_t, std::int64_t, bool) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logLevelUpEvent(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logSessionEvent(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logUIOpenEventId(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logCommonInfoForEventId(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::onDeltaPostSuccess() { NOT_BUILT_YET(); }
void PLAnalyticsManager::setFlurryUserId() { NOT_BUILT_YET(); }
void PLAnalyticsManager::startOtherAnalyticSessions() { NOT_BUILT_YET(); }
void PLAnalyticsManager::logClearForm(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logCoinsShortCutOfferOrUseForEventId(const std::string&, int, int, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logShortCutOfferOrUseForEventId(const std::string&, const std::string&, const std::string&, const std::string&,
                                                         int, WTArray*) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logExpansionStatus(const std::string&, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logHarvestOrFeedEvent(const std::string&, const std::string&, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::updateCountforHarvestOrFeedLog(int, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTreeDieAndChop(const std::string&, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logMakerCollectAndAddProduct(const std::string&, const std::string&, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logMakerQueueFull(const std::string&, int, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logSpeedupForEventId(const std::string&, int, std::int64_t, int, const std::string&, bool, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logProductionQueueSlotAdded(const std::string&, const std::string&, int, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::completenGageAction(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logStorageFullEventId(const std::string&, int, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logStorageUpgrade(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logPurchasedStorageUpgradeItem(const std::string&, const std::string&, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logPurchasedExpansionItem(const std::string&, const std::string&, const std::string&, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logForTutorials(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logForOders(const std::string&, const std::string&, const std::string&, int, int, WTArray*) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logRoadSideAddOrCollect(const std::string&, const std::string&, int, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logRoadSideBuy(const std::string&, const std::string&, const std::string&, int, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logSaleDeletedOrSpeedUp(const std::string&, const std::string&, int, int, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logNewSlotAdded(const std::string&, int, int, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logVistFriendOrFollowerForm(const std::string&, const std::string&, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logForTreeRevive(const std::string&, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTruckOrderGetNew(const std::string&, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logForAchievementComplete(const std::string&, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTrainOrdersAddNew(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTrainFullFillOrder(const std::string&, int, int, const std::string&, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTrainAskHelpOrder(const std::string&, const std::string&, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTrainHelpOrder(const std::string&, const std::string&, int, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTrainOrdersCompleteShipment(const std::string&, int, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTrainCastOff(const std::string&, int, std::int64_t) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTrainGetNow(const std::string&, int, std::int64_t) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTrainLeaderBoard(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logTrainRepairStats(const std::string&, int, int, std::int64_t, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logPeddlerBuyEvent(const std::string&, const std::string&, int, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logNewsPaperClick(const std::string&, const std::string&, const std::string&, int, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logItemSaleEvent(const std::string&, const std::string&, int, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logPeddlerAskEvent(const std::string&, const std::string&, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logNpcEvents(const std::string&, const std::string&, const std::string&, int, int, kGPremiumItemType) { NOT_BUILT_YET(); }
WTMap* PLAnalyticsManager::getCommonMapForLoggingR() { NOT_BUILT_YET(); return nullptr; }
void PLAnalyticsManager::logAnalyticsEvent(const std::string&, WTMap*, bool) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logEventWithProductId(const std::string&, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logLockedMysteryBoxFound(const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logUnLockedMysteryBoxOpened(const std::string&, const std::string&, int) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logLockedMysteryBoxOpened(const std::string&, const std::string&, int, int) { NOT_BUILT_YET(); }
bool PLAnalyticsManager::showChartBoostInterstitial() { NOT_BUILT_YET(); return false; }
void PLAnalyticsManager::logEventWithPetHouseId(const std::string&, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::shownGageAnaliticsPopup() { NOT_BUILT_YET(); }
void PLAnalyticsManager::logNotEnoughGems(const std::string&, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logInApp(const std::string&, const std::string&, bool) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logInAppStarterPack(const std::string&, const std::string&, int, int, const std::string&) { NOT_BUILT_YET(); }
void PLAnalyticsManager::logMOfferWallGems(const std::string&, const std::string&) { NOT_BUILT_YET(); }
