// The help pages.
#pragma once

#include "PLWebPagePopUp.h"
#include "engine/LayoutBinding.h"

class Label;

class PLHelpLayer : public PLWebPagePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLHelpLayer* create();
    // Null if the layout can't be read; otherwise the popup has its texts and its page set.
    static PLHelpLayer* getInstance();
    PLHelpLayer();
    ~PLHelpLayer() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    // Handed to showPage together with the background, so the layout must name both.
    Ref<Menu> menu_;
    Ref<Label> title_, hint_;
    Ref<Node> background_;
};
