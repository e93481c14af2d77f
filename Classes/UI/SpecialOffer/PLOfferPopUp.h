// Sells the offer pack: a touch anywhere on the panel buys it.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

#include <array>

class Label;
class Sprite;

class PLOfferPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLOfferPopUp* create();
    static PLOfferPopUp* getInstance();
    PLOfferPopUp();
    ~PLOfferPopUp() override;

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
    Ref<Label> title_, buy_, gems_, coins_;
    std::array<Ref<Sprite>, 5> goods_;
};
