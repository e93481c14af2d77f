// A message in the player's own words, over the popup that asks for goods.
#pragma once

#include "PLBasePopUp.h"
#include "PLPortrait.h"
#include "PLSocialMessagesManagerDelegate.h"
#include "engine/EditBox.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class MenuItem;
class PLSocialModelTwo;
class Sprite;

class PLWriteCustomMessagePopUp : public PLBasePopUp, public PLPortrait, public EditBoxDelegate, public PLSocialMessagesManagerDelegate, public MemberAssigner, public SelectorResolver {
public:
    static constexpr std::size_t MOST_BYTES = 150;
    static PLWriteCustomMessagePopUp* create();
    static PLWriteCustomMessagePopUp* getInstance(PLSocialModelTwo* friendModel, PLBasePopUp* below);
    PLWriteCustomMessagePopUp();
    ~PLWriteCustomMessagePopUp() override;

    void editBoxTextChanged(EditBox*, const std::string& typed) override;
    void editBoxEditingDidEnd(EditBox* box) override;
    void editBoxReturn(EditBox* box) override { editBoxEditingDidEnd(box); }
    void plMessageSendingSucess() override;
    void plMessageSendingFailed() override;
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void sendPressed();
    Ref<PLSocialModelTwo> friend_;
    Ref<PLBasePopUp> below_;
    Ref<EditBox> field_;
    // Bound from the layout
    Ref<Node> background_, place_;
    Ref<Menu> menu_;
    Ref<MenuItem> send_, close_;
    Ref<Sprite> portrait_;
    Ref<Label> title_, status_, name_;
};
