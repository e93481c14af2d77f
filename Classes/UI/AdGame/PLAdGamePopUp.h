// The makers' other game: a tap on the picture leads to its page in the store.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;
class MenuItem;

class PLAdGamePopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLAdGamePopUp* create();
    static PLAdGamePopUp* getInstance();
    PLAdGamePopUp();
    ~PLAdGamePopUp() override;
    void removePopUp() override { removeFromParent(); }
    void ccTouchEnded(Touch* touch, Event* event) override;   // what the closing button did not take
    void btnInstallPressed();
    void closeButtonPressed();
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    Ref<Menu> menu_;
    Ref<Node> background_;
    Ref<MenuItem> cross_;
    Ref<Label> title_, invitation_;
};
