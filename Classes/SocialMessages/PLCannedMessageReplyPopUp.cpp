/*
 * Shows a friend's request for a good with the chosen answer below it, and sends that answer.
 * getInstance fills the view from the request; a press on the send button hands the reply text to
 * the message manager, which later calls back with success or failure. Success records the answer
 * in the shared message object and in the table, closes this popup and refreshes the one below.
 * Failure unlocks the button for another try.
 */
#include "PLCannedMessageReplyPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLReadSocialMessagePopUp.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "VGObject.h"
#include "WTMap.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLCannedMessageReplyPopUp);

static constexpr Size SENDER_PORTRAIT{84, 84}, ASKED_GOOD{96, 84};

PLCannedMessageReplyPopUp* PLCannedMessageReplyPopUp::create() { return createObject<PLCannedMessageReplyPopUp>(); }
PLCannedMessageReplyPopUp::PLCannedMessageReplyPopUp() = default;
// The manager does not keep its delegate alive, so a result that comes after this popup is gone
// must find no pointer to it.
PLCannedMessageReplyPopUp::~PLCannedMessageReplyPopUp() { messages()->forgetDelegate(this); }

PLCannedMessageReplyPopUp* PLCannedMessageReplyPopUp::getInstance(
    PLSocialModelTwo* friendModel, PLSocialMessageModel* request, kMessageType answer, PLReadSocialMessagePopUp* below) {
    auto* popUp = LayoutReader().read<PLCannedMessageReplyPopUp>("PLCannedMessageReplyPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->friend_ = friendModel;
    popUp->request_ = request;
    popUp->answer_ = answer;
    popUp->below_ = below;
    popUp->title_->setString(text("SOCIAL_MSG_SEND_TITLE_TEXT"));
    popUp->name_->setString(friendModel->getUserName());
    popUp->showPortrait(popUp->portrait_, SENDER_PORTRAIT, friendModel);
    // A request may name no known good. Then the picture is hidden, the request's own text stands,
    // and the reply label keeps what the layout gave it.
    const VGObject* good = VGObject::getObjectForKey(request->getItemId());
    popUp->good_->setVisible(good);
    popUp->message_->setString(request->getMessageStr());
    if (good) {
        const WTLocaleManager* texts = WTLocaleManager::sharedInstance();
        PLUtil::setPictureWithin(popUp->good_, PLUtil::getThumnailImagePath(request->getItemId()), ASKED_GOOD);
        popUp->message_->setString(
            texts->getValueForKey("SOCIAL_MSG_CANNED_MSG_TEXT", {game()->getUser()->getUserName(), good->getName()}));
        // The request addresses the player and the answer addresses the friend, so the two texts
        // take different names with the same good.
        popUp->reply_->setString(
            texts->getValueForKey(answer == kMessageAnswerOk ? "SOCIAL_CANNED_MSG_OK_TEXT" : "SOCIAL_CANNED_MSG_SORRY_TEXT",
                {friendModel->getUserName(), good->getName()}));
    }
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLCannedMessageReplyPopUp::sendMessagePressed() {
    canBeRemoved_ = false;
    // A second tap would send the answer twice; plMessageSendingFailed enables the button again.
    send_->setEnabled(false);
    // Without an item the message goes out with no info map at all, rather than with an empty key.
    const Ref<WTMap> info = request_->getItemId().empty() ? nullptr : makeRef<WTMap>();
    if (info) info->setString("item_key", request_->getItemId());
    messages()->handleSocialMessageSending(friend_->getUserId(), reply_->getString(), this, answer_, info);
}

void PLCannedMessageReplyPopUp::plMessageSendingSucess() {
    // closePopUp may let go of the last reference to this popup, and the lines after it still read
    // its members.
    const Ref<PLCannedMessageReplyPopUp> alive(this);
    canBeRemoved_ = true;
    // The popup below holds this same object, so its refresh shows the answer without loading the
    // list again.
    request_->setMessageType(answer_);
    request_->setIsReply(true);
    messages()->handleSocialMessageReplying(request_->getMsgId(), answer_);
    farm()->addMessageLabel(text("SOCIAL_MSG_SUCCESS"));
    game()->getPopUpManager()->closePopUp(this);
    // The reference keeps that popup in memory even when it has left the screen, where there is
    // nothing to refresh.
    if (below_->isRunning()) below_->refreshView();
    const char* event = answer_ == kMessageAnswerOk ? "SENDMESSAGEB" : answer_ == kMessageAnswerSorry ? "SENDMESSAGEC" : "SENDMESSAGE";
    PLAnalyticsManager::sharedPLAnalyticsManager()->logMessagesEvent(event, false, request_->getSenderId(), request_->getItemId());
}

void PLCannedMessageReplyPopUp::plMessageSendingFailed() {
    canBeRemoved_ = true;
    send_->setEnabled(true);
}

bool PLCannedMessageReplyPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"bgSp_", background_}, {"closeMenu_", menu_}, {"sendMenuItem_", send_}, {"profilePicSp_", portrait_}, {"selectedITemSp_", good_},
        {"popUpTitleLbl_", title_}, {"profileNameLbl_", name_}, {"messageStrLbl_", message_}, {"messageReplyStringLbl_", reply_}});
}

MenuHandler PLCannedMessageReplyPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"closeButtonPressed", BIND(this, closeByCross)}, {"sendMessagePressed", BIND(this, sendMessagePressed)}});
}
