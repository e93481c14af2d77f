/*
 * Lets the player send his own invite code by SMS, email or Facebook and enter a friend's code,
 * which may earn him gems. Each way of sharing starts with beginShare, which locks the buttons for
 * a moment; leaveGame then keeps the popup busy while another app or a login is in front. A
 * friend's code goes through the base class, which calls codeAccepted, and there the gems are
 * worked out, paid and saved before the message is shown.
 */
#include "PLInviteFriendsPopUp.h"

#include "Game.h"
#include "MunerisX.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLFacebookManager.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLMainController.h"
#include "PLPopUpTag.h"
#include "PLRoadSideShopLayer.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VXNSocialWrapper.h"
#include "WTConversion.h"
#include "WTMap.h"
#include "WTUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

#include <algorithm>
#include <cstdint>
#include <utility>

LAYOUT_CLASS(PLInviteFriendsPopUp);

namespace {

constexpr float SHARING = 1;                          // seconds until the buttons work again
constexpr Point FIELD_LEFT{416, 262};
constexpr Size FIELD{300, 65};

struct Store { int platform; const char* name; };
// The order here is the order of the links in the message.
constexpr Store STORES[] = {{1, "iOS:"}, {3, "Amazon:"}, {2, "GooglePlay:"}};

const PLGameConstants* constants() { return PLGameConstants::sharedGameConstants(true); }
std::string filled(const char* key, std::initializer_list<WTLocaleManager::Argument> values) {
    return WTLocaleManager::sharedInstance()->getValueForKey(key, values);
}

// Makes text fit for the HTML mail. It goes through the source once, so the ampersand of a
// replacement is not escaped a second time.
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

// Plain text: the SMS takes it as it is, while the mail has to escape it first.
std::string invitation() {
    return filled(
        "INVITE_FRIENDS_MESSAGE_BODY_TEXT", {VGGameConfig::sharedInstance()->getGameName(), "", game()->getUser()->getUserInviteCode()});
}
}

PLInviteFriendsPopUp* PLInviteFriendsPopUp::create() { return createObject<PLInviteFriendsPopUp>(); }
PLInviteFriendsPopUp::PLInviteFriendsPopUp() : PLInviteCodePopUp(1) {}
PLInviteFriendsPopUp::~PLInviteFriendsPopUp() = default;

PLInviteFriendsPopUp* PLInviteFriendsPopUp::getInstance(bool fromSocialPanel) {
    auto* popUp = LayoutReader().read<PLInviteFriendsPopUp>("PLInviteFriendsPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->fromSocialPanel_ = fromSocialPanel;
    // Each label is paired with its text key and used without a check, so the layout must bind all
    // of them.
    for (const auto& [label, key] : {std::pair{popUp->title_.get(), "INVITE_FRIENDS_TITLE_TEXT"},
             {popUp->sms_.get(), "INVITE_FRIENDS_SMS_BUTTON_TEXT"}, {popUp->send_.get(), "INVITE_FRIENDS_SEND_INVITE_TEXT"},
             {popUp->facebook_.get(), "INVITE_FRIENDS_FACEBOOK_BUTTON_TEXT"}, {popUp->email_.get(), "INVITE_FRIENDS_EMAIL_BUTTON_TEXT"},
             {popUp->enter_.get(), "INVITE_FRIENDS_ACCEPT_INVITE_TEXT"}, {popUp->acceptText_.get(), "INVITE_FRIENDS_ACCEPT_BUTTON_TEXT"}})
        label->setString(text(key));
    popUp->reward_->setString(filled(
        "INVITE_REWARD_INCENTIVE_TEXT", {constants()->getInviteFriendIncentiveAmount(), constants()->getInviteFriendIncentiveOnCount()}));
    popUp->ownCode_->setString(filled("INVITE_FRIENDS_MY_CODE_TEXT", {game()->getUser()->getUserInviteCode()}));
    // The label holds a translated sentence with the code in it, so its length varies and the font
    // size is adjusted after the text is set.
    PLUtil::adjustLabelFontSize(popUp->ownCode_, 16, 26);
    popUp->addCodeField(popUp->background_, FIELD_LEFT, FIELD);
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

void PLInviteFriendsPopUp::smsButtonPressed() {
    if (!beginShare()) return;
    std::string body = invitation() + "\n";
    // A store without a link is left out. With links for platforms 1 and 2 only, the message ends
    // with an iOS line and a GooglePlay line.
    for (const Store& store : STORES)
        if (const std::string link = constants()->getAppStoreShortUrlForPlatform(store.platform); !link.empty())
            body += std::string("\n").append(store.name).append("   ").append(link);
    WTUtil::smsShare(body);
    leaveGame(false);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logInviteCodeEvent("INVITESENTSMS");
}

void PLInviteFriendsPopUp::emailButtonPressed() {
    if (!beginShare()) return;
    // The invitation is escaped before the line break is added; the other way round the break
    // would show up as text.
    std::string body = escaped(invitation()) + "<br>";
    for (const Store& store : STORES) {
        // Escaped because the link stands both inside a quoted attribute and as visible text.
        const std::string link = escaped(constants()->getAppStoreShortUrlForPlatform(store.platform));
        if (!link.empty())
            body += std::string("<br><a href=\"").append(link).append("\">").append(store.name).append("</a> &nbsp; ").append(link);
    }
    WTUtil::emailShare(filled("INVITE_FRIENDS_MESSAGE_SUBJECT_TEXT", {VGGameConfig::sharedInstance()->getGameName()}), body);
    leaveGame(false);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logInviteCodeEvent("INVITESENTEMAIL");
}

void PLInviteFriendsPopUp::facebookButtonPressed() {
    // The rest happens in the onFacebookConnect callbacks. The menu is unlocked by the timer of
    // beginShare, even if no callback comes.
    if (beginShare()) PLFacebookManager::getSharedInstance(true)->facebookConnectWithDelegate(this);
}

void PLInviteFriendsPopUp::onFacebookConnectSuccess() {
    // The connection is made, so the popup takes itself off as delegate before the invitation
    // starts.
    PLFacebookManager::getSharedInstance(true)->nullifySocialManagerDelegate();
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    // One of two ways to invite: through Muneris if the game is built with it, else through the
    // friend list of the social wrapper, which needs the texts and the localized game name.
    if (config->isMunerisIntegrated()) return MunerisX::sharedInstance()->inviteFacebookFriendsWithDelegate(this);
    const std::string name = config->getLocalizedGameName(VGGameLoader::sharedInstance()->getCurrentLanguageCode());
    VXNSocialWrapper::sharedInstance()->loadFriendListWithDelegate(
        this, filled("FACEBOOK_INVITE_DESCRIPTION", {name}), filled("TREE_REVIVE_FACEBOOK_POST_FOOTER", {name}));
}

void PLInviteFriendsPopUp::onFacebookConnectFailed() { PLFacebookManager::getSharedInstance(true)->nullifySocialManagerDelegate(); }

// busy_ is set again because the timer of beginShare may have cleared it while the login was
// starting. awaited is true for a social process that reports its end, and false for SMS and mail,
// which have no such callback here.
void PLInviteFriendsPopUp::leaveGame(bool awaited) {
    busy_ = true;
    login_.begin([this] { enableButtons(); });
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(awaited);
}

void PLInviteFriendsPopUp::socialProcessStarted() { leaveGame(true); }

void PLInviteFriendsPopUp::socialProcessEnded() {
    login_.end();
    // In the next frame, not within the callback. enableButtons still holds back if a code is
    // being checked.
    scheduleOnce(BIND(this, enableButtons), 0);
}

void PLInviteFriendsPopUp::munerisProcessStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(); }
void PLInviteFriendsPopUp::onSocialInviteSuccess(const std::string&) {
    PLAnalyticsManager::sharedPLAnalyticsManager()->logFriendRequestEvent("FBFRIENDREQUEST");
}

// New friends bring gems

std::string PLInviteFriendsPopUp::codeAccepted(const WTMap* answer) {
    // A negative number means there is nothing to announce. Otherwise the text starts with a
    // space, because the base class appends it straight to the sentence about the new friend.
    const int gems = rewardIncentiveToUser(answer);
    return gems < 0 ? "" : " " + filled("INAPP_CREDIT_MSG", {gems, text("GEMS")});
}

// So many gems for so many friends; what was paid before does not count again. They are on the disk before anything says so.
int PLInviteFriendsPopUp::rewardIncentiveToUser(const WTMap* answer) {
    if (!answer) return -1;
    PLUser* player = game()->getUser();
    const int friends = WTMap::getIntValueForKey(answer, "user_current_invite_count", 0),
              threshold = WTMap::getIntValueForKey(answer, "config_invite_threshold", 1);
    // Counts whole steps of friends, less the steps already paid. With 7 friends, a threshold of 3
    // and 1 step paid, 7 / 3 gives 2 and 1 is due; with 5 friends nothing is. A threshold of zero
    // or less gives 0, which also avoids the division by zero.
    const std::int64_t due = threshold > 0 ? std::int64_t{friends} / threshold - player->getFriendInviteIncentivesRewarded() : 0;
    if (due <= 0) return -1;
    // A negative reward counts as zero, so an answer can't take gems away. The 64-bit type lets
    // the product below exceed an int before it is cut to the int range.
    const std::int64_t reward = std::max(0, WTMap::getIntValueForKey(answer, "config_invite_reward", 0));
    const int gems = WTConversion::saturated(due * reward);
    // Returns before the paid steps are counted, so they remain due for a later answer that does
    // bring a reward.
    if (gems == 0) return 0;
    // The gems and the number of paid steps belong together: saved with only the gems, the same
    // steps would be paid again; with only the number, the gems would be lost. Keep both changes
    // inside the pause.
    PLSavePause pause = PLSavePause::begin("gems for new friends are being paid");
    farm()->updateAndLogCurrency(gems, kOperationAdd, kPremiumGems, "INVITE_CODE_INCENTIVE");
    // Adds steps, not friends or gems: in the example above it goes from 1 to 2.
    player->setFriendInviteIncentivesRewarded(player->getFriendInviteIncentivesRewarded() + static_cast<int>(due));
    pause.end();
    // Must come after pause.end(), when both changes are in place; the result decides whether the
    // message mentions the gems.
    const bool saved = game()->getGameStateHandler()->saveNow();
    hud()->updatePlayerHud(0);
    return saved ? gems : -1;                         // else he has them, but a kill may take them: a later save will do
}

// Leaving

void PLInviteFriendsPopUp::removePopUp() {
    // The popup still reads fromSocialPanel_ after leaving its parent, so it has to be kept alive.
    const Ref<PLInviteFriendsPopUp> alive(this);
    removeFromParent();
    // Goes back to where the player came from: the social panel, or else a roadside shop still
    // open under the HUD, which then loads its ad. Without either, nothing follows.
    if (fromSocialPanel_) hud()->socialClicked();
    else if (auto* stall = hud()->getChildByTag<PLRoadSideShopLayer>(kPopUpRoadsideShop)) stall->loadAmazonAd();
}

bool PLInviteFriendsPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"buttonsMenu_", menu_}, {"backgroundSprite_", background_}, {"acceptButton", accept_}, {"titleLabel_", title_},
        {"fbButtonLabel_", facebook_}, {"smsButtonLabel_", sms_}, {"emailButtonLabel_", email_}, {"sendInviteLabel_", send_},
        {"acceptInviteLabel_", enter_}, {"acceptButtonLabel_", acceptText_}, {"inviteRewardLabel_", reward_},
        {"myInviteCodeLabel_", ownCode_}});
}

MenuHandler PLInviteFriendsPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"smsButtonPressed:", BIND(this, smsButtonPressed)}, {"emailButtonPressed:", BIND(this, emailButtonPressed)},
        {"facebookButtonPressed:", BIND(this, facebookButtonPressed)}, {"acceptButtonPressed:", BIND(this, acceptButtonPressed)},
        {"closeButtonPressed:", BIND(this, closeByButton)}});
}
