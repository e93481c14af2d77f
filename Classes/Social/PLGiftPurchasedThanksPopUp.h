// Tells that the chosen gift is on its way.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class PLVGGiftCatalogItem;

class PLGiftPurchasedThanksPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLGiftPurchasedThanksPopUp* create();
    // Returns null when the layout gives no popup, so check before showing it. The gift must not
    // be null.
    static PLGiftPurchasedThanksPopUp* getInstance(const PLVGGiftCatalogItem* gift);
    PLGiftPurchasedThanksPopUp();
    ~PLGiftPurchasedThanksPopUp() override;
    // Nothing follows the closing; the popup just leaves its parent.
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    // Bound from the layout
    Ref<Node> background_;
    Ref<Menu> menu_;
    // ok_ is the caption on the button, which the layout calls purchaseTitleLbl_.
    Ref<Label> title_, ok_, message_;
};
