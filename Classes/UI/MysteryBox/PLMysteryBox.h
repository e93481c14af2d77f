// The animated picture of a mystery box. When it has disappeared, so does the object on the map.
#pragma once

#include "AnimationNode.h"
#include "PLMysteryBoxModel.h"
#include "engine/Layer.h"

class PLUIMysteryBox;

class PLMysteryBox : public Layer, public AnimationNode {
public:
    static PLMysteryBox* create();
    static PLMysteryBox* getInstance(PLUIMysteryBox* view, kMysteryBoxType type);
    using AnimationNode::playAnimation;
    void playAnimation(kMysteryBoxActionPerformed action);

    void completedAnimationSequenceNamed(const char* name) override;

private:
    PLUIMysteryBox* view_ = nullptr;                  // holds this picture
};
