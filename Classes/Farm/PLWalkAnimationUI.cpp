/*
 * Runs the layout of a walking character: loads it, changes its sequences, shows the bubble and
 * hands taps to the parent. Fields are bound by name while the layout loads, and those a layout
 * lacks stay null, hence the checks. When a sequence ends, joy or sorrow sends the character away
 * through its parent; otherwise an idle sequence is drawn, if that is enabled.
 */
#include "PLWalkAnimationUI.h"

#include "PLCustomClassLoader.h"
#include "PLUtil.h"
#include "PLWalkCharacterUI.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <string_view>

LAYOUT_CLASS(PLWalkAnimationUI);

PLWalkAnimationUI* PLWalkAnimationUI::create() { return createObject<PLWalkAnimationUI>(); }
PLWalkAnimationUI::PLWalkAnimationUI() = default;
PLWalkAnimationUI::~PLWalkAnimationUI() = default;

PLWalkAnimationUI* PLWalkAnimationUI::getInstance(const std::string& layoutFile, const std::string& folder) {
    auto* character = readAs<PLWalkAnimationUI>(layoutFile, folder);
    if (!character) return nullptr;
    character->setAnchorPoint({0, 0});                // it turns round where it stands
    return character;
}

void PLWalkAnimationUI::portray(
    Node* holder, float scale, const std::string& layoutFile, const std::string& folder, const std::string& idle) {
    PLWalkAnimationUI* character = getInstance(layoutFile, folder);
    if (!character) return;
    character->setTouchAble(false);
    // Swapped only when the layout has both; otherwise the figure stays, so that the popup is not
    // empty.
    if (character->figure_ && character->portrait_) character->figure_->setVisible(false), character->portrait_->setVisible(true);
    character->changeState(idle);
    // As the only entry it follows itself for as long as the portrait shows.
    character->addIdleAnimation(idle, 100);
    character->enableRandomIdleAnimPlay(true);
    holder->setScale(scale);
    holder->addChild(character);
}

// Null in a popup, where the holder is no walking character; taps and partings then go nowhere.
PLWalkCharacterUI* PLWalkAnimationUI::character() const { return dynamic_cast<PLWalkCharacterUI*>(getParent()); }

void PLWalkAnimationUI::walkPressed() {
    if (const Ref<PLWalkCharacterUI> parent = character()) parent->answerTap();
}

void PLWalkAnimationUI::setTouchAble(bool touchable) {
    if (walkMenu_) walkMenu_->setEnabled(touchable);
    if (walkTouchMenu_) walkTouchMenu_->setEnabled(touchable);
}

void PLWalkAnimationUI::showBubbleNode(const std::string& itemKey) {
    const std::string picture = itemKey.empty() ? std::string() : PLUtil::getThumnailImagePath(itemKey);
    // A good without a picture leaves the bubble as it was, shown or hidden.
    if (picture.empty() || !bubbleNode_) return;
    bubbleNode_->setVisible(true);
    if (bubbleMenu_) bubbleMenu_->setVisible(true);   // a tap on what he brings is one on him
    if (itemSprite_) itemSprite_->setPicture(picture);
}

void PLWalkAnimationUI::hideBubbleNode() {
    if (bubbleNode_) bubbleNode_->setVisible(false);
    if (bubbleMenu_) bubbleMenu_->setVisible(false);
}

void PLWalkAnimationUI::addIdleAnimation(const std::string& sequence, double weight) {
    // Written as a negation so that NaN is refused too, which a test for weight <= 0 would let
    // through.
    if (sequence.empty() || !(weight > 0)) return;
    if (!idle_) idle_ = makeRef<WTMap>();
    idle_->setDouble(sequence, weight);
}

void PLWalkAnimationUI::completedAnimationSequenceNamed(const char* name) {
    const Ref<PLWalkAnimationUI> alive(this);         // the character may leave the farm at once
    const std::string_view sequence = name;
    // These two are never followed by an idle sequence, even when there is no parent to leave
    // with.
    if (sequence == "Sad" || sequence == "Happy") {
        if (const Ref<PLWalkCharacterUI> parent = character()) parent->characterGoing();
    } else if (randomIdle_ && idle_) {
        if (const std::string next = PLUtil::getByProbability(idle_); !next.empty()) changeState(next);
    }
}

bool PLWalkAnimationUI::assignMember(Object* target, const char* name, Node* node) {
    // The strings must match the names in the layout file, or the field stays null.
    return bindMembers(this, target, name, node,
        {{"walkTouchMenu_", walkTouchMenu_}, {"walkMenu_", walkMenu_}, {"bubbleMenu_", bubbleMenu_}, {"itemSprite_", itemSprite_},
            {"bubbleNode_", bubbleNode_}, {"figure_", figure_}, {"portrait_", portrait_}});
}

MenuHandler PLWalkAnimationUI::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"walkPressed:", BIND(this, walkPressed)}});
}
