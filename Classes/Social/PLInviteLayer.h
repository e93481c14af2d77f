// The older page for inviting friends: through the social network, by text message or by mail. Nothing opens it any more.
#pragma once

#include "BubbleAnimatedMenu.h"
#include "PLBasePopUp.h"
#include "VXNSocialWrapperDelegate.h"
#include "engine/LayoutBinding.h"

class MenuItem;
class PLLabelStyle;

class PLInviteLayer : public PLBasePopUp,
                      public MemberAssigner,
                      public SelectorResolver,
                      public BubbleAnimatedMenuTouchDelegate,
                      public VXNSocialWrapperDelegate {
public:
    static PLInviteLayer* create();
    static PLInviteLayer* getInstance();
    PLInviteLayer();
    ~PLInviteLayer() override;
    static bool hiddCreateAccountButton();

    void removePopUp() override { removeFromParent(); }
    void socialProcessStarted() override;
    void socialProcessEnded() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void showWays(bool show);                         // by which an invitation can go
    void inviteNewClicked() { showWays(true); }
    void closeControlLayerClicked();
    void inviteViaFb();
    void sendViaSms();
    void sendViaEmail();
    void acceptClicked() {}
    // Bound from the layout
    Ref<Node> background_, ways_;
    Ref<Menu> menu_, waysMenu_;
    Ref<MenuItem> accept_, invite_, mail_, sms_;
    Ref<PLLabelStyle> title_;
};
