// Shows what the server's awards come to. OK credits it; closed, it comes again with the next load of the game.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;

class PLAwardsPopup : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static constexpr float START_PRIORITY = 2;        // after the prizes, before news
    // Whether there is something to show that was not credited yet.
    static bool isWaiting();
    static PLAwardsPopup* create();
    static PLAwardsPopup* getInstance();
    PLAwardsPopup();
    ~PLAwardsPopup() override;
    bool isEarned() const override { return true; }
    void loadAwards();
    void onEnter() override;
    void removePopUp() override { removeFromParent(); }

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void okButtonPressed();
    Ref<Menu> menu_;
    Ref<Node> background_;
    Ref<Label> title_, message_, gems_, coins_, gemsName_, coinsName_;
};
