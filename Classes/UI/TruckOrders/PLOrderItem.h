// A good that the chosen order asks for: how many there are, and how many it takes. A finger on it learns more.
#pragma once

#include "PLBubbleAnimationLayer.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class Sprite;

class PLOrderItem : public Node, public MemberAssigner, public PLBubbleAnimationLayerTouchDelegates {
public:
    static PLOrderItem* create();
    static PLOrderItem* getInstance();
    PLOrderItem();
    ~PLOrderItem() override;
    void show(const std::string& key, int have, int need);
    void layerTouchBegan(Touch* touch, Event* event) override;
    void layerTouchEnded(Touch* touch, Event* event) override;
    void layerTouchCancelled(Touch* touch, Event* event) override { layerTouchEnded(touch, event); }
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    std::string key_;
    Ref<Sprite> image_;
    Ref<Label> need_, have_;
    Ref<Node> tick_;
    Ref<PLBubbleAnimationLayer> parent_;
};
