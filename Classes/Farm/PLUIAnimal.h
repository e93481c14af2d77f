// An animal on the map. It walks about in its habitat while it produces, and stands still when it is hungry or its
// product waits, at the end of a walk that it had begun. All of that follows from the time at which it was fed.
#pragma once

#include "PLTutorialStep.h"
#include "PLUIObject.h"

class PLAnimal;
class PLAnimalAnimationUI;
class PLOperation;
class PLUIHabitant;

class PLUIAnimal : public PLUIObject {
public:
    PLUIAnimal(PLObject* model, Point position);
    ~PLUIAnimal() override;
    bool getIsMovable() const override { return false; }
    bool getIsDeletable() const override { return false; }
    bool getIsRotatable() const override { return false; }
    std::string getAnimalTypeString() const;
    std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info) override;

    // Its state: PLAnimal::State
    virtual int getCurrentstate() const;
    int getPercentComplete() const;                   // 0 to 100
    bool isProductReady() const { return getPercentComplete() >= 100; }
    void updateFromModel();                           // after loading
    void updateAnimalState();                         // after time has passed unseen

    // What is dragged over it: feed, or the basket. A pl_kOperationResult.
    int handleCollisionOnObject(int operationType, PLOperation* operation, const std::string& key);
    void resourceNeededCallback(bool done, int value) override;
    void speedUpCurrentProcess() override;

    // Look
    virtual void startCCBAnimation();
    void replaceImagewithCCbi(bool) override { startCCBAnimation(); }
    void visit() override;                            // seen wherever its habitat is
    virtual void animationCompleteCallback(const std::string&) {}
    int getCurrentPathPointIndex() const { return place_; }             // of its habitat's places; -1 before it has one
    void setCurrentPathPointIndex(int place) { place_ = place; }
    Point getDestination() const { return isUnderWay() ? target_ : getPosition(); }
    bool isFacingRight() const;
    float getReach() const;                           // how far ahead of its feet it has its head
    Size getBodySize() const;                         // from muzzle to tail, without its sign
    Point getHead(bool right) const;                  // there, if it looked that way

private:
    PLAnimal* animal() const;
    PLUIHabitant* getHabitat() const;                 // null while it is carried
    Point getPointOnMap() const;
    std::string getFeedItemKey() const;
    std::string getOutputItemKey() const;
    void feedAnimal(bool bought);
    bool collectOutputProduct(const std::string& key);
    void logEvent(const char* event) const;
    void advanceHenLesson(kTutorialStep step) const;
    void updateChickenTutorialSpeedUpState(bool countStep) const;
    void productReadyTimer();
    void scheduleProductReady();
    void showState(int state);
    void repeatState();
    void moveToNextTargetPos();
    void setIdleWalkingState();
    void setIdleNormalState();
    bool isUnderWay() const;
    void walkOn();
    void arrive();
    void turnFromNeighbours();
    Ref<PLAnimalAnimationUI> body_;
    int shownState_ = -1, place_ = -1;
    Point target_;                                    // of the walk
    bool walksFirst_ = false;                         // and rests then, or the other way round
};
