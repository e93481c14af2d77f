// The train on the map. It comes along the track above the farm's cells, stands at the station, where a tap opens its
// orders, and drives off. When it moves follows from the times in the train's record; PLTrainOrdersManager owns both,
// and pays for the freight and orders the next train when this one leaves.
#pragma once

#include "PLHudRest.h"
#include "PLLayer.h"
#include "PLMainController.h"
#include "engine/Node.h"

class PLTrainModel;

class PLUITrain : public PLLayer, public PLMainLayerMoveDelegate {
public:
    // At the station, or out of sight at the track's beginning. The first train is introduced at a place of its own.
    PLUITrain(bool atStation, bool tutorialStand);
    ~PLUITrain() override;

    // Its place and its cars
    void setPositionOfTrain(bool atStation, bool tutorialStand);
    void updateTrainCars(const PLTrainModel* train);
    void applyTrainOnStationLoadSettings();           // it was there already when the farm was loaded
    bool isAtStation() const { return atStation_; }

    // Moves. Timers stand still while the game is away, so they are set anew on its return.
    void scheduleMoveEvent(bool unused = false);
    void signalTrainArrival(float dt);
    void signalTrainDeparture(float dt);              // its stay is over
    void departTrain(float dt);
    void moveTrain(bool arriving);
    void moveTrainCallback();
    static float getTrainTowardsStationMoveTime() { return ARRIVAL; }
    float getAwayFromStationMoveTime() const { return DEPARTURE; }
    // Whoever lets go of the train for good takes back all that is still to come.
    void flushAll();

    // The station's repair
    void openTrainRepairPopUp();
    void trainRepaired(float dt);                     // its time is over
    void callTrainAfterRepair();

    // Its introduction
    void applyTutorialStartSettings();
    void applyRepairTutorialStartSettings();
    void startTrainTutorial(float dt);
    void setTutorialMode(bool on) { tutorial_ = on; }
    bool isExpected() const { return tutorial_ || afterRepair_; }      // the player watches it come
    void moveCameraToStation(float dt);
    void moveCameraFromStation();
    void moveLayerCallback() override { moveCameraFromStation(); }

    // Friends' help
    void updateUiOnServerUpdates(float dt);
    void playRewardanimationAfterHelpDone(float dt);

    bool isMyTouch(Point touch) const;                // on what is drawn of engine and cars, while they stand
    bool handleSingleTouchEvent(GridPoint cell, Point touch);          // there, or on the track beside them
    void playSound(const char* name);
    pl_kObjectType getObjectType() const override { return kObjectTrain; }
    void resourceNeededCallback(bool bought, int gems) override;       // for the next train at once

private:
    static constexpr float ARRIVAL = 15, DEPARTURE = 13.5f;            // seconds
    void addOrUpdateTrainCar(int number, int type, int color);
    void callNextTrain();
    void forgetMoves();
    void scheduleDeparture();
    void arrived();
    Ref<Node> carrier_;                               // engine and cars, by their numbers
    GridPoint stand_;                                 // its cell at the station, the same until it has left
    bool atStation_ = false, arriving_ = true;
    bool tutorial_ = false, afterRepair_ = false;
    PLHudRest rest_;                                  // during its introduction
};
