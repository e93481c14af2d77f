// A row of the train's leaderboard.
#pragma once

#include "PLRanksCell.h"

class PLLeaderBoardPopUp;

class PLLeaderBoardCell : public PLRanksCell {
public:
    static PLLeaderBoardCell* create();
    static PLLeaderBoardCell* getInstance(PLLeaderBoardPopUp* popUp);
};
