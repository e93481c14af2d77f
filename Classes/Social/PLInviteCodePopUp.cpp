/*
 * Takes a six-character invite code, sends it to the server and tells the result in an alert.
 * acceptButtonPressed checks the code, sendCallToServer locks the popup and starts the request,
 * and one of the two vgRequest answers unlocks it again. Both answers call endRequest before
 * enableButtons, which does nothing while request_ is set. Subclasses share busy_ with this class
 * and add their own effect through codeAccepted.
 */
#include "PLInviteCodePopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLFormField.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLPopUpManager.h"
#include "PLSocialManagerTwo.h"
#include "PLText.h"
#include "PLUser.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "WTMap.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

#include <utility>

namespace {

constexpr std::size_t CODE_LENGTH = 6;
constexpr float SILENCE = 1;                          // seconds without an answer after which the player is told that the game waits
// Answers of the server that get a text of their own; other codes are told as a server that does
// not respond.
enum { UNKNOWN_CODE = 1019, FRIEND_ALREADY = 1020, FRIEND_BEFORE = 1025, WANTS_NO_FRIENDS = 1026 };

std::string about(const char* key, const std::string& name) { return WTLocaleManager::sharedInstance()->getValueForKey(key, {name}); }

}

PLInviteCodePopUp::PLInviteCodePopUp(int requestTag) : requestTag_(requestTag) {}

// The request, the field and the alert may outlive the popup, so each is cut off from it here. The
// field may be missing when the layout was read but addCodeField was never called.
PLInviteCodePopUp::~PLInviteCodePopUp() {
    endRequest();
    if (field_) field_->setDelegate(nullptr);
    if (alert_) alert_->setDelegate(nullptr);
}

void PLInviteCodePopUp::addCodeField(Node* panel, Point left, Size size) {
    field_ = PLFormField{left, size, text("INVITE_FRIENDS_ENTER_CODE_TEXT"), static_cast<int>(CODE_LENGTH), EditBox::AllCapitals,
        EditBox::Code}.addTo(panel, this, PRIORITY - 1);
    accept_->setEnabled(false);
}

// Five characters leave the button off, the sixth turns it on, and deleting one turns it off
// again.
void PLInviteCodePopUp::editBoxTextChanged(EditBox*, const std::string& typed) { accept_->setEnabled(typed.size() == CODE_LENGTH); }

void PLInviteCodePopUp::clearCode() {
    field_->setText("");
    accept_->setEnabled(false);
}

// Subclasses also call this from timers, which may fire while a code is being checked; the menu
// must then stay locked.
void PLInviteCodePopUp::enableButtons() {
    if (request_) return;                             // its answer does
    busy_ = false;
    menu_->setEnabled(true);
}

void PLInviteCodePopUp::acceptButtonPressed() {
    const std::string code = field_->getText();
    // Checked again although the button is off for a wrong length, since a share or a running
    // request also forbids sending.
    if (busy_ || request_ || code.size() != CODE_LENGTH) return;
    tapSound();
    // The player's own code never goes to the server; it gets the same message as an unknown one.
    if (code != game()->getUser()->getUserInviteCode()) return sendCallToServer(code);
    clearCode();
    showServerResponseMessage(text("INVITE_CODE_INVALID_MSG_TEXT"));
}

// The popup stays until the answer: the server counts an accepted code, and its gems are paid here.
void PLInviteCodePopUp::sendCallToServer(const std::string& code) {
    busy_ = true;
    canBeRemoved_ = false;
    menu_->setEnabled(false);
    const Ref<WTMap> body = makeRef<WTMap>();
    body->setString("invite_code", code);
    request_ = makeRef<VGRequestHandler>(this, "user/" + VGLoadUtil::encodeURLComponent(game()->getUser()->getUserId()) + "/social/invite",
        requestTag_, kWTRequestMethodPost);
    request_->start(body);
    // A quick answer shows no busy mark, because showBusyMark finds request_ empty and returns.
    scheduleOnce(BIND(this, showBusyMark), SILENCE);
}

// Again and again: the mark gives up sooner than the request when the player was away.
void PLInviteCodePopUp::showBusyMark() {
    if (!request_) return;
    showsBusyMark_ = true;
    PLInAppOverlay::sharedInstance(true)->showIndicatorDialog();
    scheduleOnce(BIND(this, showBusyMark), SILENCE);
}

void PLInviteCodePopUp::endRequest() {
    // request_ is emptied before the invalidation, so a second call, such as the one from the
    // destructor, finds nothing left to end.
    if (const Ref<VGRequestHandler> request = std::exchange(request_, nullptr)) request->invalidate();
    canBeRemoved_ = true;
    PLInAppOverlay* marks = PLInAppOverlay::sharedInstance(false);
    // Hides the indicator only if this popup showed it, and does not create the overlay just for
    // that.
    if (std::exchange(showsBusyMark_, false) && marks) marks->hideIndicatorDialog();
}

void PLInviteCodePopUp::vgRequestSucess(VGRequestHandler* request) {
    // Keeps the popup alive to the end of the method, whatever the calls below remove.
    const Ref<PLInviteCodePopUp> alive(this);
    // The answer is held by its own Ref because endRequest lets go of the request it came from,
    // and codeAccepted still needs it.
    const Ref<WTMap> answer(request->getResponseMap());
    endRequest();
    enableButtons();
    clearCode();
    if (answer) friendName_ = WTMap::getStringValueForKey(answer, "user_name", "");
    // codeAccepted runs before the alert opens, so what a subclass pays or notes is settled when
    // the player reads the message.
    const std::string message = about("INVITE_CODE_FRIEND_ADDED_TEXT", friendName_) + codeAccepted(answer);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logInviteCodeEvent("INVITEACCEPT");
    PLSocialManagerTwo::getSharedInstance(true)->requestServerForSocialUpdate();
    showServerResponseMessage(message);
}

void PLInviteCodePopUp::vgRequestFailed(VGRequestHandler* request, int code) {
    const Ref<PLInviteCodePopUp> alive(this);
    const WTMap* answer = request->getResponseMap();
    if (const auto* action = answer ? answer->getValueForKey<WTMap>("action_data") : nullptr)
        friendName_ = WTMap::getStringValueForKey(action, "user_name", "");
    // The friend's name has been copied out by now; the answer is not touched after the request is
    // let go.
    endRequest();
    enableButtons();
    switch (code) {
    case UNKNOWN_CODE: return showServerResponseMessage(text("INVITE_CODE_INVALID_MSG_TEXT"));
    case FRIEND_ALREADY: case FRIEND_BEFORE: return showServerResponseMessage(about("INVITE_CODE_FRIEND_FOUND_TEXT", friendName_));
    case WANTS_NO_FRIENDS: return showServerResponseMessage(about("INVITE_CODE_FRIEND_BLOCKED_TEXT", friendName_));
    default: showServerResponseMessage(text("SERVER_IS_NOT_RESPONDING_MSG"));
    }
}

void PLInviteCodePopUp::showServerResponseMessage(const std::string& message) {
    // An earlier alert loses its delegate, so a late tap on it can't clear a code typed since.
    if (alert_) alert_->setDelegate(nullptr);
    alert_ = PLAlertLayer::getInstance(text("NETWORK_INFORMATION"), message, this);
    if (alert_) game()->getPopUpManager()->addAndShowPopUp(alert_);
}
