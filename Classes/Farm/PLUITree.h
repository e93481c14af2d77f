// A fruit tree on the map, at the stage it has grown to.
#pragma once

#include "PLAnimationLayer.h"
#include "PLUIObject.h"

class PLPolygon;
class PLTreeUI;
class PLTrees;

class PLUITree : public PLUIObject, public PLAnimationLayerDelegate {
public:
    PLUITree(PLObject* model, Point position);
    ~PLUITree() override;

    int getCurrentState() const { return currentState_; }          // 1 standing, 3 being chopped
    bool doNeedHelpFromNeighbor() const;
    const PLPolygon* getPolygonShap() const;          // null: nothing to hit
    int handleCollisionOnObject(const std::string& key);      // a pl_kOperationResult
    // Shows the stage; `schedule` also waits for the next one.
    void displayTree(bool schedule);
    void unscheduleSelectors();

    bool handelClickOnObject() override;
    void replaceImagewithCCbi(bool newlyPlaced) override;
    void speedUpCurrentProcess() override;
    void applyBubbleEffect() override;
    void completedAnimation(const std::string& name) override;

private:
    PLTrees* tree() const;
    std::string getAnimationState() const;
    void createTreeAnimation();
    void displayWeitheredImage();
    void cropTimer() { displayTree(true); }
    Ref<PLTreeUI> treeNode_;
    std::string folder_;
    int currentState_ = 1;
};
