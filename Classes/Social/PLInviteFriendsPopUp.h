// Invites friends to the game with the player's own code, and takes the code of a friend, which the game server checks. New
// friends may bring gems.
#pragma once

#include "MunerisWrapperDelegate.h"
#include "PLAlertLayer.h"
#include "PLBasePopUp.h"
#include "PLSocialManagerDelegate.h"
#include "VGRequestHandlerDelegate.h"
#include "VXNSocialWrapperDelegate.h"
#include "engine/EditBox.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class MenuItem;
class VGRequestHandler;
class WTMap;

class PLInviteFriendsPopUp : public PLBasePopUp, public EditBoxDelegate, public PLAlertLayerDelegate, public PLSocialManagerDelegate, public VXNSocialWrapperDelegate,
                             public MunerisWrapperDelegate, public VGRequestHandlerDelegate, public MemberAssigner, public SelectorResolver {
public:
    static PLInviteFriendsPopUp* create();
    // From the social panel: it opens again afterwards.
    static PLInviteFriendsPopUp* getInstance(bool fromSocialPanel);
    PLInviteFriendsPopUp();
    ~PLInviteFriendsPopUp() override;

    void removePopUp() override;
    void abandonPopUp() override { removeFromParent(); }
    void editBoxTextChanged(EditBox* box, const std::string& typed) override;
    void editBoxReturn(EditBox* box) override { editBoxTextChanged(box, box->getText()); }
    void onAlertOkButtonPressed() override { clearCode(); }
    void onAlertTickButtonPressed() override { clearCode(); }
    void onFacebookConnectSuccess() override;
    void onFacebookConnectFailed() override;
    void socialProcessStarted() override;
    void socialProcessEnded() override;
    void munerisProcessStarted() override;
    void onSocialInviteSuccess(const std::string& text) override;
    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void smsButtonPressed();
    void emailButtonPressed();
    void facebookButtonPressed();
    void acceptButtonPressed();
    void closeButtonPressed();
    bool beginShare();                                // false while another one runs
    void enableButtons();
    void sendCallToServer(const std::string& code);
    void endRequest();
    void clearCode();
    int rewardIncentiveToUser(const WTMap* answer);   // the gems; -1: no reward was due
    void showServerResponseMessage(const std::string& message);

    bool fromSocialPanel_ = true, busy_ = false;
    std::string friendName_;
    Ref<EditBox> field_;
    Ref<VGRequestHandler> request_;                   // while it runs
    Ref<PLAlertLayer> alert_;
    // Bound from the layout
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<MenuItem> accept_;
    Ref<Label> title_, sms_, email_, facebook_, send_, enter_, acceptText_, reward_, ownCode_;
};
