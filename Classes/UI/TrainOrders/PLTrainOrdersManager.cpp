#include "PLTrainOrdersManager.h"

#include "engine/NotBuiltYet.h"

void PLTrainOrdersManager::loadStation() { NOT_BUILT_YET(); }
void PLTrainOrdersManager::loadUITrain(float) { NOT_BUILT_YET(); }
bool PLTrainOrdersManager::showLevelUpIfRequired() { NOT_BUILT_YET(); return false; }
bool PLTrainOrdersManager::isTrainOrdersEnabled() { NOT_BUILT_YET(); return false; }
bool PLTrainOrdersManager::isTrainMovingDuringTutorial() { NOT_BUILT_YET(); return false; }
bool PLTrainOrdersManager::isTrainObjectExist() { NOT_BUILT_YET(); return false; }
bool PLTrainOrdersManager::isOrdersGenerated() { NOT_BUILT_YET(); return false; }
WTMap* PLTrainOrdersManager::getOrdersMap() { NOT_BUILT_YET(); return nullptr; }
bool PLTrainOrdersManager::handleSpecialObjsSingleTouchEvent(GridPoint, Point) { NOT_BUILT_YET(); return false; }
int PLTrainOrdersManager::getTrainRepairStatus() { NOT_BUILT_YET(); return 0; }
int PLTrainOrdersManager::getTrainUnlockLevel() { NOT_BUILT_YET(); return 500; }
int PLTrainOrdersManager::getTrainRepairTimeBasedSpeedUpCost() { NOT_BUILT_YET(); return 0; }
std::int64_t PLTrainOrdersManager::getTrainRepairRemainingTime() { NOT_BUILT_YET(); return 0; }
WTMap* PLTrainOrdersManager::getRepairTimerMap() { NOT_BUILT_YET(); return nullptr; }
void PLTrainOrdersManager::repairTrain() { NOT_BUILT_YET(); }
bool PLTrainOrdersManager::performTrainRepairTask(bool, PLLayer*) { NOT_BUILT_YET(); return false; }
void PLTrainOrdersManager::showTrainOrders(GridPoint) { NOT_BUILT_YET(); }
void PLTrainOrdersManager::playTutorial() { NOT_BUILT_YET(); }
void PLTrainOrdersManager::completedAnimationCallBack() { NOT_BUILT_YET(); }
bool PLTrainOrdersManager::populateTrainModel(WTMap*) { NOT_BUILT_YET(); return true; }
bool PLTrainOrdersManager::populateTrainOrders(WTArray*) { NOT_BUILT_YET(); return true; }
void PLTrainOrdersManager::handleServerUpdates(WTArray*) { NOT_BUILT_YET(); }
