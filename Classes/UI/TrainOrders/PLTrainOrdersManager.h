// The train, its orders and the station's repair.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"
#include "engine/Geometry.h"

#include <cstdint>

class PLLayer;
class WTArray;
class WTMap;

class PLTrainOrdersManager : public WTObject {
public:
    void loadStation();
    void loadUITrain(float dt);
    bool showLevelUpIfRequired();
    bool isTrainOrdersEnabled();
    bool isTrainMovingDuringTutorial();
    bool isTrainObjectExist();
    bool isOrdersGenerated();
    WTMap* getOrdersMap();                            // the goods that the cars ask for
    bool handleSpecialObjsSingleTouchEvent(GridPoint cell, Point touch);
    int getTrainRepairStatus();
    int getTrainUnlockLevel();
    int getTrainRepairTimeBasedSpeedUpCost();
    std::int64_t getTrainRepairRemainingTime();
    WTMap* getRepairTimerMap();
    void repairTrain();
    bool performTrainRepairTask(bool speedUp, PLLayer* layer);
    void showTrainOrders(GridPoint cell);
    void playTutorial();
    void completedAnimationCallBack();
    bool populateTrainModel(WTMap* train);
    bool populateTrainOrders(WTArray* orders);
    void handleServerUpdates(WTArray* updates);
};
