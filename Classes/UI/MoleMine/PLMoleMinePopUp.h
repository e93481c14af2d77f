// How much dynamite shall the moles get? More finds more and takes longer. PLMoleMineManager starts the digging.
#pragma once

#include "PLLayer.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class MenuItem;
class Sprite;

class PLMoleMinePopUp : public PLLayer, public MemberAssigner, public SelectorResolver {
public:
    static PLMoleMinePopUp* create();
    // Null when the layout cannot be read. Use this to open the window: create alone leaves the
    // Refs below empty, as they are bound while the layout is read.
    static PLMoleMinePopUp* getInstance();
    PLMoleMinePopUp();
    ~PLMoleMinePopUp() override;
    void removePopUp() override { removeFromParent(); }
    pl_kObjectType getObjectType() const override { return kObjectMoleMinePopUp; }
    // The second way to start, once missing dynamite was dealt with; anything but success closes
    // the window.
    void resourceNeededCallback(bool done, int gems) override;

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void fillValues();
    void plusButtonPressed();
    void minusButtonPressed();
    void confirmButtonPressed();
    void start();
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<MenuItem> plus_, minus_;
    Ref<Label> title_, description_, countText_, time_, confirmText_;
    Ref<Sprite> picture_;
    // 0 stands for "not chosen yet" and makes fillValues take the minimum; most_ is read anew
    // there each time.
    int count_ = 0, most_ = 0;
};
