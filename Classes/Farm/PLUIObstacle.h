// A rock or a cactus on the map. Its tool takes it away: claimed when the removal starts, used up when it ends.
#pragma once

#include "PLAnimationLayer.h"
#include "PLToolClaim.h"
#include "PLUIObject.h"

class PLObstacle;
class PLObstacleUI;
class PLOperation;
class PLPolygon;

class PLUIObstacle : public PLUIObject, public PLAnimationLayerDelegate {
public:
    enum State { STANDING = 1, BEING_REMOVED = 2 };
    PLUIObstacle(PLObject* model, Point position);
    ~PLUIObstacle() override;
    int getCurrentState() const { return state_; }
    const PLPolygon* getPolygonShap() const { return outline_; }      // null: nothing to hit
    // A pl_kOperationResult. Without an operation it is a second try, after the tool was bought.
    int handleCollisionOnObject(PLOperation* operation);
    void resourceNeededCallback(bool done, int value) override;

    bool getIsMovable() const override { return false; }
    bool getIsDeletable() const override { return false; }
    bool getIsRotatable() const override { return false; }
    bool handelClickOnObject() override;
    void completedAnimation(const std::string& name) override;
    void finishRemoval() override { removed(); }
    void cleanup() override;

private:
    PLObstacle* obstacle() const;
    std::string getToolKey() const;
    void displayObstacle();
    void startNormalAnimation();
    void genratePolygon();
    void removeObstacle();
    void removed();
    Ref<PLObstacleUI> animation_;                     // of those that move, and of each one that is being removed
    Ref<PLPolygon> outline_;
    PLToolClaim tool_;
    State state_ = STANDING;
};
