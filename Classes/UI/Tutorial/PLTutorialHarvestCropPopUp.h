// The lesson that shows a sickle moving over six patches of wheat, again and again.
#pragma once

#include "AnimationNode.h"
#include "PLTutorialCommonPopUp.h"

#include <array>
#include <cstddef>

class PLTutorialHarvestPatch;

class PLTutorialHarvestCropPopUp : public PLTutorialCommonPopUp, public AnimationNode {
public:
    static constexpr std::size_t PATCHES = 6;
    static PLTutorialHarvestCropPopUp* create();
    static PLTutorialHarvestCropPopUp* getInstance(const std::string& title);
    PLTutorialHarvestCropPopUp();
    ~PLTutorialHarvestCropPopUp() override;

    void completedAnimationSequenceNamed(const char* name) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void showRipe();
    void cutReachedPatch();
    // Bound from the layout, in the order of the harvest
    std::array<Ref<Node>, PATCHES> boxes_;            // where the sickle cuts, in the space in which it moves
    std::array<Ref<PLTutorialHarvestPatch>, PATCHES> patches_;
    Ref<Node> sickle_;
    std::size_t next_ = 0;
};
