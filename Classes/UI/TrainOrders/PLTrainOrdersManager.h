// The train, its orders and the station's repair. It owns the records and the train on the map; the popups register
// themselves here while they are open.
#pragma once

#include "PLPreConstruction.h"
#include "PLTrainModel.h"
#include "PLTypes.h"
#include "WTObject.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <string>

class PLLayer;
class PLTrainNextOrdersPopUp;
class PLTrainOrderModel;
class PLTrainOrdersPopUp;
class PLTrainRepairPopUp;
class WTArray;
class WTMap;

// Why the train moves or its orders end.
enum pl_kTrainMoveType : int { kTrainMoveStayOver = 0, kTrainMoveSentOff = 1, kTrainMoveUnknown = 2, kTrainMoveSettled = 3 };

class PLTrainOrdersManager : public WTObject, public PLPreConstructionDelegate {
public:
    // The saved game
    bool populateTrainModel(WTMap* train);
    bool populateTrainOrders(WTArray* orders);
    void handleServerUpdates(WTArray* updates);

    // On the farm
    void loadStation();
    void loadUITrain(float dt);
    bool showLevelUpIfRequired();
    bool handleSpecialObjsSingleTouchEvent(GridPoint cell, Point touch);
    void showTrainOrders(GridPoint cell);
    void playTutorial();
    bool isTrainMovingDuringTutorial();
    bool isTrainMoving() const { return moving_; }
    void setTrainMoving(bool moving) { moving_ = moving; }
    void setTrainMoveType(pl_kTrainMoveType type);
    int getTrainUnlockLevel();
    bool isTrainOrdersEnabled();

    // The train and its orders
    PLTrainModel* getTrainObject() const;             // null until there is one
    bool isTrainObjectExist();
    bool isOrdersGenerated();
    WTMap* getOrdersMap();                            // the three PLTrainOrderModel of a car by the good it asks for; null before the first train
    PLTrainOrderModel* getTrainOrderForId(const std::string& id) const;
    int getCurrentlyFilledOrderCount() const;
    int getCurrentlyRequestedOrderCount() const;
    void generateNewTrainOrders(std::int64_t delay, bool unused, bool useInterval, bool arriveNow);
    std::int64_t getTrainArrivalInterval() const;
    std::int64_t getTrainOnStationInterval() const;
    int getTrainBasePoints() const;
    void setTrainPointsIfMissing();                   // the train was seen at the own station
    int getTrainTimeBonusPoints() const;

    // Filling and leaving
    bool checkAndFillOrderForOrderId(const std::string& id, PLTrainOrdersPopUp* popUp);        // false: goods are missing, the popup hears more
    void resourceNeededCallbackForOrderId(const std::string& id, bool done, int gemsUsed);
    bool shipTrainOrders(bool castOff);
    void awardRewardsAndGenerateOrdersOnTrainDeparture();
    void updateOrdersSetExpired(bool record);

    // Friends' help
    int getMaxHelpOrdersLimit() const;
    bool makeHelpRequestForOrderId(const std::string& id);
    WTArray* getHelpRequiredOrdersR() const;          // null when there is none
    bool sendCancelAllhelpRequestToServer(bool unused, int session, bool markExpired, bool regenerate, WTArray* orderIds);
    bool isDisplayRequiredOnNeighbour(bool force);
    WTMap* getServerUpdatesAfterHelpDone() const;     // order ids filled by friends since the train looked last
    WTMap* getResponseDataAfterHelpDone() const;      // by order id: the player's "user_level" and "user_xps" before he helped

    // The next train at once
    int getTrainShortcutCost() const;
    bool performTrainArrivalShortCutTask();
    void resourceNeededCallback(bool done, int gems);

    // The station's repair
    int getTrainRepairStatus();
    void setTrainRepairStatus(kGTrainRepairModeType status, bool setStart, std::int64_t start);
    int getTrainRepairCost() const;
    int getTrainRepairCurrencyType() const;           // a kGPremiumItemType
    int getTrainRepairTimeBasedSpeedUpCost();
    std::int64_t getTrainRepairRemainingTime();
    WTMap* getRepairTimerMap();
    bool performTrainRepairTask(bool speedUp, PLLayer* layer);
    void scheduleTrainRepairing();
    void repairTrain();
    void updateTrainStationState();
    void completedAnimationCallBack() override;

    // Open popups
    PLTrainOrdersPopUp* getTrainOrdersPopUpIfAvailable() const { return ordersPopUp_; }
    void setTrainOrdersPopUp(PLTrainOrdersPopUp* popUp) { ordersPopUp_ = popUp; }
    bool isOrdersPopUpOpened() const { return ordersOpen_; }
    void setOrdersPopUpOpened(bool open) { ordersOpen_ = open; }
    PLTrainNextOrdersPopUp* getNextTrainOrdersPopUp() const { return nextPopUp_; }
    void setNextTrainOrdersPopUp(PLTrainNextOrdersPopUp* popUp) { nextPopUp_ = popUp; }
    PLTrainRepairPopUp* getTrainRepairPopUp() const { return repairPopUp_; }
    void setTrainRepairPopUp(PLTrainRepairPopUp* popUp) { repairPopUp_ = popUp; }
    bool isNextOrdersPopUpOpened() const { return nextOpen_; }
    void setNextOrdersPopUpOpened(bool open) { nextOpen_ = open; }    // the repair's popup counts too

private:
    PLTrainOrdersPopUp* ordersPopUp_ = nullptr;       // borrowed, as all popups
    PLTrainNextOrdersPopUp* nextPopUp_ = nullptr;
    PLTrainRepairPopUp* repairPopUp_ = nullptr;
    bool ordersOpen_ = false, nextOpen_ = false, moving_ = false;
};
