// Invites friends to the game with the player's own code, and takes the code of a friend, which the game server checks. New
// friends may bring gems.
#pragma once

#include "MunerisWrapperDelegate.h"
#include "PLInviteCodePopUp.h"
#include "PLSocialManagerDelegate.h"
#include "VXNSocialWrapperDelegate.h"
#include "engine/LayoutBinding.h"

class Label;

class PLInviteFriendsPopUp : public PLInviteCodePopUp,
                             public PLSocialManagerDelegate,
                             public VXNSocialWrapperDelegate,
                             public MunerisWrapperDelegate,
                             public MemberAssigner,
                             public SelectorResolver {
public:
    static PLInviteFriendsPopUp* create();
    // From the social panel: it opens again afterwards.
    static PLInviteFriendsPopUp* getInstance(bool fromSocialPanel);
    PLInviteFriendsPopUp();
    ~PLInviteFriendsPopUp() override;

    void removePopUp() override;
    void onFacebookConnectSuccess() override;
    void onFacebookConnectFailed() override;
    void socialProcessStarted() override;
    void socialProcessEnded() override;
    void munerisProcessStarted() override;
    void onSocialInviteSuccess(const std::string& text) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void smsButtonPressed();
    void emailButtonPressed();
    void facebookButtonPressed();
    bool beginShare();                                // false while another one runs
    void leaveGame(bool awaited);                     // a login answers, the friend who gets a letter does not
    std::string codeAccepted(const WTMap* answer) override;
    int rewardIncentiveToUser(const WTMap* answer);   // the gems; -1: nothing to tell

    bool fromSocialPanel_ = true;
    PLOutsideWait login_;
    // Bound from the layout
    Ref<Node> background_;
    Ref<Label> title_, sms_, email_, facebook_, send_, enter_, acceptText_, reward_, ownCode_;
};
