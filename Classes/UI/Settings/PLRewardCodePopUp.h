// Takes a code of six characters and shows what it was good for. PLNewsPanelManager knows the codes.
#pragma once

#include "OperationStatusDelegate.h"
#include "PLBasePopUp.h"
#include "engine/EditBox.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class MenuItem;

// EditBoxDelegate hands in the typed text and OperationStatusDelegate brings the answer back, as a
// message to onOperationSuccessfull or onOperationFailed. MemberAssigner and SelectorResolver let
// the layout fill the Refs below and find the handlers of the buttons.
class PLRewardCodePopUp : public PLBasePopUp,
                          public EditBoxDelegate,
                          public OperationStatusDelegate,
                          public MemberAssigner,
                          public SelectorResolver {
public:
    static PLRewardCodePopUp* create();
    static PLRewardCodePopUp* getInstance();
    PLRewardCodePopUp();
    ~PLRewardCodePopUp() override;
    void removePopUp() override;

    // Leaving the field and pressing return both hand the whole text of the box to validateInput.
    // One entry can raise both calls, so validateInput must bear getting the same code twice.
    void editBoxEditingDidEnd(EditBox* box) override { validateInput(box->getText()); }
    void editBoxReturn(EditBox* box) override { validateInput(box->getText()); }
    void onOperationSuccessfull(const std::string& message) override;
    void onOperationFailed(const std::string& message) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void createTextField();
    void setLabelFonts();
    void validateInput(const std::string& code);
    void enterButtonPressed();
    Ref<EditBox> field_;
    Ref<Node> farmer_, background_, place_, form_;
    Ref<Menu> menu_;
    Ref<MenuItem> enter_;
    Ref<Label> hint_, title_, enterText_;
};
