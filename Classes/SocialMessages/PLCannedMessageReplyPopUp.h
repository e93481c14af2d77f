// Sends the answer to a friend's request for a good: yes or sorry. Lies over the popup that shows the request.
#pragma once

#include "PLBasePopUp.h"
#include "PLPortrait.h"
#include "PLSocialMessageModel.h"
#include "PLSocialMessagesManagerDelegate.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class MenuItem;
class PLReadSocialMessagePopUp;
class PLSocialModelTwo;
class Sprite;

class PLCannedMessageReplyPopUp : public PLBasePopUp,
                                  public PLPortrait,
                                  public PLSocialMessagesManagerDelegate,
                                  public MemberAssigner,
                                  public SelectorResolver {
public:
    static PLCannedMessageReplyPopUp* create();
    // The first, second and last arguments must not be null: the first two are read at once, the
    // last when the answer has arrived. Gives null when the layout cannot be read.
    static PLCannedMessageReplyPopUp* getInstance(
        PLSocialModelTwo* friendModel, PLSocialMessageModel* request, kMessageType answer, PLReadSocialMessagePopUp* below);
    PLCannedMessageReplyPopUp();
    ~PLCannedMessageReplyPopUp() override;
    // Closes this popup, so a caller should not count on it afterwards.
    void plMessageSendingSucess() override;
    void plMessageSendingFailed() override;
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void sendMessagePressed();
    Ref<PLSocialModelTwo> friend_;
    // Shared with the popup below, which sees the new type as soon as it is set here.
    Ref<PLSocialMessageModel> request_;
    // Counted, for it must last until the server has answered.
    Ref<PLReadSocialMessagePopUp> below_;
    // Decides the wording, the type that is sent and the type that the request takes on success.
    kMessageType answer_ = kMessageAnswerOk;
    // Bound from the layout
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<MenuItem> send_;
    Ref<Sprite> portrait_, good_;
    Ref<Label> title_, name_, message_, reply_;
};
