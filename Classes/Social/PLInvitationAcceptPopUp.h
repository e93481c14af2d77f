// Takes a friend's invite code while the player is still learning: first it tells what friends are for, and a touch goes on
// to the code. Nothing opens it yet.
#pragma once

#include "PLInviteCodePopUp.h"
#include "engine/LayoutBinding.h"

class Label;

class PLInvitationAcceptPopUp : public PLInviteCodePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLInvitationAcceptPopUp* create();
    static PLInvitationAcceptPopUp* getInstance();
    PLInvitationAcceptPopUp();
    ~PLInvitationAcceptPopUp() override;

    void removePopUp() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void onAlertOkButtonPressed() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    std::string codeAccepted(const WTMap* answer) override;
    bool accepted_ = false;
    // Bound from the layout
    Ref<Node> background_, callOut_, form_, fieldPlace_;
    Ref<MenuItem> skip_;
    Ref<Label> title_, description_, enter_, skipText_, acceptText_;
};
