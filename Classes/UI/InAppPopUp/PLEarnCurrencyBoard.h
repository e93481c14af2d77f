// The board that offers free gems.
#pragma once

#include "PLTypes.h"
#include "engine/Node.h"

class PLEarnCurrencyBoard : public Node {
public:
    static PLEarnCurrencyBoard* getInstance();
    void setPositionByGridPoint(GridPoint cell);
    void updateLabelText();
    bool handleSingleTouchEvent(GridPoint cell, Point touch);
};
