// The messages of one player, one at a time: what he asks for, what he answered, or what he wrote. An open request is
// answered from here (PLCannedMessageReplyPopUp), and his farm is one tap away. Closing it opens the social panel again. It
// closes itself when he is no friend any more, but nobody has to wait for that.
#pragma once

#include "PLBasePopUp.h"
#include "PLPortrait.h"
#include "PLSocialManagerTwo.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class MenuItem;
class PLSocialMessageModel;
class Sprite;

class PLReadSocialMessagePopUp : public PLBasePopUp,
                                 public PLPortrait,
                                 public MemberAssigner,
                                 public SelectorResolver {
public:
    static PLReadSocialMessagePopUp* create();
    // Takes a share of the list. The tab is the one of the panel that it was opened from.
    static PLReadSocialMessagePopUp* getInstance(WTArray* messages, PLSocialModelTwo* sender, kGSocialTabType tab);
    PLReadSocialMessagePopUp();
    ~PLReadSocialMessagePopUp() override;

    void refreshView(float dt = 0);
    void requestServerForUnFriendUser();
    void removePopUp() override;
    void onEnter() override;
    void onExit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    enum class Shown { Text, Request, AnswerGot, AnswerGiven };
    PLSocialMessageModel* current() const;
    void show(Shown what);
    void fillTexts(const PLSocialMessageModel* message);
    void markRead(PLSocialMessageModel* message);
    void turnTo(int place);
    void answer(int type);
    void okReplyPressed();
    void sorryReplyPressed();
    void unfriendPressed();
    void farmVistPressed();
    void replyMsgPressed();
    void deleteMsgPressed();
    void nextMessagePressed() { turnTo(place_ + 1); }
    void previousMessagePressed() { turnTo(place_ - 1); }
    void noteUnfriending();
    void unfriendAnswered();
    void closeWhenOnTop();

    Ref<WTArray> messages_;
    Ref<PLSocialModelTwo> sender_;
    kGSocialTabType tab_ = kSocialTabFriends;
    int place_ = 0;
    Ref<PLSocialMessageModel> shown_;
    bool leaves_ = false;                             // for a farm or a letter of his own: the panel stays away
    bool unfriending_ = false;                        // until the server answers
    // Bound from the layout
    Ref<Menu> menu_;
    Ref<MenuItem> unfriend_, ok_, sorry_, previous_, next_, reply_, visit_, delete_, close_;
    Ref<Node> background_, goodPlate_, chatTopSign_, chatBottomSign_, repliedTopSign_, repliedBottomSign_, repliedSign_;
    Ref<Sprite> portrait_, good_;
    Ref<Label> name_, title_, message_, count_, time_, okText_, sorryText_, chatTop_, chatBottom_, repliedTop_, repliedBottom_,
        repliedText_;
};
