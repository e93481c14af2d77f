#include "PLWriteCustomMessagePopUp.h"

#include "Game.h"
#include "PLAlertLayer.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLFormField.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLText.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLWriteCustomMessagePopUp);

namespace {

constexpr int OVER_REQUEST = -136;
constexpr Size FRIEND_PORTRAIT{84, 84}, FIELD{520, 60};

// After the last whole character.
std::string cut(const std::string& text, std::size_t bytes) {
    if (text.size() <= bytes) return text;
    while (bytes > 0 && (static_cast<unsigned char>(text[bytes]) & 0xC0) == 0x80) --bytes;
    return text.substr(0, bytes);
}

}

PLWriteCustomMessagePopUp* PLWriteCustomMessagePopUp::create() { return createObject<PLWriteCustomMessagePopUp>(); }
PLWriteCustomMessagePopUp::PLWriteCustomMessagePopUp() = default;

PLWriteCustomMessagePopUp::~PLWriteCustomMessagePopUp() {
    messages()->forgetDelegate(this);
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
    popUp->send_->setEnabled(false);
    popUp->field_ = PLFormField{popUp->place_->getPosition() - Point{FIELD.width / 2, 0}, FIELD, text("SOCIAL_MSG_CUSTOM_DEFAULT_TEXT"), static_cast<int>(MOST_BYTES)}.addTo(popUp->background_, popUp, OVER_REQUEST - 1);
    popUp->setUp(popUp->background_, {popUp->menu_}, OVER_REQUEST);
    return popUp;
}

void PLWriteCustomMessagePopUp::editBoxTextChanged(EditBox*, const std::string& typed) { send_->setEnabled(!typed.empty()); }

void PLWriteCustomMessagePopUp::editBoxEditingDidEnd(EditBox* box) {
    const std::string typed = box->getText();
    if (typed.size() > MOST_BYTES) {
        box->setText(cut(typed, MOST_BYTES));
        game()->getPopUpManager()->addAndShowPopUp(PLAlertLayer::getInstance(text("NETWORK_INFORMATION"), WTLocaleManager::fill(text("CHARACTERS_LIMIT_MSG_TEXT"), {static_cast<int>(MOST_BYTES)}), nullptr));
    }
    send_->setEnabled(!typed.empty());
}

void PLWriteCustomMessagePopUp::sendPressed() {
    tapSound();
    const std::string message = field_->getText();
    if (message.empty() || !messages()->canSendMsgToUser(friend_->getUserId(), friend_->getUserName())) return;
    canBeRemoved_ = false;
    send_->setEnabled(false);
    status_->setString(text("SOCIAL_MSG_SENDING"));
    status_->setVisible(true);
    messages()->handleSocialMessageSending(friend_->getUserId(), PLUtil::handleSQLInjection(message), this, kMessageFreeText, nullptr);
}

void PLWriteCustomMessagePopUp::plMessageSendingSucess() {
    const Ref<PLWriteCustomMessagePopUp> alive(this);
    canBeRemoved_ = true;
    farm()->addMessageLabel(text("SOCIAL_MSG_SUCCESS"));
    game()->getPopUpManager()->closePopUp(this);
    if (below_->isRunning()) game()->getPopUpManager()->closePopUp(below_);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logMessagesEvent("SENDMESSAGECUSTOM", true, friend_->getUserId(), "");
}

void PLWriteCustomMessagePopUp::plMessageSendingFailed() {
    canBeRemoved_ = true;
    send_->setEnabled(true);
    status_->setString(text("SOCIAL_MSG_FAILED"));
}

bool PLWriteCustomMessagePopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"bgSp_", background_}, {"textFieldBgMenuItem_", place_}, {"mainMenu_", menu_}, {"sendMenuItem_", send_}, {"closeMenuItem_", close_}, {"profilePicSp_", portrait_},
        {"popUpTitleLbl_", title_}, {"msgStatusLabel", status_}, {"profileNameLbl_", name_}});
}

MenuHandler PLWriteCustomMessagePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"sendPressed", BIND(this, sendPressed)}, {"closePressed", BIND(this, closeByCross)}});
}
