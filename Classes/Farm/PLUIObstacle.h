// A rock or a cactus on the map.
#pragma once

#include "PLAnimationLayer.h"
#include "PLUIObject.h"

class PLObstacleUI;
class PLOperation;
class PLPolygon;

class PLUIObstacle : public PLUIObject, public PLAnimationLayerDelegate {
public:
    PLUIObstacle(PLObject* model, Point position);
    ~PLUIObstacle() override;
    int getCurrentState() const { return 1; }         // 1 standing, 2 being removed
    const PLPolygon* getPolygonShap() const;          // null: nothing to hit
    int handleCollisionOnObject(PLOperation* operation);      // a pl_kOperationResult
    bool getIsMovable() const override { return false; }
    bool getIsDeletable() const override { return false; }
    bool getIsRotatable() const override { return false; }
    bool handelClickOnObject() override;
    void completedAnimation(const std::string& name) override;

private:
    Ref<PLObstacleUI> obstacle_;
};
