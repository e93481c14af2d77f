// The mole introduces himself, once, and hands over to the choice of dynamite.
#pragma once

#include "PLLayer.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;

class PLMoleMineIntroPopUp : public PLLayer, public MemberAssigner, public SelectorResolver {
public:
    static PLMoleMineIntroPopUp* create();
    static PLMoleMineIntroPopUp* getInstance();
    PLMoleMineIntroPopUp();
    ~PLMoleMineIntroPopUp() override;
    // Only leaves the parent; the close button goes through the pop-up manager instead.
    void removePopUp() override { removeFromParent(); }
    pl_kObjectType getObjectType() const override { return kObjectMoleMinePopUp; }

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void closeButtonPressed();
    // Bound by name in assignMember while the layout is read. getInstance uses the labels
    // unchecked, so the layout must supply them.
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<Label> title_, description_, closeText_;
};
