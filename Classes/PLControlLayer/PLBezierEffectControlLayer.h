// Flies rewards from where they were earned to their counter.
#pragma once

#include "engine/Layer.h"
#include "engine/Geometry.h"

#include <string>

class PLBezierEffectControlLayer : public Layer {
public:
    void createBezierStars(Point from, int amount, int kind, const std::string& picture, float scale);
    void setRequiredTotalXps(int xp);
    void setTotalXps(int xp);
    void setUserLevel(int level);
    void setUserXps(int xp);
};
