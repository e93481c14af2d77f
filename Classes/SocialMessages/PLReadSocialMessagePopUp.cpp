/*
 * Shows one player's messages singly and carries out what the reader does with them. place_ picks
 * the message from messages_, and refreshView draws it anew after turning, deleting or answering.
 * On the way fillTexts chooses one of four looks, show switches the nodes for it, and markRead
 * records an unread message as read. Replies and the question about unfriending open as further
 * popups. leaves_ has to be set before a close that should not lead back to the social panel, for
 * removePopUp looks at it.
 */
#include "PLReadSocialMessagePopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCannedMessageReplyPopUp.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLNeighborVisitManager.h"
#include "PLPopUpManager.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLSocialScene.h"
#include "PLText.h"
#include "PLUnfriendConfirm.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLWriteCannedSocialMessagePopUp.h"
#include "VGObject.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/NotificationCentre.h"
#include "engine/Sprite.h"

#include <utility>

LAYOUT_CLASS(PLReadSocialMessagePopUp);

namespace {

constexpr int PALE = 110;                             // the way to a farm where the player is already
constexpr Size READ_PORTRAIT{84, 84}, READ_GOOD{96, 84};
constexpr float BESIDE_GOOD = 530, ALONE = 456;       // the words of a message, in the layout

const char* eventOf(kMessageType type) {
    switch (type) {
    case kMessageFreeText: return "READMESSAGECUSTOM";
    case kMessageItemRequest: return "READMESSAGEA";
    case kMessageAnswerOk: return "READMESSAGEB";
    case kMessageAnswerSorry: return "READMESSAGEC";
    default: return "READMESSAGE";
    }
}
std::string filled(const char* key, const std::string& name, const std::string& good) {
    return WTLocaleManager::sharedInstance()->getValueForKey(key, {name, good});
}
}

PLReadSocialMessagePopUp* PLReadSocialMessagePopUp::create() { return createObject<PLReadSocialMessagePopUp>(); }
PLReadSocialMessagePopUp::PLReadSocialMessagePopUp() = default;
PLReadSocialMessagePopUp::~PLReadSocialMessagePopUp() = default;

PLReadSocialMessagePopUp* PLReadSocialMessagePopUp::getInstance(WTArray* messages, PLSocialModelTwo* sender, kGSocialTabType tab) {
    auto* popUp = LayoutReader().read<PLReadSocialMessagePopUp>("PLReadSocialMessagePopUp.ccbi");
    if (!popUp || !sender) return nullptr;
    // An absent list becomes an empty one, so the other methods can ask for its count without a
    // null check.
    popUp->messages_ = messages ? Ref<WTArray>(messages) : makeRef<WTArray>();
    popUp->sender_ = sender;
    popUp->tab_ = tab;
    popUp->title_->setString(sender->getUserName());
    popUp->name_->setString(sender->getUserName());
    popUp->showPortrait(popUp->portrait_, READ_PORTRAIT, sender);
    popUp->okText_->setString(text("SOCIAL_CANNED_OK_BUTTON_TEXT"));
    PLUtil::adjustLabelFontSize(popUp->okText_, 10, 22);
    popUp->sorryText_->setString(text("FARM_NAME_CHAR_EXCEED_TITLE"));
    popUp->repliedText_->setString(text("CANNED_MESSAGE_REPLIED_TEXT"));
    popUp->unfriend_->setVisible(PLSocialManagerTwo::isFriend(sender));
    const PLUser* neighbour = isVisiting() ? game()->getNeighborUser() : nullptr;
    // On the sender's own farm the visit button is disabled and drawn with an opacity of 110
    // instead of 255.
    const bool isThere = neighbour && neighbour->getUserId() == sender->getUserId();
    popUp->visit_->setEnabled(!isThere);
    // Lets the paleness reach the button's children too.
    popUp->visit_->setCascadeOpacity(true);
    popUp->visit_->setOpacity(isThere ? PALE : 255);
    // Needs the list and the sender, so it comes after they are set. It may already mark the first
    // message as read.
    popUp->refreshView();
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

// What it shows

PLSocialMessageModel* PLReadSocialMessagePopUp::current() const {
    // Null stands for an empty list. Otherwise place_ must lie between 0 and count - 1, which
    // turnTo keeps by wrapping and deleteMsgPressed by stepping back.
    return messages_->count() == 0 ? nullptr : messages_->getValueAtIndex<PLSocialMessageModel>(static_cast<std::size_t>(place_));
}

// One value decides on all the groups, so two looks cannot mix. A request keeps the single message
// label and moves it beside the good; the two answer looks hide it and use a pair of labels each.
void PLReadSocialMessagePopUp::show(Shown what) {
    PLUtil::setVisible({ok_, okText_, sorry_, sorryText_}, what == Shown::Request);
    PLUtil::setVisible({chatTop_, chatBottom_, chatTopSign_, chatBottomSign_}, what == Shown::AnswerGot);
    PLUtil::setVisible(
        {repliedTop_, repliedBottom_, repliedTopSign_, repliedBottomSign_, repliedSign_, repliedText_}, what == Shown::AnswerGiven);
    message_->setVisible(what == Shown::Text || what == Shown::Request);
    message_->setPositionX(what == Shown::Request ? BESIDE_GOOD : ALONE);
}

void PLReadSocialMessagePopUp::refreshView(float) {
    PLSocialMessageModel* message = current();
    // The same message drawn again, as after an answer, does not reach setNew. shown_ is a counted
    // reference, so a deleted message's address cannot come back as that of another one while it
    // is compared here.
    if (std::exchange(shown_, message) != message) delete_->setNew();         // nobody has read this one yet
    PLUtil::setVisible({next_, previous_}, messages_->count() > 1);
    PLUtil::setVisible({count_, time_}, message);
    delete_->setEnabled(message);
    if (!message) {
        show(Shown::Text);
        // Otherwise fillTexts decides about the plate, but an empty list does not get that far.
        goodPlate_->setVisible(false);
        message_->setString(text("NO_MSG_TO_READ"));
        return;
    }
    fillTexts(message);
    // place_ counts from 0 and the reader from 1: place 2 among five messages reads "3/5".
    count_->setString(std::to_string(place_ + 1) + "/" + std::to_string(messages_->count()));
    time_->setString(PLUtil::getTimeFromUTC(message->getMsgTime()));
    markRead(message);
}

// Who asked whom: the request stands first, the answer below.
void PLReadSocialMessagePopUp::fillTexts(const PLSocialMessageModel* message) {
    // A free text is not asked for its good. A message whose good is unknown takes the same way
    // and shows the text it came with.
    const VGObject* good = message->getMessageType() == kMessageFreeText ? nullptr : VGObject::getObjectForKey(message->getItemId());
    goodPlate_->setVisible(good);
    if (!good) {
        show(Shown::Text);
        return message_->setString(message->getMessageStr());
    }
    PLUtil::setPictureWithin(good_, PLUtil::getThumnailImagePath(message->getItemId()), READ_GOOD);
    const std::string &own = game()->getUser()->getUserName(), &friendName = sender_->getUserName();
    // byFriend tells who asked. The friend did if this is still a request, or if it was one and
    // has been answered here, which sets the reply mark. Otherwise the message is his answer to
    // what the player asked for.
    const bool request = message->getMessageType() == kMessageItemRequest, byFriend = request || message->getIsReply();
    // Each text names the one it speaks to. If the friend said sorry to the player, the type is
    // sorry without the reply mark: the question names the friend, the answer names the player,
    // and the look is AnswerGot. With the mark the names swap and the look is AnswerGiven.
    const std::string asked = filled("SOCIAL_MSG_CANNED_MSG_TEXT", byFriend ? own : friendName, good->getName());
    // For an open request this becomes the yes text, but the labels that get it stay hidden.
    const std::string answered =
        filled(message->getMessageType() == kMessageAnswerSorry ? "SOCIAL_CANNED_MSG_SORRY_TEXT" : "SOCIAL_CANNED_MSG_OK_TEXT",
            byFriend ? friendName : own, good->getName());
    message_->setString(asked);
    for (Label* line : {chatTop_.get(), repliedTop_.get()}) line->setString(asked);
    for (Label* line : {chatBottom_.get(), repliedBottom_.get()}) line->setString(answered);
    show(request ? Shown::Request : message->getIsReply() ? Shown::AnswerGiven : Shown::AnswerGot);
}

void PLReadSocialMessagePopUp::markRead(PLSocialMessageModel* message) {
    // The table comes first. If it cannot be updated, the message stays unread here as well and
    // the next refresh tries again; once it is read, no second event is logged.
    if (message->isRead() || !messages()->handleSocialMessageReading(message->getMsgId(), sender_->getUserId())) return;
    const kMessageType type = message->getMessageType();
    PLAnalyticsManager::sharedPLAnalyticsManager()->logMessagesEvent(
        eventOf(type), type == kMessageFreeText, sender_->getUserId(), message->getItemId());
    message->setReadTrue();
}

void PLReadSocialMessagePopUp::turnTo(int place) {
    const int count = static_cast<int>(messages_->count());
    // The remainder below would divide by zero.
    if (count == 0) return;
    tapSound();
    // The place may lie one step beyond either end. With four messages, back from 0 gives (-1 + 4)
    // % 4 = 3, and on from 3 gives (4 + 4) % 4 = 0.
    place_ = (place + count) % count;
    refreshView();
}

// Its buttons

void PLReadSocialMessagePopUp::deleteMsgPressed() {
    tapSound();
    const PLSocialMessageModel* message = current();
    // If the table refuses, the list keeps the message too, so that both still agree.
    if (!message || !messages()->handleSocialMessageDeletion(message)) return;
    messages_->deleteValueAtIndex(static_cast<std::size_t>(place_));
    // Moves to the message before: deleting at place 3 shows place 2. At 0 it stays and shows the
    // one that moved up, or the empty view if none is left.
    place_ = std::max(0, place_ - 1);
    refreshView();
}

// The reply popup gets the very object shown here, and this popup to refresh once the answer has
// gone out.
void PLReadSocialMessagePopUp::answer(int type) {
    if (current())
        game()->getPopUpManager()->addAndShowPopUp(
            PLCannedMessageReplyPopUp::getInstance(sender_, current(), static_cast<kMessageType>(type), this));
}

void PLReadSocialMessagePopUp::okReplyPressed() { answer(kMessageAnswerOk); }
void PLReadSocialMessagePopUp::sorryReplyPressed() { answer(kMessageAnswerSorry); }

void PLReadSocialMessagePopUp::replyMsgPressed() {
    // This popup may close below, and the rest of the method should not run on a released object.
    const Ref<PLReadSocialMessagePopUp> alive(this);
    tapSound();
    // Who closes these letters stands before the friends' panel afterwards: so does who writes in their place.
    const bool closes = messages_->count() == 0;
    // Made before anything closes: if its layout cannot be read, the reader keeps the popup he
    // has.
    const Ref<PLBasePopUp> letter(PLWriteCannedSocialMessagePopUp::getInstance(sender_, closes));
    if (!letter) return;
    if (closes) {
        // Has to precede closePopUp, or removePopUp would open the social panel under the new
        // letter.
        leaves_ = true;
        game()->getPopUpManager()->closePopUp(this);
    }
    game()->getPopUpManager()->addAndShowPopUp(letter);
}

void PLReadSocialMessagePopUp::farmVistPressed() {
    // sender_ and tab_ are still needed after the popup has closed.
    const Ref<PLReadSocialMessagePopUp> alive(this);
    tapSound();
    leaves_ = true;
    PLSocialManagerTwo::getSharedInstance(true)->setPanelPlace({});
    game()->setNeighborVisitFrom(kVisitFromLeaderboard);
    game()->getNeighborManager()->setIsFBFriend(false);
    // The index is a place in the friends' list, so it is looked up just for a visit that starts
    // from that tab.
    if (tab_ == kSocialTabFriends)
        game()->setFriendNeighborIndex(PLSocialManagerTwo::getSharedInstance(true)->getFriendIndex(sender_->getUserId()));
    game()->getPopUpManager()->closePopUp(this);
    // Logged when visitNeighbor returns true, not for each tap.
    if (game()->getNeighborManager()->visitNeighbor(sender_->getUserId())) PLSocialScene::logVisit(tab_, sender_->getUserId());
}

void PLReadSocialMessagePopUp::unfriendPressed() {
    game()->getPopUpManager()->addAndShowPopUp(PLUnfriendConfirm::getInstance(this, sender_->getUserName()));
}

void PLReadSocialMessagePopUp::requestServerForUnFriendUser() {
    // The state is read back right after the request, which disables the button while it is
    // pending.
    PLSocialManagerTwo::getSharedInstance(true)->unfriend(sender_->getUserId());
    noteUnfriending();
}

void PLReadSocialMessagePopUp::noteUnfriending() {
    // A copy of the manager's state. unfriendAnswered needs the old value to notice a change, so
    // nothing else should update it in between.
    unfriending_ = PLSocialManagerTwo::getSharedInstance(true)->isUnfriending(sender_->getUserId());
    unfriend_->setEnabled(!unfriending_);
}

// Of any friend.
void PLReadSocialMessagePopUp::unfriendAnswered() {
    // The notification does not say whom it concerns, so the states before and after are compared.
    // True then false means that this sender's request has ended; an answer about another friend
    // leaves the state as it was and closes nothing.
    const bool waited = unfriending_;
    noteUnfriending();
    if (waited && !unfriending_) closeWhenOnTop();
}

// Its reader may be writing meanwhile: the friends' panel comes after that.
void PLReadSocialMessagePopUp::closeWhenOnTop() {
    // While touches are muted it puts itself off to the next tick and looks again, so the close
    // may come much later than the answer.
    if (isTouchMuted()) scheduleOnce(BIND(this, closeWhenOnTop), 0);
    else game()->getPopUpManager()->closePopUp(this);
}

void PLReadSocialMessagePopUp::onEnter() {
    PLBasePopUp::onEnter();
    noteUnfriending();                                // from an earlier letter of his
    NotificationCentre::observe(PLSocialManagerTwo::UNFRIEND_ANSWERED, BIND(this, unfriendAnswered));
}

void PLReadSocialMessagePopUp::onExit() {
    // Matches the observe in onEnter: without it the callback could reach a popup that has left
    // the screen.
    NotificationCentre::remove(this, PLSocialManagerTwo::UNFRIEND_ANSWERED);
    PLBasePopUp::onExit();
}

void PLReadSocialMessagePopUp::removePopUp() {
    // removeFromParent may drop the last owner, and leaves_ is read after it.
    const Ref<PLReadSocialMessagePopUp> alive(this);
    removeFromParent();
    if (!leaves_) hud()->socialClicked();
}

bool PLReadSocialMessagePopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"bgSp_", background_}, {"mainMenu_", menu_}, {"profilePicSp_", portrait_}, {"profileNameLbl_", name_}, {"popUpTitleLbl_", title_},
        {"messageStrLbl_", message_}, {"msgCountLbl_", count_}, {"msgTimeLabel", time_}, {"baseIcon_", goodPlate_}, {"itemIcon_", good_},
        {"okButton_", ok_}, {"okButtonLbl_", okText_}, {"sorryButton_", sorry_}, {"sorryButtonLbl_", sorryText_},
        {"unFriendButton", unfriend_}, {"prvMsgMenuItem_", previous_}, {"nextMsgMenuItem_", next_}, {"replyMsgMenuItem_", reply_},
        {"farmVisitMenuItem_", visit_}, {"deleteMsgMenuItem_", delete_}, {"closeBtnMenuItem_", close_}, {"chatLabelTop_", chatTop_},
        {"chatLabelBottom_", chatBottom_}, {"chatIconTop_", chatTopSign_}, {"chatIconBottom_", chatBottomSign_},
        {"replyChatLabelTop_", repliedTop_}, {"replyChatLabelBottom_", repliedBottom_}, {"replyChatIconTop_", repliedTopSign_},
        {"replyChatIconBottom_", repliedBottomSign_}, {"repliedIconSp_", repliedSign_}, {"replyLabel_", repliedText_}});
}

MenuHandler PLReadSocialMessagePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"closePressed", BIND(this, closeByCross)}, {"okReplyPressed", BIND(this, okReplyPressed)},
        {"sorryReplyPressed", BIND(this, sorryReplyPressed)}, {"unfriendPressed", BIND(this, unfriendPressed)},
        {"farmVistPressed", deliberate(BIND(this, farmVistPressed))}, {"replyMsgPressed", BIND(this, replyMsgPressed)},
        {"deleteMsgPressed", deliberate(BIND(this, deleteMsgPressed))}, {"nextMessagePressed", BIND(this, nextMessagePressed)},
        {"PreviousMessagePressed", BIND(this, previousMessagePressed)}});
}
