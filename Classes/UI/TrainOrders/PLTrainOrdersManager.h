// The train, its orders and the station's repair. It owns the records and the train on the map; the popups register
// themselves here while they are open. Where the train is follows from its arrival and the clock alone.
// PLTrainOrdersManager.cpp has the records, the farm and the station, ..Generation.cpp makes the next train, ..Freight.cpp
// fills its orders and pays for them, ..Help.cpp deals with friends.
#pragma once

#include "PLPreConstruction.h"
#include "PLTrainModel.h"
#include "PLTrainOrdersHandlerDelegate.h"
#include "PLTypes.h"
#include "WTMap.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

class PLLayer;
class PLTrainNextOrdersPopUp;
class PLTrainOrderJsonManager;
class PLTrainOrderModel;
class PLTrainOrdersHandler;
class PLTrainOrdersHelpHandler;
class PLTrainOrdersHelpManager;
class PLTrainOrdersPopUp;
class PLTrainRepairPopUp;
class PLUITrain;
class WTArray;

// Why the train moves or its orders end.
enum pl_kTrainMoveType : int { kTrainMoveStayOver = 0, kTrainMoveSentOff = 1, kTrainMoveUnknown = 2, kTrainMoveSettled = 3 };

class PLTrainOrdersManager : public WTObject, public PLPreConstructionDelegate, public PLTrainOrdersHandlerDelegate {
public:
    PLTrainOrdersManager();
    ~PLTrainOrdersManager() override;

    // The saved game
    bool populateTrainModel(WTMap* train);
    bool populateTrainOrders(WTArray* orders);
    void handleServerUpdates(WTArray* updates);       // friends have filled orders
    void populateOrderLogs(WTMap* log) const;         // one order of each car, for the statistics

    // The server
    void sendServerCallToLoadOrders();
    bool loadArrayFromServerThroughVgRequest(WTArray* orders) override;
    void releaseTrainHandler() override;
    void postTrainPointsToServer();                   // for the leaderboards
    void postTrainPointsAgain();                      // there is a connection: if the last ones never came there
    void postPastEventWithNextConnection();           // nobody knows any more whether its last points came there
    void trainPointsAnswered() override;

    // On the farm
    void loadStation();
    void loadUITrain(float dt = 0);
    void renewAfterPause();                           // its timers stood still while the game was away
    bool showLevelUpIfRequired();
    bool handleSpecialObjsSingleTouchEvent(GridPoint cell, Point touch);
    void showTrainOrders(GridPoint cell);
    void playTutorial();
    bool isTrainMovingDuringTutorial();
    bool isFirstTrainExpected() const;                // also the first one of a repaired station
    bool isTrainMoving() const { return moving_; }
    void setTrainMoving(bool moving) { moving_ = moving; }
    void setTrainMoveType(pl_kTrainMoveType type) { moveType_ = type; }
    int getTrainUnlockLevel();
    bool isTrainOrdersEnabled();

    // The train and its orders
    PLTrainModel* getTrainObject() const { return train_; }            // null until there is one
    bool isTrainObjectExist() const { return train_ != nullptr; }
    bool isOrdersGenerated() const { return orders_ && orders_->count() > 0; }
    // The three PLTrainOrderModel of a car by the good it asks for; null before the first train.
    WTMap* getOrdersMap() const { return orders_; }
    PLTrainOrderModel* getTrainOrderForId(const std::string& id) const;
    int getCurrentlyFilledOrderCount() const;
    int getCurrentlyRequestedOrderCount() const;
    void generateNewTrainOrders(std::int64_t delay, bool unused, bool useInterval, bool arriveNow);
    std::int64_t getTrainArrivalTime() const;         // seconds until it comes; -1: it is here
    std::int64_t getTrainArrivalInterval() const;
    std::int64_t getTrainOnStationInterval() const;
    int getTrainBasePoints() const;
    void trainArrived();                              // at the own station
    void setTrainPointsIfMissing();                   // the train was seen at the own station
    int getTrainTimeBonusPoints() const;

    // Filling and leaving
    bool checkAndFillOrderForOrderId(const std::string& id, PLTrainOrdersPopUp* popUp); // false: goods are missing, the popup hears more
    void resourceNeededCallbackForOrderId(const std::string& id, bool done, int gemsUsed);
    bool shipTrainOrders(bool castOff);
    void awardRewardsAndGenerateOrdersOnTrainDeparture();
    void updateOrdersSetExpired(bool record);

    // Friends' help
    PLTrainOrdersHelpManager* getHelpManager();
    int getMaxHelpOrdersLimit() const;
    bool makeHelpRequestForOrderId(const std::string& id);
    WTArray* getHelpRequiredOrdersR() const;          // null when there is none
    bool sendCancelAllhelpRequestToServer(bool unused, int session, bool markExpired, bool regenerate, WTArray* orderIds);
    bool isDisplayRequiredOnNeighbour(bool force);
    void updateOrderOnServerCallDone(const PLTrainOrdersHelpHandler* request, const WTMap* reply, int code);
    void cancelAllRequestsCallBack(bool ofThisFarm);
    WTMap* getServerUpdatesAfterHelpDone() const { return helpedOrders_; }     // order ids filled by friends since the train looked last
    // By order id: the player's "user_level" and "user_xps" before he helped.
    WTMap* getResponseDataAfterHelpDone() const { return helpRewards_; }

    // The next train at once
    int getTrainShortcutCost() const;
    bool performTrainArrivalShortCutTask();
    void resourceNeededCallback(bool done, int cost);

    // The station's repair
    bool isRuinIntroduced();                          // now: until the player knows it, only the station hears his taps
    int getTrainRepairStatus() const { return train_ ? train_->getTrainRepairStatus() : kTrainRepairUnset; }
    void setTrainRepairStatus(kGTrainRepairModeType status, bool setStart, std::int64_t start);
    int getTrainRepairCost() const;
    int getTrainRepairCurrencyType() const;           // a kGPremiumItemType
    std::int64_t getTrainRepairTime() const;
    int getTrainRepairSpeedUpCost() const;            // for all of that time
    int getTrainRepairTimeBasedSpeedUpCost() const;   // for what is left of it
    std::int64_t getTrainRepairRemainingTime() const;
    WTMap* getRepairTimerMap();                       // for the timer's window, until it is asked again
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
    static constexpr int ALL = 9;                     // orders of a whole train
    static const WTMap* constants();                  // null when the configuration has none
    static std::int64_t constant(const char* key, std::int64_t usual);
    static float factor(const char* key);
    std::vector<PLTrainOrderModel*> getOrders() const;

    // On the farm
    PLUITrain* makeView(bool atStation, bool tutorialStand);           // null while there is no farm to see
    void loadUitrainAfterCall();
    void refreshPopUps();
    bool showRepair();                                // true: the station takes no trains yet
    bool endStay();                                   // while the game was away; true: the server is asked first
    bool isStayOver() const;
    bool wasSeen() const;                             // the player had this train at his station

    // The next train
    WTMap* getCandidatesR(PLTrainOrderJsonManager* coins, int level) const;
    int addCar(int car, const std::string& good, int coins);           // the XP of its orders
    static int getMaxItemCount();                     // of one order
    static int getMaxHelpItemCount();                 // .. of a neighbour
    static int getPointsForHelp(int xps);
    std::int64_t getNextArrival(std::int64_t delay, bool useInterval, bool arriveNow);

    // Freight
    bool isFillable(const PLTrainOrderModel* order) const;
    void fillOwnOrder(PLTrainOrderModel* order, int gemsUsed);
    void fillNeighboursOrder(PLTrainOrderModel* order);
    void awardRewardsOfShipment(bool animate);
    void awardFullTrain(bool animate);
    std::string awardTickets();                       // which, or ""
    PLTrainOrderModel* getShownOrder(const PLTrainOrdersHelpHandler* request) const;
    void takeHelpBack(const PLTrainOrdersHelpHandler* request, const WTMap* action);

    Ref<PLTrainModel> train_;
    Ref<WTMap> orders_;
    Ref<PLUITrain> view_;
    Ref<PLTrainOrdersHelpManager> helps_;
    Ref<PLTrainOrdersHandler> request_;
    Ref<PLPreConstruction> dust_;
    Ref<WTMap> helpedOrders_, helpRewards_, repairTimer_;
    pl_kTrainMoveType moveType_ = kTrainMoveUnknown;
    bool placed_ = false, movingInTutorial_ = false;
    PLTrainOrdersPopUp* ordersPopUp_ = nullptr;       // borrowed, as all popups
    PLTrainNextOrdersPopUp* nextPopUp_ = nullptr;
    PLTrainRepairPopUp* repairPopUp_ = nullptr;
    bool ordersOpen_ = false, nextOpen_ = false, moving_ = false;
};
