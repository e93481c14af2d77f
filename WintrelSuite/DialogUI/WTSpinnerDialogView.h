// A dialog in which the player picks a count with minus and plus.
#pragma once

#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class Menu;
class MenuItem;
class WTSpinnerDialogView;

class WTSpinnerDialogDelegate {
public:
    virtual ~WTSpinnerDialogDelegate() = default;
    // index is 0 for the left button and 1 for the right one. The count comes with both, so the
    // receiver has to check the index before acting on it.
    virtual void clickButtonAtIndex(int index, int count, WTSpinnerDialogView* dialog) = 0;
};

class WTSpinnerDialogView : public Layer, public MemberAssigner, public SelectorResolver {
public:
    static WTSpinnerDialogView* create();
    static WTSpinnerDialogView* getInstance();
    WTSpinnerDialogView();
    ~WTSpinnerDialogView() override;
    bool init() override;

    void setDelegate(WTSpinnerDialogDelegate* delegate) { delegate_ = delegate; }
    // Uses the labels and buttons without testing them, so the layout must have bound them all
    // before this is called.
    void updateDialog(const std::string& title, const std::string& message, const std::string& left, const std::string& right, int limit);
    void showDialog();
    // Drops the delegate at once but removes the view only after a short animation; removeDialog
    // removes it immediately.
    void hideDialog();
    void removeDialog();
    int getCount() const { return count_; }

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch*, Event*) override { return true; }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void minusButtonPressed();
    void plusButtonPressed();
    void leftButtonPressed() { finish(leftButton_); }
    void rightButtonPressed() { finish(rightButton_); }
    void finish(const MenuItem* button);
    void showCount();
    // A plain pointer that keeps nothing alive: the delegate must outlast the dialog or be reset
    // through setDelegate.
    WTSpinnerDialogDelegate* delegate_ = nullptr;
    Ref<Menu> bottomMenu_, spinnerMenu_;
    Ref<Label> leftButtonLabel_, rightButtonLabel_, countLable_, messageLable_, messageTitle_;
    Ref<MenuItem> leftButton_, rightButton_, minusButton_, plusButton_;
    // The starting limit equals the last rung of LADDER in the source file.
    int count_ = 1, limit_ = 1000;
};
