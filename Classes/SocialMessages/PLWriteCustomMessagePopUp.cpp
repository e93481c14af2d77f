/*
 * Takes a free text from the player and sends it to one friend. The text field reports insertions,
 * deletions and the closing of the keyboard to this popup, which switches the send button and
 * keeps the text within MOST_BYTES. Pressing send closes the keyboard first, so that the limit is
 * applied before the text goes to the message manager. The manager answers through the success or
 * failure callback, and success also closes the popup below.
 */
#include "PLWriteCustomMessagePopUp.h"

#include "Game.h"
#include "PLAlertLayer.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLText.h"
#include "PLUtil.h"
#include "VGLoadUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLWriteCustomMessagePopUp);

namespace {

constexpr int OVER_REQUEST = -136;
constexpr Size FRIEND_PORTRAIT{84, 84}, FIELD{655, 165};
// Counted within the background, to which the field is added.
constexpr Point FIELD_PLACE{558, 130};

// After the last whole character.
std::string cut(const std::string& text, std::size_t bytes) {
    // Also keeps text[bytes] below from reading past the end.
    if (text.size() <= bytes) return text;
    while (bytes > 0 && (static_cast<unsigned char>(text[bytes]) & 0xC0) == 0x80) --bytes;
    // The byte at the cut is the first one dropped; while it continues a UTF-8 character, the cut
    // moves back. With 149 plain letters and a two-byte é, a cut at 150 would split the é, so it
    // moves to 149 and the é goes entirely.
    return text.substr(0, bytes);
}

}

PLWriteCustomMessagePopUp* PLWriteCustomMessagePopUp::create() { return createObject<PLWriteCustomMessagePopUp>(); }
PLWriteCustomMessagePopUp::PLWriteCustomMessagePopUp() = default;

PLWriteCustomMessagePopUp::~PLWriteCustomMessagePopUp() {
    messages()->forgetDelegate(this);
    // The field holds a plain pointer to this popup and may outlive it. It is still null if the
    // popup goes before createTextField has run.
    if (field_) field_->setDelegate(nullptr);
}

PLWriteCustomMessagePopUp* PLWriteCustomMessagePopUp::getInstance(PLSocialModelTwo* friendModel, PLBasePopUp* below) {
    auto* popUp = LayoutReader().read<PLWriteCustomMessagePopUp>("PLWriteCustomMessagePopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->friend_ = friendModel;
    popUp->below_ = below;
    popUp->title_->setString(text("SOCIAL_MSG_CANNED_BUTTON_TEXT"));
    popUp->name_->setString(friendModel->getUserName());
    popUp->showPortrait(popUp->portrait_, FRIEND_PORTRAIT, friendModel);
    popUp->status_->setVisible(false);
    // The field starts empty, and the first accepted insertion enables the button.
    popUp->send_->setEnabled(false);
    popUp->createTextField();
    popUp->setUp(popUp->background_, {popUp->menu_}, OVER_REQUEST);
    return popUp;
}

// The text

void PLWriteCustomMessagePopUp::createTextField() {
    // Text and placeholder start at the side from which the language of the interface is read.
    const Align side = VGLoadUtil::isUILeftAligned() ? Align::Start : Align::End;
    field_ = TextField::create(text("SOCIAL_MSG_CUSTOM_DEFAULT_TEXT"), FIELD, side, "Arial Rounded MT Bold.ttf", 24);
    field_->setAlignment(side, Align::Start);
    field_->setPosition(FIELD_PLACE);
    field_->setTextColor(BLACK);
    field_->setColorSpaceHolder({166, 166, 166});
    field_->setDelegate(this);
    background_->addChild(field_);
}

void PLWriteCustomMessagePopUp::textFieldPressed() { field_->attachWithIME(); }

// Returning true keeps the text out, false lets the field take it. The size is the one before the
// insertion, so at 149 bytes a long paste still goes in whole and is cut when the keyboard closes.
// A line break only closes the keyboard.
bool PLWriteCustomMessagePopUp::onTextFieldInsertText(TextField* field, const char* text, int) {
    if (std::string_view(text) == "\n") field->detachWithIME();
    else if (field->getText().size() < MOST_BYTES) {
        send_->setEnabled(true);
        return false;
    }
    return true;
}

bool PLWriteCustomMessagePopUp::onTextFieldDeleteBackward(TextField* field, const char*, int length) {
    // Asked before the deletion: if no more bytes are left than are about to go, the field will be
    // empty. A lone é has size 2 and length 2, so sending is disabled.
    if (field->getText().size() <= static_cast<std::size_t>(length)) send_->setEnabled(false);
    return false;
}

// A paste may have been longer than the rest.
bool PLWriteCustomMessagePopUp::onTextFieldDetachWithIME(TextField* field) {
    // A field that is no longer on a running scene is left alone, so no alert appears for a popup
    // that is gone.
    if (const std::string typed = field->getText(); typed.size() > MOST_BYTES && field->isRunning()) {
        field->setText(cut(typed, MOST_BYTES));
        game()->getPopUpManager()->addAndShowPopUp(PLAlertLayer::getInstance(text("NETWORK_INFORMATION"),
            WTLocaleManager::fill(text("CHARACTERS_LIMIT_MSG_TEXT"), {static_cast<int>(MOST_BYTES)}), nullptr));
    }
    return false;
}

// Sending

void PLWriteCustomMessagePopUp::sendPressed() {
    tapSound();
    const std::string typed = field_->getText();
    // Closing the keyboard runs onTextFieldDetachWithIME, which may shorten the text; hence the
    // comparison of before and after. A paste of 160 plain letters becomes 150 and is not sent by
    // this press, but by the next.
    field_->detachWithIME();
    const std::string message = field_->getText();
    if (message != typed) return;                     // it was too long; the player sees first what is left of it
    if (message.empty() || !messages()->canSendMsgToUser(friend_->getUserId(), friend_->getUserName())) return;
    canBeRemoved_ = false;
    // Otherwise a tap on the field would open the keyboard again while the message is on its way.
    place_->setEnabled(false);
    send_->setEnabled(false);
    status_->setString(text("SOCIAL_MSG_SENDING"));
    status_->setVisible(true);
    messages()->handleSocialMessageSending(friend_->getUserId(), PLUtil::handleSQLInjection(message), this, kMessageFreeText, nullptr);
}

void PLWriteCustomMessagePopUp::plMessageSendingSucess() {
    // The popup may lose its last reference on closing, and below_ and friend_ are needed after
    // that.
    const Ref<PLWriteCustomMessagePopUp> alive(this);
    canBeRemoved_ = true;
    farm()->addMessageLabel(text("SOCIAL_MSG_SUCCESS"));
    game()->getPopUpManager()->closePopUp(this);
    // The request popup may have left the scene in the meantime, though below_ still keeps the
    // object.
    if (below_->isRunning()) game()->getPopUpManager()->closePopUp(below_);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logMessagesEvent("SENDMESSAGECUSTOM", true, friend_->getUserId(), "");
}

void PLWriteCustomMessagePopUp::plMessageSendingFailed() {
    canBeRemoved_ = true;
    place_->setEnabled(true);
    send_->setEnabled(true);
    status_->setString(text("SOCIAL_MSG_FAILED"));
}

bool PLWriteCustomMessagePopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"bgSp_", background_}, {"textFieldBgMenuItem_", place_}, {"mainMenu_", menu_}, {"sendMenuItem_", send_},
        {"closeMenuItem_", close_}, {"profilePicSp_", portrait_}, {"popUpTitleLbl_", title_}, {"msgStatusLabel", status_},
        {"profileNameLbl_", name_}});
}

MenuHandler PLWriteCustomMessagePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"textFieldPressed", BIND(this, textFieldPressed)}, {"sendPressed", BIND(this, sendPressed)},
            {"closePressed", BIND(this, closeByCross)}});
}
