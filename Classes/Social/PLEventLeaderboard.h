// The board beside the event's tent that names the best players.
#pragma once

#include "engine/Node.h"

#include <string>

class PLEventLeaderboard : public Node {
public:
    static PLEventLeaderboard* getInstance();
    void playAnimation(const std::string& name, float tween);
};
