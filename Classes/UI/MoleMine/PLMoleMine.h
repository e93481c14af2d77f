// The animated picture of the mole mine: moles before it or at work in it, planks while it is locked. Keeps the timer of
// the digging, which goes with it.
#pragma once

#include "AnimationNode.h"
#include "PLLayer.h"
#include "PLMoleMineModel.h"
#include "engine/LayoutBinding.h"

#include <string>

class PLUIMoleMine;
class Sprite;

class PLMoleMine : public PLLayer, public AnimationNode, public MemberAssigner {
public:
    static PLMoleMine* create();
    static PLMoleMine* getInstance();
    PLMoleMine();
    ~PLMoleMine() override;
    void setView(PLUIMoleMine* view) { view_ = view; }

    using AnimationNode::playAnimation;
    void playAnimation(kMoleMineState state);
    void scheduleMoleMine(float seconds);
    void unscheduleMoleMine();
    bool handleSingleTouchEvent(GridPoint cell, Point touch);
    bool isMyTouch(Point touch);

    pl_kObjectType getObjectType() const override { return kObjectMoleMine; }
    void registerWithTouchDispatcher() override {}    // the farm hands its taps over
    void completedAnimationSequenceNamed(const char* name) override;
    void visit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void digged();
    bool isOnScreen() const;
    PLUIMoleMine* view_ = nullptr;                    // holds this picture
    Ref<Node> shadow_, back_, front_, image_, title_, planks_, edge_;
    Ref<Sprite> working_;
};
