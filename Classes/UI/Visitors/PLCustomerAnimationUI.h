// How a customer at the roadside looks while he walks. There is a layout file for each kind of avatar.
#pragma once

#include "PLAnimationLayer.h"
#include "PLCustomerOrderModel.h"
#include "engine/LayoutBinding.h"

class MenuItem;

class PLCustomerAnimationUI : public PLAnimationLayer, public MemberAssigner, public SelectorResolver {
public:
    static PLCustomerAnimationUI* create();
    static PLCustomerAnimationUI* getInstance(pl_kCustomerAvatarType avatar);          // null when there is no such avatar
    PLCustomerAnimationUI();
    ~PLCustomerAnimationUI() override;
    void customerClicked();
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    Ref<MenuItem> avatarButton_;
};
