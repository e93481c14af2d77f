// Sells the starter pack: what is in it, what it costs and how long it is still offered.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;
class Sprite;

class PLStarterPackPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLStarterPackPopUp* create();
    static PLStarterPackPopUp* getInstance();         // null when no pack is offered
    PLStarterPackPopUp();
    ~PLStarterPackPopUp() override;

    void purchaseButtonPressed();
    void closeButtonPressed();
    void updateTimerLabel();
    void removePopUp() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void createView();
    Ref<Menu> menu_;
    Ref<Sprite> decoration_;
    Ref<Node> background_;
    Ref<Label> title_, gems_, coins_, buy_, discount_, actualPrice_, price_, timeTitle_, time_, bonus_, gemsTitle_, coinsTitle_, decorationTitle_;
};
