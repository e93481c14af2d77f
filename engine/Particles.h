// A particle effect from a file: {"texture","max","life","rate","angle","speed","gravity":[x,y],"startSize",
// "endSize","startColor","endColor","duration","area":[x,y]}; spreads as [value, variance]. They start at one point, or as
// far from it as the area says.
#pragma once

#include "engine/Node.h"

#include <string_view>

class Particles : public Node {
public:
    Particles();
    ~Particles() override;
    static Particles* create(std::string_view file);          // null when unreadable
    void setAutoRemoveOnFinish(bool remove);
    void setGravity(Point gravity);
    void setEndSize(float size);
    void setSpeed(float speed);
    void setPositionType(int type);                           // 2: the particles move with the node
    void onEnter() override;
    void update(float dt);
    void draw() override;

private:
    struct State;
    std::unique_ptr<State> state_;
};
