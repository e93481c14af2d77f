// Makes a guest's account one of his own, with an e-mail address and a password. No screen offers it yet; it closes
// the popup beneath it, too.
#pragma once

#include "PLBasePopUp.h"
#include "PLNetworkHandler.h"
#include "engine/EditBox.h"
#include "engine/LayoutBinding.h"

#include <string>
#include <string_view>

class Label;
class MenuItem;
class PLLabelStyle;

class PLGuestLoginUI : public PLBasePopUp,
                       public EditBoxDelegate,
                       public PLNetworkHandlerDelegate,
                       public MemberAssigner,
                       public SelectorResolver {
public:
    static PLGuestLoginUI* create();
    static PLGuestLoginUI* getInstance();
    PLGuestLoginUI();
    ~PLGuestLoginUI() override;

    static bool isValidEmailAddress(std::string_view text);
    void removePopUp() override { removeFromParent(); }
    void editBoxReturn(EditBox* box) override;
    void plRequestSucess(PLNetworkHandler* request) override;
    void plRequestFailed(PLNetworkHandler* request, unsigned code) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void createTextFields();
    void setLabels();
    bool check();                                     // marks what is wrong
    void changeButtonClicked();
    void cancelRequest();
    void showRegistrationSuccessAlert();
    void showErrorDialog();
    std::string errorText_, sentEmail_;               // the input may change before the answer comes
    Ref<PLNetworkHandler> request_;
    Ref<EditBox> email_, password_;

    // Bound from the layout
    Ref<Menu> menu_;
    Ref<PLLabelStyle> title_;
    Ref<Label> message_, userNameCaption_, userName_, emailCaption_, passwordCaption_;
    Ref<MenuItem> tickButton_;
    Ref<Node> background_, invalidEmail_, invalidPassword_, invalidUserName_;
};
