// Greets the player who joins a running event. The event's manager hears when it closes.
#pragma once

#include "AnimationNode.h"
#include "PLBasePopUp.h"
#include "PLRewardPlaces.h"
#include "engine/LayoutBinding.h"

#include <string>

class Menu;

class PLEventIntroPopUp : public PLBasePopUp, public AnimationNode, public MemberAssigner, public SelectorResolver {
public:
    static PLEventIntroPopUp* create();
    static PLEventIntroPopUp* getInstance();          // null without an event
    PLEventIntroPopUp();
    ~PLEventIntroPopUp() override;
    void updateLabelTexts(const std::string& name, const std::string& introduction);
    // Tells the event's manager, if there still is one, and then leaves the parent; abandonPopUp
    // comes through here as well.
    void removePopUp() override;
    void abandonPopUp() override;
    void completedAnimationSequenceNamed(const char* name) override;

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    // Needs a current event with a configuration, which getInstance checks before the call.
    void initView();
    void checkButtonPressed();
    Ref<Menu> menu_;
    Ref<Node> background_;
    Ref<Label> title_, started_, introduction_, checkText_;
    // assignMember fills its icons and labels from the layout; initView then shows the rewards in
    // them.
    PLRewardPlaces rewards_;
};
