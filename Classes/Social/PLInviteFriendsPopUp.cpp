#include "PLInviteFriendsPopUp.h"

#include "MunerisX.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLFacebookManager.h"
#include "PLFormField.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLSavePause.h"
#include "PLSocialManagerTwo.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "VXNSocialWrapper.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <utility>

LAYOUT_CLASS(PLInviteFriendsPopUp);

namespace {

constexpr std::size_t CODE_LENGTH = 6;
constexpr float SHARING = 1;                          // seconds until the buttons work again
constexpr Point FIELD_LEFT{416, 262};
constexpr Size FIELD{300, 65};
enum { UNKNOWN_CODE = 1019, FRIEND_ALREADY = 1020, FRIEND_BEFORE = 1025, WANTS_NO_FRIENDS = 1026 };

struct Store { int platform; const char* name; };
constexpr Store STORES[] = {{1, "iOS:"}, {3, "Amazon:"}, {2, "GooglePlay:"}};

PLGameState* game() { return PLGameState::sharedGameState(true); }
const PLGameConstants* constants() { return PLGameConstants::sharedGameConstants(true); }
std::string filled(const char* key, std::initializer_list<WTLocaleManager::Argument> values) { return WTLocaleManager::sharedInstance()->getValueForKey(key, values); }
void tapSound() { SoundManager::sharedSoundManager()->playButtonTapMusic(); }

std::string escaped(const std::string& text) {
    std::string html;
    for (const char c : text) {
        switch (c) {
        case '&': html += "&amp;"; break;
        case '<': html += "&lt;"; break;
        case '>': html += "&gt;"; break;
        case '"': html += "&quot;"; break;
        default: html += c;
        }
    }
    return html;
}

std::string invitation() { return filled("INVITE_FRIENDS_MESSAGE_BODY_TEXT", {VGGameConfig::sharedInstance()->getGameName(), "", game()->getUser()->getUserInviteCode()}); }

}

PLInviteFriendsPopUp* PLInviteFriendsPopUp::create() { return createObject<PLInviteFriendsPopUp>(); }
PLInviteFriendsPopUp::PLInviteFriendsPopUp() = default;

PLInviteFriendsPopUp::~PLInviteFriendsPopUp() {
    endRequest();
    if (field_) field_->setDelegate(nullptr);
    if (alert_) alert_->setDelegate(nullptr);
}

PLInviteFriendsPopUp* PLInviteFriendsPopUp::getInstance(bool fromSocialPanel) {
    auto* popUp = LayoutReader().read<PLInviteFriendsPopUp>("PLInviteFriendsPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->fromSocialPanel_ = fromSocialPanel;
    for (const auto& [label, key] : {std::pair{popUp->title_.get(), "INVITE_FRIENDS_TITLE_TEXT"}, {popUp->sms_.get(), "INVITE_FRIENDS_SMS_BUTTON_TEXT"}, {popUp->send_.get(), "INVITE_FRIENDS_SEND_INVITE_TEXT"},
                                     {popUp->facebook_.get(), "INVITE_FRIENDS_FACEBOOK_BUTTON_TEXT"}, {popUp->email_.get(), "INVITE_FRIENDS_EMAIL_BUTTON_TEXT"},
                                     {popUp->enter_.get(), "INVITE_FRIENDS_ACCEPT_INVITE_TEXT"}, {popUp->acceptText_.get(), "INVITE_FRIENDS_ACCEPT_BUTTON_TEXT"}}) label->setString(text(key));
    popUp->reward_->setString(filled("INVITE_REWARD_INCENTIVE_TEXT", {constants()->getInviteFriendIncentiveAmount(), constants()->getInviteFriendIncentiveOnCount()}));
    popUp->ownCode_->setString(filled("INVITE_FRIENDS_MY_CODE_TEXT", {game()->getUser()->getUserInviteCode()}));
    PLUtil::adjustLabelFontSize(popUp->ownCode_, 16, 26);
    popUp->field_ = PLFormField{FIELD_LEFT, FIELD, text("INVITE_FRIENDS_ENTER_CODE_TEXT"), static_cast<int>(CODE_LENGTH), EditBox::AllCapitals}.addTo(popUp->background_, popUp, PRIORITY - 1);
    popUp->accept_->setEnabled(false);
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

// Sending the own code

bool PLInviteFriendsPopUp::beginShare() {
    if (busy_) return false;
    busy_ = true;
    menu_->setEnabled(false);
    tapSound();
    scheduleOnce(BIND(this, enableButtons), SHARING);
    return true;
}

void PLInviteFriendsPopUp::enableButtons() {
    if (request_) return;                             // its answer does
    busy_ = false;
    menu_->setEnabled(true);
}

void PLInviteFriendsPopUp::smsButtonPressed() {
    if (!beginShare()) return;
    std::string body = invitation() + "\n";
    for (const Store& store : STORES)
        if (const std::string link = constants()->getAppStoreShortUrlForPlatform(store.platform); !link.empty()) body += std::string("\n").append(store.name).append("   ").append(link);
    WTUtil::smsShare(body);
    socialProcessStarted();
}

void PLInviteFriendsPopUp::emailButtonPressed() {
    if (!beginShare()) return;
    std::string body = escaped(invitation()) + "<br>";
    for (const Store& store : STORES) {
        const std::string link = escaped(constants()->getAppStoreShortUrlForPlatform(store.platform));
        if (!link.empty()) body += std::string("<br><a href=\"").append(link).append("\">").append(store.name).append("</a> &nbsp; ").append(link);
    }
    WTUtil::emailShare(filled("INVITE_FRIENDS_MESSAGE_SUBJECT_TEXT", {VGGameConfig::sharedInstance()->getGameName()}), body);
    socialProcessStarted();
}

void PLInviteFriendsPopUp::facebookButtonPressed() {
    if (beginShare()) PLFacebookManager::getSharedInstance(true)->facebookConnectWithDelegate(this);
}

void PLInviteFriendsPopUp::onFacebookConnectSuccess() {
    PLFacebookManager::getSharedInstance(true)->nullifySocialManagerDelegate();
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    if (config->isMunerisIntegrated()) return MunerisX::sharedInstance()->inviteFacebookFriendsWithDelegate(this);
    const std::string name = config->getLocalizedGameName(VGGameLoader::sharedInstance()->getCurrentLanguageCode());
    VXNSocialWrapper::sharedInstance()->loadFriendListWithDelegate(this, filled("FACEBOOK_INVITE_DESCRIPTION", {name}), filled("TREE_REVIVE_FACEBOOK_POST_FOOTER", {name}));
}

void PLInviteFriendsPopUp::onFacebookConnectFailed() { PLFacebookManager::getSharedInstance(true)->nullifySocialManagerDelegate(); }

void PLInviteFriendsPopUp::socialProcessStarted() {
    busy_ = true;
    munerisProcessStarted();
}

void PLInviteFriendsPopUp::socialProcessEnded() { scheduleOnce(BIND(this, enableButtons), 0); }
void PLInviteFriendsPopUp::munerisProcessStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(); }
void PLInviteFriendsPopUp::onSocialInviteSuccess(const std::string&) { WTLog::log("\n LOG: friends were invited through the social network"); }

// Taking a friend's code

void PLInviteFriendsPopUp::editBoxTextChanged(EditBox*, const std::string& typed) { accept_->setEnabled(typed.size() == CODE_LENGTH); }

void PLInviteFriendsPopUp::clearCode() {
    field_->setText("");
    accept_->setEnabled(false);
}

void PLInviteFriendsPopUp::acceptButtonPressed() {
    const std::string code = field_->getText();
    if (busy_ || request_ || code.size() != CODE_LENGTH) return;
    tapSound();
    if (code != game()->getUser()->getUserInviteCode()) return sendCallToServer(code);
    clearCode();
    showServerResponseMessage(text("INVITE_CODE_INVALID_MSG_TEXT"));
}

// The popup stays until the answer: the server counts an accepted code, and its gems are paid here.
void PLInviteFriendsPopUp::sendCallToServer(const std::string& code) {
    busy_ = true;
    canBeRemoved_ = false;
    menu_->setEnabled(false);
    const Ref<WTMap> body = makeRef<WTMap>();
    body->setString("invite_code", code);
    request_ = makeRef<VGRequestHandler>(this, "user/" + VGLoadUtil::encodeURLComponent(game()->getUser()->getUserId()) + "/social/invite", 1, kWTRequestMethodPost);
    request_->start(body);
}

void PLInviteFriendsPopUp::endRequest() {
    if (const Ref<VGRequestHandler> request = std::exchange(request_, nullptr)) request->invalidate();
    canBeRemoved_ = true;
}

void PLInviteFriendsPopUp::vgRequestSucess(VGRequestHandler* request) {
    const Ref<PLInviteFriendsPopUp> alive(this);
    const Ref<WTMap> answer(request->getResponse() ? request->getResponse()->getResponseMap() : nullptr);
    endRequest();
    enableButtons();
    clearCode();
    if (answer) friendName_ = WTMap::getStringValueForKey(answer, "user_name", "");
    std::string message = filled("INVITE_CODE_FRIEND_ADDED_TEXT", {friendName_});
    if (const int gems = rewardIncentiveToUser(answer); gems >= 0) message += " " + filled("INAPP_CREDIT_MSG", {gems, text("GEMS")});
    PLSocialManagerTwo::getSharedInstance(true)->requestServerForSocialUpdate();
    showServerResponseMessage(message);
}

void PLInviteFriendsPopUp::vgRequestFailed(VGRequestHandler* request, int code) {
    const Ref<PLInviteFriendsPopUp> alive(this);
    const WTMap* answer = request->getResponse() ? request->getResponse()->getResponseMap() : nullptr;
    if (const auto* action = answer ? answer->getValueForKey<WTMap>("action_data") : nullptr) friendName_ = WTMap::getStringValueForKey(action, "user_name", "");
    endRequest();
    enableButtons();
    switch (code) {
    case UNKNOWN_CODE: return showServerResponseMessage(text("INVITE_CODE_INVALID_MSG_TEXT"));
    case FRIEND_ALREADY: case FRIEND_BEFORE: return showServerResponseMessage(filled("INVITE_CODE_FRIEND_FOUND_TEXT", {friendName_}));
    case WANTS_NO_FRIENDS: return showServerResponseMessage(filled("INVITE_CODE_FRIEND_BLOCKED_TEXT", {friendName_}));
    default: showServerResponseMessage(text("SERVER_IS_NOT_RESPONDING_MSG"));
    }
}

// So many gems for so many friends; what was paid before does not count again.
int PLInviteFriendsPopUp::rewardIncentiveToUser(const WTMap* answer) {
    if (!answer) return -1;
    PLUser* player = game()->getUser();
    const int friends = WTMap::getIntValueForKey(answer, "user_current_invite_count", 0), threshold = WTMap::getIntValueForKey(answer, "config_invite_threshold", 1);
    const std::int64_t due = threshold > 0 ? std::int64_t{friends} / threshold - player->getFriendInviteIncentivesRewarded() : 0;
    if (due <= 0) return -1;
    const std::int64_t reward = std::max(0, WTMap::getIntValueForKey(answer, "config_invite_reward", 0));
    const int gems = static_cast<int>(std::min<std::int64_t>(due * reward, std::numeric_limits<int>::max()));
    if (gems == 0) return 0;
    {
        const PLSavePause pause = PLSavePause::begin("gems for new friends are being paid");
        PLMainController::sharedMainController(true)->updateAndLogCurrency(gems, kOperationAdd, kPremiumGems, "INVITE_CODE_INCENTIVE");
        player->setFriendInviteIncentivesRewarded(player->getFriendInviteIncentivesRewarded() + static_cast<int>(due));
    }
    PLControlLayer::sharedControlLayer(true)->updatePlayerHud(0);
    return gems;
}

void PLInviteFriendsPopUp::showServerResponseMessage(const std::string& message) {
    if (alert_) alert_->setDelegate(nullptr);
    alert_ = PLAlertLayer::getInstance(text("NETWORK_INFORMATION"), message, this);
    if (alert_) game()->getPopUpManager()->addAndShowPopUp(alert_);
}

// Leaving

void PLInviteFriendsPopUp::closeButtonPressed() {
    if (!canBeRemoved_) return;
    const Ref<PLInviteFriendsPopUp> alive(this);
    tapSound();
    game()->getPopUpManager()->closePopUp(this);
}

void PLInviteFriendsPopUp::removePopUp() {
    const Ref<PLInviteFriendsPopUp> alive(this);
    removeFromParent();
    if (fromSocialPanel_) PLControlLayer::sharedControlLayer(true)->socialClicked();
}

bool PLInviteFriendsPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"buttonsMenu_", menu_}, {"backgroundSprite_", background_}, {"acceptButton", accept_}, {"titleLabel_", title_}, {"fbButtonLabel_", facebook_}, {"smsButtonLabel_", sms_},
        {"emailButtonLabel_", email_}, {"sendInviteLabel_", send_}, {"acceptInviteLabel_", enter_}, {"acceptButtonLabel_", acceptText_}, {"inviteRewardLabel_", reward_}, {"myInviteCodeLabel_", ownCode_}});
}

MenuHandler PLInviteFriendsPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"smsButtonPressed:", BIND(this, smsButtonPressed)}, {"emailButtonPressed:", BIND(this, emailButtonPressed)}, {"facebookButtonPressed:", BIND(this, facebookButtonPressed)},
        {"acceptButtonPressed:", BIND(this, acceptButtonPressed)}, {"closeButtonPressed:", BIND(this, closeButtonPressed)}});
}
