// A fruit tree on the map, at the stage it has grown to.
#pragma once

#include "PLAnimationLayer.h"
#include "PLUIObject.h"

class PLTreeUI;
class PLTrees;

class PLUITree : public PLUIObject, public PLAnimationLayerDelegate {
public:
    PLUITree(PLObject* model, Point position);
    ~PLUITree() override;

    int getCurrentState() const { return currentState_; }          // 1 standing, 3 being chopped
    bool doNeedHelpFromNeighbor() const;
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
