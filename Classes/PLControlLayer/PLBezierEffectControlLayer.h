// One reward on its way from where it was earned to its counter on the HUD. The flying star keeps it alive until it
// has landed; whoever started it may let go at once.
#pragma once

#include "engine/Geometry.h"
#include "engine/Layer.h"

#include <string>

enum kBezierEffectType : int {
    kBezierCoins = 0,
    kBezierGems = 1,
    kBezierXp = 2,
    kBezierBarn = 3,
    kBezierSilo = 4,
    kBezierShop = 5,
    kBezierTrainPoints = 6,
    kBezierEventPoints = 7,
    kBezierTickets = 8,
};

class PLUIStar;

class PLBezierEffectControlLayer : public Layer {
public:
    PLBezierEffectControlLayer();
    // For XP, before the flight: what the player had before the gain.
    void setUserXps(int xp) { userXps_ = xp; }
    void setUserLevel(int level) { userLevel_ = level; }

    // From a point of the map layer; `type` is a kBezierEffectType, the duration that of the curve in seconds.
    void createBezierStars(Point point, int count, int type, const std::string& picture, float duration);
    int getCount() const { return count_; }
    void setCount(int count) { count_ = count; }
    // The star has landed.
    void bezierEffectCallback();

private:
    static Point targetOf(int type);
    void createStarScheduler(float duration, int count);
    void launch();
    void keepClear();
    void xpStarCallBack();
    Point start_, end_;
    std::string picture_;
    int count_ = 0, type_ = 0, userXps_ = 0, userLevel_ = 1;
    PLUIStar* star_ = nullptr;                        // holds this controller
    float duration_ = 0;
};
