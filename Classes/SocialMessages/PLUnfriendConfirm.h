// Asks before a friend is taken off the list. Lies over his messages, whose popup then tells the server.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class Menu;
class PLReadSocialMessagePopUp;

class PLUnfriendConfirm : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLUnfriendConfirm* create();
    static PLUnfriendConfirm* getInstance(PLReadSocialMessagePopUp* below, const std::string& userName);
    PLUnfriendConfirm();
    ~PLUnfriendConfirm() override;
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void confirmButtonPressed();
    Ref<PLReadSocialMessagePopUp> below_;
    // Bound from the layout
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<Label> title_, message_, cancel_, confirm_;
};
