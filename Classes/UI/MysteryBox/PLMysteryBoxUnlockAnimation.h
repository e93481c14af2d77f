// What was in a mystery box, over the whole screen. Shown when the box is opened, which pays it at once; the next touch
// sends the reward to the HUD.
#pragma once

#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

class PLMysteryBoxModel;
class Sprite;

class PLMysteryBoxUnlockAnimation : public Layer, public MemberAssigner {
public:
    static PLMysteryBoxUnlockAnimation* create();
    PLMysteryBoxUnlockAnimation();
    ~PLMysteryBoxUnlockAnimation() override;
    // Pays the box.
    static PLMysteryBoxUnlockAnimation* getInstance(PLMysteryBoxModel* box);
    // The same over the farm.
    static void show(PLMysteryBoxModel* box);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<PLMysteryBoxModel> box_;
    Ref<Sprite> picture_;
    bool touched_ = false;
};
