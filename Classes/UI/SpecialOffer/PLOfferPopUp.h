// Sells the offer pack: a touch anywhere on the panel buys it.
#pragma once

#include "PLPackPopUp.h"

#include <array>

class Label;
class Sprite;

class PLOfferPopUp : public PLPackPopUp {
public:
    static PLOfferPopUp* create();
    static PLOfferPopUp* getInstance();
    PLOfferPopUp();
    ~PLOfferPopUp() override;

    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void buy() override;
    void showBanner() override;
    void setUIText();
    Ref<Node> close_;
    Ref<Label> title_, buy_, gems_, coins_;
    std::array<Ref<Sprite>, 5> goods_;
};
