// A row of the event's leaderboard: its sign tells what the points are given for.
#pragma once

#include "PLRanksCell.h"

class PLEventLeaderBoardPopUp;
class Sprite;

class PLEventLeaderBoardCell : public PLRanksCell {
public:
    static PLEventLeaderBoardCell* create();
    static PLEventLeaderBoardCell* getInstance(PLEventLeaderBoardPopUp* popUp);
    PLEventLeaderBoardCell();
    ~PLEventLeaderBoardCell() override;
    void updateCell(int index, PLPlayerRankModel* row) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Sprite> sign_;
};
