// What was in a gift box, over the whole screen. It is the player's already; the next touch sends it to the HUD.
#pragma once

#include "PLTypes.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <string>

class Sprite;

class PLGiftBoxAnimation : public Layer, public MemberAssigner {
public:
    static PLGiftBoxAnimation* create();
    static PLGiftBoxAnimation* getInstance(const std::string& item, GridPoint cell);     // no item: there were only gems
    PLGiftBoxAnimation();
    ~PLGiftBoxAnimation() override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Sprite> picture_;
    GridPoint cell_;
    bool touched_ = false;
};
