// The board beside the event's tent that names the best players. It glows, and a fire burns on it from the announcement of
// an event to its end. PLEventBoard takes its taps.
#pragma once

#include "AnimationNode.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <string>

class PLEventLeaderboard : public Layer, public AnimationNode, public MemberAssigner {
public:
    static PLEventLeaderboard* create();
    static PLEventLeaderboard* getInstance();
    PLEventLeaderboard();
    ~PLEventLeaderboard() override;

    void playAnimation(const std::string& name, float tween = 0);
    void checkAndDisplayFireAnim();
    void showFireAnim(float dt);
    void removeFireAnim(float dt);

    void completedAnimationSequenceNamed(const char*) override {}
    void onExit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Node> board_, fire_;
};
