// The board beside the station that opens the train's leaderboard. A fire burns on it while an event for trains is on.
// Taps come through the station.
#pragma once

#include "PLMapBoard.h"
#include "PLTypes.h"

class Sprite;

class PLTrainStationLeaderboard : public PLMapBoard {
public:
    static PLTrainStationLeaderboard* create();
    static PLTrainStationLeaderboard* getInstance();
    PLTrainStationLeaderboard();
    ~PLTrainStationLeaderboard() override;

    bool handleSingleTouchEvent(GridPoint cell, Point touch);
    void openLeaderBoard();
    void checkAndDisplayFireAnim();
    void showFireAnim(float dt);
    void removeFireAnim(float dt);

    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Sprite> board_;
    Ref<Node> fire_;
};
