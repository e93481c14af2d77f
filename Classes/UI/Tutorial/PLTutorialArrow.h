// The arrow that shows the player where to put a finger: on the map, on the HUD, in a window. PLTutorialManager moves it.
#pragma once

#include "AnimationNode.h"
#include "PLTypes.h"
#include "engine/LayoutBinding.h"
#include "engine/Sprite.h"

enum kArrowAnimationType : int {
    kArrowPointing = 1,
    kArrowHoldDown = 2,
};

class PLTutorialArrow : public Node, public AnimationNode, public MemberAssigner {
public:
    static PLTutorialArrow* create();
    static PLTutorialArrow* getInstance();

    void playAnimation(kArrowAnimationType type);
    void setPositionByGridPoint(GridPoint cell);
    // Outside the map nothing else fits the arrow to the screen.
    void applyResolutionScale();
    void clearResolutionScale();
    float getReach() const;                           // from what it points at up to its end, as it swings on the HUD

    void completedAnimationSequenceNamed(const char*) override {}
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Sprite> pointingArrowSp_;
};
