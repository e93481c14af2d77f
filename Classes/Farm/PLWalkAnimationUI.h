// How a walking character looks: its states, what it does from time to time while it stands, and the bubble with the
// good that it wants. Its parent is the PLWalkCharacterUI, which hears taps and is sent away by joy or sorrow.
#pragma once

#include "PLAnimationLayer.h"
#include "WTMap.h"
#include "engine/LayoutBinding.h"

class Menu;
class MenuItem;
class PLWalkCharacterUI;
class Sprite;

class PLWalkAnimationUI : public PLAnimationLayer, public MemberAssigner, public SelectorResolver {
public:
    static PLWalkAnimationUI* create();
    static PLWalkAnimationUI* getInstance(const std::string& layoutFile, const std::string& folder);
    // The character in a popup, large: a portrait that cannot be tapped.
    static void portray(Node* holder, float scale, const std::string& layoutFile, const std::string& folder, const std::string& idle);
    PLWalkAnimationUI();
    ~PLWalkAnimationUI() override;

    void walkPressed();
    void setTouchAble(bool touchable);
    void showBubbleNode(const std::string& itemKey);
    void hideBubbleNode();
    // While it stands, each finished sequence is followed by one of these, drawn by weight.
    void addIdleAnimation(const std::string& sequence, double weight);
    void enableRandomIdleAnimPlay(bool enabled) { randomIdle_ = enabled; }

    void completedAnimationSequenceNamed(const char* name) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    PLWalkCharacterUI* character() const;
    Ref<WTMap> idle_;                                 // sequence to weight
    bool randomIdle_ = false;

    // Bound from the layout
    Ref<Menu> walkTouchMenu_;
    Ref<MenuItem> walkMenu_, bubbleMenu_;
    Ref<Sprite> itemSprite_, figure_, portrait_;      // the last is the same person, drawn finely enough for a popup
    Ref<Node> bubbleNode_;
};
