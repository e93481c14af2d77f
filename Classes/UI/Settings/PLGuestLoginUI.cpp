/*
 * Collects an e-mail address and a password for a guest and posts them with his user name to the
 * social server. check decides whether the tick button works, and changeButtonClicked asks it
 * again before it sends. One request at most is kept in request_. Its answer clears that and
 * schedules either the success alert, which also stores the address in the social user, or the
 * error dialog.
 */
#include "PLGuestLoginUI.h"

#include "Game.h"
#include "PLAlertLayer.h"
#include "PLCustomClassLoader.h"
#include "PLFormField.h"
#include "PLGameState.h"
#include "PLLabelStyle.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VXNSocialWrapper.h"
#include "VXNUser.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTResponse.h"
#include "WTUtil.h"
#include "WebAddress.h"
#include "engine/Label.h"
#include "engine/Menu.h"

#include <cctype>
#include <utility>

LAYOUT_CLASS(PLGuestLoginUI);

namespace {

constexpr Size FIELD{732, 52};
constexpr int EMAIL_LENGTH = 75, PASSWORD_LENGTH = 20;

std::string base64(const std::string& text) {
    return PLUtil::base64_encode(reinterpret_cast<const unsigned char*>(text.data()), text.size());
}
}

PLGuestLoginUI* PLGuestLoginUI::create() { return createObject<PLGuestLoginUI>(); }
PLGuestLoginUI::PLGuestLoginUI() = default;

PLGuestLoginUI::~PLGuestLoginUI() {
    // The request has this popup as its delegate, so it is invalidated before the popup goes.
    cancelRequest();
    for (EditBox* box : {email_.get(), password_.get()}) if (box) box->setDelegate(nullptr);
}

PLGuestLoginUI* PLGuestLoginUI::getInstance() {
    auto* popUp = LayoutReader().read<PLGuestLoginUI>("PLGuestLoginUI.ccbi");
    if (!popUp) return nullptr;
    popUp->createTextFields();
    popUp->setLabels();
    // The name is shown from the account and not typed, so check has no mark to set for it.
    popUp->invalidUserName_->setVisible(false);
    // An empty address is not valid, so the popup starts with its mark shown and the tick off.
    popUp->check();
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLGuestLoginUI::createTextFields() {
    const float left = VGLoadUtil::isUILeftAligned() ? 55 : 101;
    email_ = PLFormField{.place = {left, 310}, .size = FIELD, .placeHolder = text("EMAIL_MESSAGE_PLACEHOLDER"), .maxLength = EMAIL_LENGTH,
                         .inputMode = EditBox::EmailAddress}.addTo(background_, this, PRIORITY - 1);
    password_ = PLFormField{.place = {left, 208},
        .size = FIELD,
        .placeHolder = text("PASS_MESSAGE_PLACEHOLDER"),
        .maxLength = PASSWORD_LENGTH,
        .inputFlag = EditBox::Password}
                    .addTo(background_, this, PRIORITY - 1);
}

void PLGuestLoginUI::setLabels() {
    title_->setText(text("GUEST_LOGING"));
    message_->setString(text("CREATE_ACCOUNT_MSG"));
    userNameCaption_->setString(text("USER_NAME"));
    userName_->setString(game()->getUser()->getUserName());
    emailCaption_->setString(text("EMAIL_ID"));
    passwordCaption_->setString(text("PASSWORD"));
}

// What may be sent

bool PLGuestLoginUI::isValidEmailAddress(std::string_view text) {
    // The cast matters: isalpha must not get a negative char. The limit of 128 keeps out letters
    // beyond ASCII, whatever the locale.
    const auto first = text.empty() ? '\0' : static_cast<unsigned char>(text.front());
    const std::size_t at = text.rfind('@'), dot = text.rfind('.'), none = std::string_view::npos;
    return text.size() >= 4 && first < 128 && std::isalpha(first) && at != none && dot != none && at + 1 < dot && dot + 1 < text.size();
}

bool PLGuestLoginUI::check() {
    invalidEmail_->setVisible(!isValidEmailAddress(email_->getText()));
    invalidPassword_->setVisible(!WTUtil::validatePassword(password_->getText()));
    // The visible marks are themselves the result, so what the player sees and what may be sent
    // can't differ.
    const bool valid = !invalidEmail_->isVisible() && !invalidPassword_->isVisible();
    tickButton_->setEnabled(valid);
    return valid;
}

void PLGuestLoginUI::editBoxReturn(EditBox*) { check(); }

// The request. The password goes out encrypted only, and stays nowhere.

void PLGuestLoginUI::changeButtonClicked() {
    tapSound();
    if (!check()) return;
    // An edit that ends during a request can turn the tick on again through check. A second send
    // therefore drops the first request.
    cancelRequest();
    const auto body = makeRef<WTMap>();
    body->setString("username", userName_->getString());
    sentEmail_ = email_->getText();
    body->setString("email", sentEmail_);
    // Base64 is an encoding and not encryption, so the address test below has to stay ahead of
    // start.
    body->setString("password", base64(base64(password_->getText())));
    tickButton_->setEnabled(false);
    if (!WebAddress::isPrivate(VGGameConfig::sharedInstance()->getSocialServerURL())) {
        WTLog::log("\n LOG: no account is made: the social server's address is not encrypted");
        // Takes the same way as a refusal by the server. No handler exists yet, and
        // plRequestFailed doesn't use the one it is given.
        return plRequestFailed(nullptr, kWTResponseStatusCode_InvalidRequest);
    }
    request_ = makeRef<PLNetworkHandler>(this, "me/email", 1, kWTRequestMethodPost);
    request_->start(body);
    password_->setText("");
}

void PLGuestLoginUI::cancelRequest() {
    // The member is emptied before invalidate is called, while the local reference keeps the
    // handler alive until that call is over.
    if (const Ref<PLNetworkHandler> request = std::exchange(request_, nullptr)) request->invalidate();
}

void PLGuestLoginUI::plRequestSucess(PLNetworkHandler*) {
    request_ = nullptr;
    // The alert waits for the scheduler, so that popups are not closed and opened inside the
    // handler's own call.
    scheduleOnce(BIND(this, showRegistrationSuccessAlert), 0);
}

void PLGuestLoginUI::plRequestFailed(PLNetworkHandler*, unsigned code) {
    request_ = nullptr;
    const std::string key = "KG_SOCIAL_RESPONSE_CODE_" + std::to_string(code);
    errorText_ = text(key);
    // Relies on text giving back the key itself when it has no entry for it.
    if (errorText_ == key) errorText_ = text("KG_SOCIAL_RESPONSE_CODE_2");       // the server knows codes that have no text
    scheduleOnce(BIND(this, showErrorDialog), 0);
}

void PLGuestLoginUI::showRegistrationSuccessAlert() {
    // Closing may release the last other reference, yet userName_ and sentEmail_ are read
    // afterwards.
    const Ref<PLGuestLoginUI> alive(this);
    if (VXNUser* user = VGGameLoader::sharedInstance()->getSocialUser()) {
        user->setUserEmail(sentEmail_);
        VXNSocialWrapper::sharedInstance()->saveUserData(user);
    }
    popUps()->closePopUp(this);
    popUps()->removeCurrentPopUp();
    PLAlertLayer* alert = PLAlertLayer::getInstance(text("ACCOUNT_CREATED"), text("ACCOUNT_CREATED_SUCCESS_MSG"), nullptr);
    if (!alert) return;
    alert->showForm(userName_->getString(), sentEmail_);
    popUps()->addAndShowPopUp(alert);
}

void PLGuestLoginUI::showErrorDialog() {
    email_->setText("");
    password_->setText("");
    // Both fields are empty now, so this shows the address mark again and turns the tick off.
    check();
    popUps()->addAndShowPopUp(PLAlertLayer::getInstance(text("NETWORK_INFORMATION"), errorText_, nullptr));
}

bool PLGuestLoginUI::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"loginMenu", menu_}, {"titleLabel", title_}, {"msgLabel", message_}, {"userNameLabel", userNameCaption_},
        {"userNameText", userName_}, {"emailLabel", emailCaption_}, {"passwordLabel", passwordCaption_}, {"bgSprite_", background_},
        {"tickButton_", tickButton_}, {"invalidEmailLabel", invalidEmail_}, {"invalidPassLabel", invalidPassword_},
        {"invalidUserNameLabel", invalidUserName_}});
}

MenuHandler PLGuestLoginUI::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"changeButtonClicked:", BIND(this, changeButtonClicked)}, {"closeButtonClicked:", BIND(this, closeByCross)}});
}
