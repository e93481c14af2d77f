// The racoon before the whole screen with something to say. A tap anywhere completes the lesson's step and thereby takes
// the layer away; meanwhile nothing else can be touched.
#pragma once

#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <string>

class PLTutorialMessageLayer : public Layer, public MemberAssigner {
public:
    static constexpr int PRIORITY = -150;
    static PLTutorialMessageLayer* create();
    // With a value the text is a format for it.
    static PLTutorialMessageLayer* getInstance(const std::string& text, int value);

    void standAtUpperEdge();                          // what he explains lies at the lower one
    void callSetDone();

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override { ccTouchEnded(touch, event); }
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Label> desclbl_;
    Ref<Node> racoon_;
    int fingersDown_ = 0;
    bool meant_ = false;                              // one of them came down on what it could see
    bool done_ = false;
};
