// A pet on the map. It idles, walks about its house, eats from the house's bowls, and answers taps and the whistle. One
// thing follows the other: the end of an animation or of a walk chooses the next. PLUIPetWalk.cpp has the ways.
#pragma once

#include "PLAnimationLayer.h"
#include "PLUIAnimal.h"

#include <string>

class PLPet;
class PLUIPetHouse;
class WTArray;

class PLUIPet : public PLUIAnimal, private PLAnimationLayerDelegate {
public:
    PLUIPet(PLObject* model, Point position);
    ~PLUIPet() override;
    PLPet* getPet() const;
    // The house keeps the pet, and tells it when it goes.
    void setParentDelegate(PLUIPetHouse* house) { house_ = house; }
    PLUIPetHouse* getParentDelegate() const { return house_; }
    void startCCBAnimation() override;
    void visit() override { PLUIObject::visit(); }    // out on the map by itself, unlike the animals of a habitat
    int calculateNewZIndex(unsigned extra) override;
    std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info) override;
    void onEnter() override;

    // It got the bowl at this place of its house, and is strong again.
    void performFeedAction(int bowlPosition);
    void petPlacementSuccess() { rushToHouse(false); }
    void rushToHouse(bool whistle);
    void makeRoom(GridPoint anchor, GridSize size);   // for what was put there
    GridPoint getRestingPlace() const { return target_; }      // where it is, or will be when it stops
    void handleSingleTouchEvent(GridPoint cell, Point touch);

private:
    enum pl_kPetDestination { RestingArea = 2, PlayingArea = 3 };

    // One thing after the other
    void playAnimation(const std::string& name);
    void playScheduledAnimation();
    void completedAnimation(const std::string& name) override { animationCompleteCallback(name); }
    void animationCompleteCallback(const std::string& name) override;
    int getNextAction();
    void executeNextAction(int action);
    void idle(const char* name);
    void eat();
    void stopCurrentAnimation();
    bool awardCoolingTimeRewards();

    // Walking
    void startMovingAction(pl_kPetDestination destination, bool runs);
    void calculateNewPathAndWalk();
    void startMovement();
    void popStepAndAnimate();
    void playWalkAnimation(GridPoint next);
    void standOnCell();
    bool isPetInRestingArea() const;
    static bool isInDecoration(GridPoint cell);       // one that pets go round
    bool mayRestOn(GridPoint cell) const;
    GridPoint getAreaPoint(pl_kPetDestination kind);
    GridPoint getFeedDestinationPoint();

    Ref<PLAnimalAnimationUI> body_;
    PLUIPetHouse* house_ = nullptr;
    std::string animation_;
    int loopTarget_ = 0, loopCount_ = 0;              // how often it repeats; how often it began
    bool free_ = true;                                // not busy with a bowl
    bool running_ = false, rushingHome_ = false;
    bool relaxed_ = false;                            // walks over things too
    bool detour_ = false;                             // something stands on its way since it left
    pl_kPetDestination destination_ = PlayingArea;
    GridPoint target_;
    Ref<WTArray> path_;                               // the steps to come, the next one last
    int bowlPosition_ = 0;
    float eatingDirection_ = 1;
};
