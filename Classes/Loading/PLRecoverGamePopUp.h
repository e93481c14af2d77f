// Takes a recovery code and fetches the saved game behind it. The same class shows the credits.
#pragma once

#include "PLBasePopUp.h"
#include "PLDownloadHelper.h"
#include "engine/EditBox.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class MenuItem;
class Sprite;

// It binds a layout, an edit box and a download to itself: nodes and menu handlers are looked up
// by name through assignMember and resolveMenu, the typed code arrives through the EditBoxDelegate
// calls, and a fetch ends in fileDownloadSuccess or fileDownloadFail.
class PLRecoverGamePopUp : public PLBasePopUp,
                           public EditBoxDelegate,
                           public SelectorResolver,
                           public MemberAssigner,
                           public PLDownloadHelperDelegate {
public:
    static PLRecoverGamePopUp* create();
    // `fromLoading`: on the loading scene, from where the way back is the report dialog.
    static PLRecoverGamePopUp* getInstance(bool fromLoading);
    static PLRecoverGamePopUp* getCreditsInstance(bool fromLoading);
    PLRecoverGamePopUp();
    ~PLRecoverGamePopUp() override;

    void showDialog();
    // Another name for removeDialog, so a change to how the dialog closes belongs there.
    void hideDialog() { removeDialog(); }
    void removeDialog();
    // Takes the node off its parent directly, without passing through removeDialog.
    void removePopUp() override { removeFromParent(); }

    void onEnter() override;
    void onExit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;
    void editBoxEditingDidBegin(EditBox* box) override;
    void editBoxTextChanged(EditBox* box, const std::string& text) override;
    // Leaving the field judges the button once more, so that it fits the text as it was left.
    void editBoxEditingDidEnd(EditBox*) override { checkAndEnableBtn(); }
    void fileDownloadSuccess() override;
    void fileDownloadFail() override;

private:
    static PLRecoverGamePopUp* read(const char* file, bool fromLoading, const char* titleKey);
    int priority() const;
    void createTextField();
    void checkAndEnableBtn();
    void changeButtonClicked();
    void forgetDownload();
    void closeButtonClicked();
    void showFileSuccessPopUp();
    void showWaiting(bool waits) override;
    // Held by Ref, so that these nodes stay valid for the popup even when they are taken out of
    // its tree.
    Ref<Menu> controlsMenu_;
    Ref<Label> titleLabel_, hintLabel_;
    Ref<MenuItem> yesButton_;
    Ref<Sprite> background_;
    Ref<EditBox> codeField_;
    bool fromLoading_ = false, holdsFarmName_ = false;            // untouched, as the popup opened
};
