// The delivery truck on the farm's road. It leaves with an order, comes back with coins and waits beside the order
// board until the player takes them; a tap on the empty truck opens the orders. What it holds is saved by
// PLOrdersManager, so after a start it simply stands there. It sits in a node of the map, which moves, and goes with it.
#pragma once

#include "PLAfterGift.h"
#include "PLTypes.h"
#include "engine/LayoutBinding.h"
#include "engine/Sprite.h"

#include <cstdint>
#include <string>

class PLOrdersTruckModel;

enum kPLtruckStates : int {
    kTruckLeavesSoon = 0,
    kTruckNotThereYet = 1,                            // only for resetTruckPosition
    kTruckFirstArrival = 2,                           // the same: the camera follows it onto the farm
    kTruckLeaving = 3,
    kTruckTurningOut = 4,
    kTruckDrivingOff = 5,
    kTruckComingBack = 6,
    kTruckTurningIn = 7,
    kTruckArriving = 8,
    kTruckWithReward = 9,
    kTruckEmpty = 10,
};

class PLOrderTruck : public Node, public MemberAssigner {
public:
    static PLOrderTruck* create();
    // A new truck, which is the farm's from now on.
    static PLOrderTruck* getInstance();
    static PLOrderTruck* sharedInstance();            // null where none drives, as on a neighbour's farm
    PLOrderTruck();
    ~PLOrderTruck() override;

    // Its place
    void setParentNode(Node* carrier) { carrier_ = carrier; }         // borrowed: the truck is its child
    void resetTruckPosition(int state);               // kTruckLeavesSoon: as the saved game has it
    bool getIsTruckAvailable() const { return available_; }           // it stands at the board
    void setIsTruckAvailable(bool available) { available_ = available; }
    GridPoint getTruckStopPoint() const;
    Point getShopPosition() const;                    // the same on the map
    Point getTruckPosition() const;
    // Its place in the map's draw order while it stands there
    static int orderAtStand();
    // The lowest place in the map's draw order that puts people in that cell before the truck at its stand; 0 away from it.
    static int orderBeside(GridPoint cell);

    // Its trips
    void deliverOrder(float delay);
    void renewAfterPause();                           // the trip is over when it lasted as long by the clock
    void collectOrderReward();
    void postDataSuccess();                           // the game was saved

    void truckPressed();
    void keepDrawOrder();                             // between near and far things of the farm, while it moves
    bool handleSingleTouchEvent(GridPoint cell, Point touch);
    void setTruckView(kPLtruckStates view);
    void visit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    static PLOrdersTruckModel* reward();              // null when there is none
    void turnOut();
    void driveOff();
    void returnToNoticeBoard();
    void turnIn();
    void backIn();
    void truckReturnedToShopCB();
    void moveCameraToBoard();
    void moveCameraToRoad();
    void stopEngine();
    void noteFirstTrip() const;
    Node* carrier_ = nullptr;
    GridPoint lastCell_{-1, -1};
    kPLtruckStates view_ = kTruckLeavesSoon;
    std::int64_t leftAt_ = 0;
    PLAfterGift paid_;
    bool available_ = true, firstArrival_ = false, collected_ = false;

    // Bound from the layout
    Ref<Sprite> boxes_, coinsSack1_, coinsSack2_;
    Ref<Node> mainNode_, contentNode_;                // the second is as large as what a finger finds
};
