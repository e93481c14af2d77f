// The tool that clears the tapped rock or cactus.
#pragma once

#include "PLOperation.h"

class PLObstacleOperation : public PLOperation {
public:
    static PLObstacleOperation* spriteWithImage(const std::string& file) { return make<PLObstacleOperation>(file); }

protected:
    void meetObjects(Touch* touch) override { meetOutlines(touch, kObjectObstacle, true); }
    void handleCollision(Touch* touch) override;
    void handleTouchEnd(Touch*) override { removeDetached(); }
};
