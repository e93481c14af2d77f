// Tells how many gift cards have come, then opens the catalogue.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;

class PLGiftReceivedPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLGiftReceivedPopUp* create();
    static PLGiftReceivedPopUp* getInstance(int count);
    PLGiftReceivedPopUp();
    ~PLGiftReceivedPopUp() override;
    void removePopUp() override;
    void abandonPopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void okPressed();
    // Bound from the layout
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<Label> title_, ok_, count_, message_;
};
