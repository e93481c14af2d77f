// Asks before an object leaves the farm for good. It is about the main controller's moving object, and every way out
// ends that moving.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;
class Sprite;
class Texture;

class PLDeleteObjectConfirm : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLDeleteObjectConfirm* create();
    static PLDeleteObjectConfirm* getInstance(Texture* picture);
    PLDeleteObjectConfirm();
    ~PLDeleteObjectConfirm() override;

    void confirmButtonPressed();
    void removePopUp() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<Label> title_, description_, cancelText_, confirmText_;
    Ref<Sprite> picture_;
};
