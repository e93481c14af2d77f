// A building under construction: a cloth over it, and the dust in which the finished building appears. Removes
// itself with the dust.
#pragma once

#include "PLAnimationLayer.h"
#include "engine/LayoutBinding.h"

class Sprite;

class PLPreConstructionDelegate {
public:
    virtual ~PLPreConstructionDelegate() = default;
    virtual void completedAnimationCallBack() = 0;
};

class PLPreConstruction : public PLAnimationLayer, public MemberAssigner {
public:
    static PLPreConstruction* create();
    static PLPreConstruction* getInstance();          // null when the layout is missing
    static PLPreConstruction* getTrainRepairPreConstructionInstance();
    PLPreConstruction();
    ~PLPreConstruction() override;

    // Borrowed; whoever is it clears it before it goes.
    void setDelegate(PLPreConstructionDelegate* delegate) { delegate_ = delegate; }
    void playDustEffect();
    void setRibbonClothVisible(bool visible);

    void completedAnimationSequenceNamed(const char* name) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    static PLPreConstruction* readIdle(const char* file);
    void showDust(bool visible);
    Ref<Sprite> dust_, moreDust_, cloth_;
    PLPreConstructionDelegate* delegate_ = nullptr;
};
