// Sells the multiplier pack: a touch anywhere on the panel buys it.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;

class PLMutliplierOfferPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLMutliplierOfferPopUp* create();
    static PLMutliplierOfferPopUp* getInstance();
    PLMutliplierOfferPopUp();
    ~PLMutliplierOfferPopUp() override;

    bool ccTouchBegan(Touch* touch, Event* event) override;
    void purchaseButtonPressed();
    void closeButtonPressed();
    void removePopUp() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void setUIText();
    Ref<Menu> menu_;
    Ref<Node> background_, close_;
    Ref<Label> title_, body_, buy_, factor_;
};
