// A message in the player's own words, over the popup that asks for goods.
#pragma once

#include "PLBasePopUp.h"
#include "PLPortrait.h"
#include "PLSocialMessagesManagerDelegate.h"
#include "engine/LayoutBinding.h"
#include "engine/TextField.h"

class Label;
class Menu;
class MenuItem;
class PLSocialModelTwo;
class Sprite;

class PLWriteCustomMessagePopUp : public PLBasePopUp,
                                  public PLPortrait,
                                  public TextFieldDelegate,
                                  public PLSocialMessagesManagerDelegate,
                                  public MemberAssigner,
                                  public SelectorResolver {
public:
    // Counts UTF-8 bytes, not characters: 150 plain letters fit, but only 75 of two bytes each.
    // The alert shows this number to the player.
    static constexpr std::size_t MOST_BYTES = 150;
    static PLWriteCustomMessagePopUp* create();
    // friendModel must not be null, as its name is read at once. Returns null if the layout cannot
    // be read.
    static PLWriteCustomMessagePopUp* getInstance(PLSocialModelTwo* friendModel, PLBasePopUp* below);
    PLWriteCustomMessagePopUp();
    ~PLWriteCustomMessagePopUp() override;

    bool onTextFieldInsertText(TextField* field, const char* text, int length) override;
    bool onTextFieldDeleteBackward(TextField* field, const char* text, int length) override;
    bool onTextFieldDetachWithIME(TextField* field) override;
    void plMessageSendingSucess() override;
    void plMessageSendingFailed() override;
    // Opens nothing afterwards, as the popup below is still there.
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void createTextField();
    void textFieldPressed();
    void sendPressed();
    Ref<PLSocialModelTwo> friend_;
    // Held so that it can still be asked whether it is running when the answer comes.
    Ref<PLBasePopUp> below_;
    // Made in code by createTextField, not bound from the layout, and therefore null until then.
    Ref<TextField> field_;
    // Bound from the layout
    Ref<Node> background_;
    Ref<Menu> menu_;
    // Disabled along with send_ during sending and enabled again on failure.
    Ref<MenuItem> place_, send_, close_;
    Ref<Sprite> portrait_;
    Ref<Label> title_, status_, name_;
};
