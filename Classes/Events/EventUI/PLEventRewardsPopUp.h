// Shows one award of the server at the start of the game, and has it credited when it closes.
#pragma once

#include "AnimationNode.h"
#include "PLBasePopUp.h"
#include "PLRewardPlaces.h"
#include "engine/LayoutBinding.h"

class Menu;
class PLRewardsModel;

class PLEventRewardsPopUp : public PLBasePopUp, public AnimationNode, public MemberAssigner, public SelectorResolver {
public:
    static PLEventRewardsPopUp* create();
    // Null when the layout cannot be read or there is no award.
    static PLEventRewardsPopUp* getInstance(PLRewardsModel* award);
    PLEventRewardsPopUp();
    ~PLEventRewardsPopUp() override;
    bool isEarned() const override { return true; }
    // Needs the award set and the labels bound by the layout.
    void updateLabelTexts();
    void awardRewards();
    void removePopUp() override;
    void completedAnimationSequenceNamed(const char* name) override;
    void onEnter() override;

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    // Held by reference, since the award is needed again when the popup closes, long after
    // getInstance returned.
    Ref<PLRewardsModel> award_;
    Ref<Menu> menu_;
    Ref<Node> background_;
    Ref<Label> title_, congratulations_, message_, acceptText_;
    // Its nodes are bound one by one in assignMember, under the layout's own names.
    PLRewardPlaces rewards_;
};
