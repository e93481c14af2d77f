// The delivery truck.
#pragma once

#include "PLTypes.h"
#include "engine/Node.h"

class PLOrderTruck : public Node {
public:
    static PLOrderTruck* sharedInstance();
    void setParentNode(Node* parent);
    void resetTruckPosition(int state);
    bool getIsTruckAvailable();
    GridPoint getTruckStopPoint();
    bool handleSingleTouchEvent(GridPoint cell, Point touch);
    void postDataSuccess();
};
