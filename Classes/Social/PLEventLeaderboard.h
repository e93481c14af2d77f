// The board beside the event's tent that names the best players. It glows, and a fire burns on it from the announcement of
// an event to its end. PLEventBoard takes its taps.
#pragma once

#include "PLMapBoard.h"

class PLEventLeaderboard : public PLMapBoard {
public:
    static PLEventLeaderboard* create();
    static PLEventLeaderboard* getInstance();
    PLEventLeaderboard();
    ~PLEventLeaderboard() override;

    void checkAndDisplayFireAnim();
    void showFireAnim(float dt);
    void removeFireAnim(float dt);

    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Node> board_, fire_;
};
