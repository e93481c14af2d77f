// Sells the multiplier pack: a touch anywhere on the panel buys it.
#pragma once

#include "PLPackPopUp.h"

class Label;

class PLMutliplierOfferPopUp : public PLPackPopUp {
public:
    static PLMutliplierOfferPopUp* create();
    static PLMutliplierOfferPopUp* getInstance();
    PLMutliplierOfferPopUp();
    ~PLMutliplierOfferPopUp() override;

    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void buy() override;
    void showBanner() override;
    void setUIText();
    Ref<Node> close_;
    Ref<Label> title_, body_, buy_, factor_;
};
