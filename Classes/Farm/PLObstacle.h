// A rock or a cactus in the way.
#pragma once

#include "PLObject.h"
#include "engine/Geometry.h"

class PLVGObstacleItem;

class PLObstacle : public PLObject {
public:
    PLObstacle() : PLObject(kObjectObstacle) {}
    using PLObject::PLObject;
    std::string getAsJSON() const override { return PLObject::getAsJSON() + "}"; }
    PLVGObstacleItem* getMetaModel() const;
    int getOperationCount() const;                    // tools that the player has for it
    // Gives the experience for it, and forgets it in the saved game.
    void removeObstacle(Point point);
};
