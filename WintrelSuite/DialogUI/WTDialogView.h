// The modal message with a title and up to two buttons. Invisible until shown.
#pragma once

#include "PLBasePopUp.h"
#include "WTEmailWrapper.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class Menu;
class MenuItem;
class Sprite;
class WTDialogDelegate;

class WTDialogView : public PLBasePopUp, public MemberAssigner, public SelectorResolver, public WTEmailResponseDelegate {
public:
    static WTDialogView* create();
    // `loading`: the report dialog of the loading scene, whose left button sends a report and whose right one leads to recovery.
    static WTDialogView* getInstance(bool loading);
    WTDialogView();
    ~WTDialogView() override;
    bool init() override;

    void setDelegate(WTDialogDelegate* delegate) { delegate_ = delegate; }
    int dialogType = 0;                               // for owners that keep several dialogs apart
    // Empty texts hide their label; one button text gives one button in the middle.
    void setTitle(const std::string& title, const std::string& message, const std::string& button1, const std::string& button2);
    void showDialog();
    void hideDialog();
    void removeDialog();
    static bool isOpen();                             // any, over the scene on the screen
    void removePopUp() override { removeFromParent(); }

    void emailSendSuccessfully() override;
    void emailSendFailed(bool showMessage) override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch*, Event*) override { return true; }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void leftButtonPressed();
    void centerButtonPressed();
    void rightButtonPressed();
    void tellDelegate(const MenuItem* button);
    WTDialogDelegate* delegate_ = nullptr;
    Ref<Label> title_, message_, leftButtonLabel_, centerButtonLabel_, rightButtonLabel_;
    Ref<Menu> bottomMenu_;
    Ref<Sprite> alertBox_;
    Ref<MenuItem> leftButtonImage_, centerButtonImage_, rightButtonImage_;
    bool loading_ = false;
};
