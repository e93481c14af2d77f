// Sells the offer for players of some levels, with up to four items.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

#include <array>

class Label;
class PLCustomOfferDelegate;
class PLLevelOfferModel;
class Sprite;

class PLLevelOfferPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLLevelOfferPopUp* create();
    // The delegate is borrowed: it outlives the popup.
    static PLLevelOfferPopUp* getInstance(PLCustomOfferDelegate* delegate, PLLevelOfferModel* offer);
    PLLevelOfferPopUp();
    ~PLLevelOfferPopUp() override;

    // Reached through the selector of the same name in resolveMenu.
    void purchaseButtonPressed();
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    // One slot for an item. showOffer fills the slots from the first on, in the order of the
    // offer's items.
    struct Item {
        Ref<Sprite> picture;
        Ref<Label> count;
    };
    void showOffer();
    // May be null; the purchase button then only closes the popup.
    PLCustomOfferDelegate* delegate_ = nullptr;
    Ref<PLLevelOfferModel> offer_;
    Ref<Menu> menu_;
    Ref<Node> background_;
    // Its size goes with the longest row of PLACES and with the names bound in assignMember;
    // change them together.
    std::array<Item, 4> items_;
    Ref<Label> title_, description_, buy_, originalPrice_, discount_, price_;
};
