// An animated gift box, to stand on its PLUIGiftBox in place of the plain picture. When it has disappeared, so does the
// object on the map. Nothing shows it yet.
#pragma once

#include "AnimationNode.h"
#include "engine/Layer.h"

#include <string>

class PLUIGiftBox;

class PLGiftBox : public Layer, public AnimationNode {
public:
    static PLGiftBox* create();
    static PLGiftBox* getInstance(PLUIGiftBox* view);
    PLGiftBox();
    ~PLGiftBox() override;
    void playRemovalEffect();

    void completedAnimationSequenceNamed(const char* name) override;
    void cleanup() override;

private:
    Ref<PLUIGiftBox> view_;                           // until either goes
};
