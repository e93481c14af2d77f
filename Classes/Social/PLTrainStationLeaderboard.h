// The board beside the station that opens the train's leaderboard. A fire burns on it while an event for trains is on.
// Taps come through the station.
#pragma once

#include "AnimationNode.h"
#include "PLTypes.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <string>

class Sprite;

class PLTrainStationLeaderboard : public Layer, public AnimationNode, public MemberAssigner {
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
    void playAnimation(const std::string& name);

    void completedAnimationSequenceNamed(const char*) override {}
    void onExit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Sprite> board_;
    Ref<Node> fire_;
};
