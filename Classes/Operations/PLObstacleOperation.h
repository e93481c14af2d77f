// The tool that clears the tapped rock or cactus.
#pragma once

#include "PLOperation.h"

class PLObstacleOperation : public PLOperation {
public:
    static PLObstacleOperation* spriteWithImage(const std::string& file) { return make<PLObstacleOperation>(file); }

protected:
    void meetObjects(Touch* touch) override { meetOutlines(touch, kObjectObstacle, true); }
    void meetOnCard(Touch*) override {}               // a large rock reaches behind its tool, which may still be taken elsewhere
    void handleCollision(Touch* touch) override;
    void handleTouchEnd(Touch*) override { removeDetached(); }
};
