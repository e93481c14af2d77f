// Sells the starter pack: what is in it, what it costs and how long it is still offered.
#pragma once

#include "PLPackPopUp.h"

class Label;
class Sprite;

class PLStarterPackPopUp : public PLPackPopUp {
public:
    static PLStarterPackPopUp* create();
    static PLStarterPackPopUp* getInstance();         // null when no pack is offered
    PLStarterPackPopUp();
    ~PLStarterPackPopUp() override;

    void updateTimerLabel();
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void buy() override;
    void showBanner() override;
    void createView();
    Ref<Sprite> decoration_;
    Ref<Label> title_, gems_, coins_, buy_, discount_, actualPrice_, price_, timeTitle_, time_, bonus_, gemsTitle_, coinsTitle_,
        decorationTitle_;
};
