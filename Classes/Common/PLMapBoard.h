// A board that stands on the map: it glows, and grows for a moment under a tap before what it stands for opens.
#pragma once

#include "AnimationNode.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <string>

class PLMapBoard : public Layer, public AnimationNode, public MemberAssigner {
public:
    void completedAnimationSequenceNamed(const char*) override {}

protected:
    void beginToGlow();                               // once its layout is read
    void press(const Callback& opened);
};
