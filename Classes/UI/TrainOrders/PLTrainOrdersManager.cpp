#include "PLTrainOrdersManager.h"

#include "PLDeltaManager.h"
#include "engine/NotBuiltYet.h"

bool PLTrainOrdersManager::populateTrainModel(WTMap*) { NOT_BUILT_YET(); return true; }
bool PLTrainOrdersManager::populateTrainOrders(WTArray*) { NOT_BUILT_YET(); return true; }
void PLTrainOrdersManager::handleServerUpdates(WTArray*) { NOT_BUILT_YET(); }
void PLTrainOrdersManager::loadStation() { NOT_BUILT_YET(); }
void PLTrainOrdersManager::loadUITrain(float) { NOT_BUILT_YET(); }
bool PLTrainOrdersManager::showLevelUpIfRequired() { NOT_BUILT_YET(); return false; }
bool PLTrainOrdersManager::handleSpecialObjsSingleTouchEvent(GridPoint, Point) { NOT_BUILT_YET(); return false; }
void PLTrainOrdersManager::showTrainOrders(GridPoint) { NOT_BUILT_YET(); }
void PLTrainOrdersManager::playTutorial() { NOT_BUILT_YET(); }
bool PLTrainOrdersManager::isTrainMovingDuringTutorial() { NOT_BUILT_YET(); return false; }
void PLTrainOrdersManager::setTrainMoveType(pl_kTrainMoveType) { NOT_BUILT_YET(); }
int PLTrainOrdersManager::getTrainUnlockLevel() { NOT_BUILT_YET(); return 500; }
bool PLTrainOrdersManager::isTrainOrdersEnabled() { NOT_BUILT_YET(); return false; }
PLTrainModel* PLTrainOrdersManager::getTrainObject() const { NOT_BUILT_YET(); return nullptr; }
bool PLTrainOrdersManager::isTrainObjectExist() { NOT_BUILT_YET(); return false; }
bool PLTrainOrdersManager::isOrdersGenerated() { NOT_BUILT_YET(); return false; }
WTMap* PLTrainOrdersManager::getOrdersMap() { NOT_BUILT_YET(); return nullptr; }
PLTrainOrderModel* PLTrainOrdersManager::getTrainOrderForId(const std::string&) const { NOT_BUILT_YET(); return nullptr; }
int PLTrainOrdersManager::getCurrentlyFilledOrderCount() const { NOT_BUILT_YET(); return 0; }
int PLTrainOrdersManager::getCurrentlyRequestedOrderCount() const { NOT_BUILT_YET(); return 0; }
void PLTrainOrdersManager::generateNewTrainOrders(std::int64_t, bool, bool, bool) { NOT_BUILT_YET(); }
std::int64_t PLTrainOrdersManager::getTrainArrivalInterval() const { NOT_BUILT_YET(); return 0; }
std::int64_t PLTrainOrdersManager::getTrainOnStationInterval() const { NOT_BUILT_YET(); return 0; }
int PLTrainOrdersManager::getTrainBasePoints() const { NOT_BUILT_YET(); return 0; }
int PLTrainOrdersManager::getTrainTimeBonusPoints() const { NOT_BUILT_YET(); return 0; }
bool PLTrainOrdersManager::checkAndFillOrderForOrderId(const std::string&, PLTrainOrdersPopUp*) { NOT_BUILT_YET(); return false; }
void PLTrainOrdersManager::resourceNeededCallbackForOrderId(const std::string&, bool, int) { NOT_BUILT_YET(); }
bool PLTrainOrdersManager::shipTrainOrders(bool) { NOT_BUILT_YET(); return false; }
void PLTrainOrdersManager::awardRewardsAndGenerateOrdersOnTrainDeparture() { NOT_BUILT_YET(); }
void PLTrainOrdersManager::updateOrdersSetExpired(bool) { NOT_BUILT_YET(); }
int PLTrainOrdersManager::getMaxHelpOrdersLimit() const { NOT_BUILT_YET(); return 0; }
bool PLTrainOrdersManager::makeHelpRequestForOrderId(const std::string&) { NOT_BUILT_YET(); return false; }
WTArray* PLTrainOrdersManager::getHelpRequiredOrdersR() const { NOT_BUILT_YET(); return nullptr; }
bool PLTrainOrdersManager::sendCancelAllhelpRequestToServer(bool, int, bool, bool, WTArray*) { NOT_BUILT_YET(); return false; }
bool PLTrainOrdersManager::isDisplayRequiredOnNeighbour(bool) { NOT_BUILT_YET(); return false; }
WTMap* PLTrainOrdersManager::getServerUpdatesAfterHelpDone() const { NOT_BUILT_YET(); return nullptr; }
WTMap* PLTrainOrdersManager::getResponseDataAfterHelpDone() const { NOT_BUILT_YET(); return nullptr; }
int PLTrainOrdersManager::getTrainShortcutCost() const { NOT_BUILT_YET(); return 0; }
bool PLTrainOrdersManager::performTrainArrivalShortCutTask() { NOT_BUILT_YET(); return false; }
void PLTrainOrdersManager::resourceNeededCallback(bool, int) { NOT_BUILT_YET(); }
int PLTrainOrdersManager::getTrainRepairStatus() { NOT_BUILT_YET(); return 0; }
void PLTrainOrdersManager::setTrainRepairStatus(kGTrainRepairModeType, bool, std::int64_t) { NOT_BUILT_YET(); }
int PLTrainOrdersManager::getTrainRepairCost() const { NOT_BUILT_YET(); return 0; }
int PLTrainOrdersManager::getTrainRepairCurrencyType() const { NOT_BUILT_YET(); return 0; }
int PLTrainOrdersManager::getTrainRepairTimeBasedSpeedUpCost() { NOT_BUILT_YET(); return 0; }
std::int64_t PLTrainOrdersManager::getTrainRepairRemainingTime() { NOT_BUILT_YET(); return 0; }
WTMap* PLTrainOrdersManager::getRepairTimerMap() { NOT_BUILT_YET(); return nullptr; }
bool PLTrainOrdersManager::performTrainRepairTask(bool, PLLayer*) { NOT_BUILT_YET(); return false; }
void PLTrainOrdersManager::scheduleTrainRepairing() { NOT_BUILT_YET(); }
void PLTrainOrdersManager::repairTrain() { NOT_BUILT_YET(); }
void PLTrainOrdersManager::updateTrainStationState() { NOT_BUILT_YET(); }
void PLTrainOrdersManager::completedAnimationCallBack() { NOT_BUILT_YET(); }

void PLTrainOrdersManager::setTrainPointsIfMissing() {
    PLTrainModel* train = getTrainObject();
    if (!train || train->isTrainPointsSet()) return;
    train->setTrainOrderRewardTrainPoints(getTrainBasePoints());
    PLDeltaManager::sharedDeltaManager(true)->addObject(train, kObjectTrain);
}
