// Asks before the train leaves with places that are still empty. Lies over the train's orders, which close with it then.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;

class PLTrainCastConfirmPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLTrainCastConfirmPopUp* create();
    static PLTrainCastConfirmPopUp* getInstance();
    PLTrainCastConfirmPopUp();
    ~PLTrainCastConfirmPopUp() override;

    void updateLabelsText();
    void confirmButtonPressed();
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<Label> title_, description_, confirmText_;
};
