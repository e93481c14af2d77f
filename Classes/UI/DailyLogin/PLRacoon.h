// The daily-bonus character on the farm.
#pragma once

#include "PLTypes.h"
#include "engine/Node.h"

class PLRacoon : public Node {
public:
    static PLRacoon* getInstance();
    void setPositionByGridPoint(GridPoint cell);
    bool handleSingleTouchEvent(GridPoint cell, Point touch);
};
