// Asks whether the player wants a gift of the catalogue, for so many gift cards.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class PLGiftPaperLayer;
class PLVGGiftCatalogItem;

class PLGiftConfirmationPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLGiftConfirmationPopUp* create();
    // The index is the gift's place in the book's list, and goes back to the book unchanged on a
    // yes.
    static PLGiftConfirmationPopUp* getInstance(const PLVGGiftCatalogItem* gift, int index, PLGiftPaperLayer* book);
    PLGiftConfirmationPopUp();
    ~PLGiftConfirmationPopUp() override;
    void removePopUp() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void leave(bool buy);
    void purchasePressed() { leave(true); }
    void crossPressed() { leave(false); }
    // Holds the book, so that it can still be called while this popup closes.
    Ref<PLGiftPaperLayer> book_;
    int index_ = -1;
    // Set by the first button pressed and never reset: a popup answers once.
    bool left_ = false;
    // Bound from the layout
    Ref<Node> background_;
    Ref<Menu> menu_;
    // price_ is the caption of the price; the number of cards is in count_.
    Ref<Label> title_, price_, count_, gift_;
};
