// The board at the station that opens the train leaderboard.
#pragma once

#include "PLTypes.h"
#include "engine/Layer.h"

class PLTrainStationLeaderboard : public Layer {
public:
    static PLTrainStationLeaderboard* getInstance();  // null when there is none
    bool handleSingleTouchEvent(GridPoint cell, Point touch);
};
