// Flies rewards from where they were earned to their counter.
#pragma once

#include "engine/Layer.h"
#include "engine/Geometry.h"

#include <string>

// What flies, in the numbers of kGPremiumItemType where there is one.
enum kBezierItem : int { kBezierXp = 2 };

class PLBezierEffectControlLayer : public Layer {
public:
    void createBezierStars(Point from, int amount, int kind, const std::string& picture, float scale);
    void setRequiredTotalXps(int xp);
    void setTotalXps(int xp);
    void setUserLevel(int level);
    void setUserXps(int xp);
};
