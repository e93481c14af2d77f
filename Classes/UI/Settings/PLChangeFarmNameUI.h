// Lets the player give his farm another name. No screen offers it yet.
#pragma once

#include "PLBasePopUp.h"
#include "engine/EditBox.h"
#include "engine/LayoutBinding.h"

class MenuItem;
class PLLabelStyle;

class PLChangeFarmNameUI : public PLBasePopUp, public EditBoxDelegate, public MemberAssigner, public SelectorResolver {
public:
    static PLChangeFarmNameUI* create();
    // Use this one to show the popup: create makes the bare object, without the edit box. Null if
    // the layout can't be read.
    static PLChangeFarmNameUI* getInstance();
    PLChangeFarmNameUI();
    ~PLChangeFarmNameUI() override;
    void removePopUp() override { removeFromParent(); }
    void editBoxEditingDidBegin(EditBox* box) override;
    void editBoxReturn(EditBox* box) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void changeButtonClicked();
    Ref<Menu> menu_;
    Ref<PLLabelStyle> title_;
    // Switched off when an edit begins and on again when the box returns.
    Ref<MenuItem> tickButton_;
    Ref<Node> background_;
    // Added by getInstance, not bound from the layout.
    Ref<EditBox> name_;
};
