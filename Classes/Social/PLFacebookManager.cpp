/*
 * Carries a connection from the player's wish to a synced list of friends.
 * facebookConnectWithDelegate asks one of two kits, whose answer reaches onFacebookConnectSuccess;
 * a player already linked to that account is connected at once, others are registered with the
 * game server first and linked in registered(). Registration and friend sync share request_, so
 * starting one ends the other. A refused account or failed registration leads to an alert and a
 * logout, and the delegate hears of it when the alert's OK is pressed.
 */
#include "PLFacebookManager.h"

#include "Game.h"
#include "MunerisX.h"
#include "PLGameRestartManager.h"
#include "PLMainController.h"
#include "PLSocialManagerDelegate.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLText.h"
#include "PLUser.h"
#include "VGGameConfig.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "VXNSocialWrapper.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <utility>

namespace {

constexpr int REGISTER = 1, SYNC = 2;                 // tags of the requests
constexpr int PLAYER_HAS_ANOTHER = 1021, ANOTHER_HAS_IT = 1022;

Ref<PLFacebookManager> theFacebookManager;

std::string textOf(const WTMap* map, const char* key) {
    const WTObject* value = map ? WTMap::getValueForKey(map, key) : nullptr;
    return value ? value->toStr() : "";
}

}

PLSocialManagerDelegate::~PLSocialManagerDelegate() {
    // A delegate that dies while the connection is pending signs itself off here, so answer()
    // doesn't call a destroyed object. One that was replaced meanwhile leaves its successor in
    // place.
    if (theFacebookManager && theFacebookManager->delegate_ == this) theFacebookManager->delegate_ = nullptr;
}

PLFacebookManager* PLFacebookManager::getSharedInstance(bool create) {
    if (!theFacebookManager && create) theFacebookManager = makeRef<PLFacebookManager>();
    return theFacebookManager;
}

void PLFacebookManager::releaseShared() { theFacebookManager = nullptr; }
PLFacebookManager::PLFacebookManager() = default;

// Cuts each path that could still call back: scheduled calls, the alert's buttons and the running
// request.
PLFacebookManager::~PLFacebookManager() {
    Director::shared()->scheduler()->unscheduleAll(this);
    if (alert_) alert_->setDelegate(nullptr);
    endRequest();
}

void PLFacebookManager::endRequest() {
    // The member is emptied before invalidate runs, so a nested call finds no request, and the
    // local reference keeps the object alive until the end.
    if (const Ref<VGRequestHandler> request = std::exchange(request_, nullptr)) request->invalidate();
}

void PLFacebookManager::send(const std::string& path, int tag, WTMap* body) {
    endRequest();
    request_ =
        makeRef<VGRequestHandler>(this, "user/" + VGLoadUtil::encodeURLComponent(player()->getUserId()) + path, tag, kWTRequestMethodPost);
    request_->start(body);
}

void PLFacebookManager::answer(bool connected) {
    if (!delegate_) return;
    if (connected) delegate_->onFacebookConnectSuccess();
    else delegate_->onFacebookConnectFailed();
}

// With it the network's friends come and go, in the list and among those whose letters count.
void PLFacebookManager::noteConnected(bool connected) {
    connected_ = connected;
    PLSocialManagerTwo::getSharedInstance(true)->resetFriends();
    if (PLSocialMessageManager* letters = PLSocialMessageManager::getSharedInstance(false)) letters->loadUnreadMsgCount();
}

// Unlike noteConnected, a false here also clears the flag stored with the player. A failed
// connection uses noteConnected alone, so the player stays linked and needn't register again next
// time.
void PLFacebookManager::setIsFacebookConnected(bool connected) {
    noteConnected(connected);
    if (!connected) player()->setIsFacebookConnected(false);
}

// Connecting

void PLFacebookManager::facebookConnectWithDelegate(PLSocialManagerDelegate* delegate) {
    delegate_ = delegate;
    // Already connected: the delegate is answered before this method returns, and no kit is asked.
    if (connected_) return answer(true);
    loggedOut_ = false;
    if (VGGameConfig::sharedInstance()->isMunerisIntegrated()) MunerisX::sharedInstance()->getFacebookInstalledFriendsWithDelegate(this);
    else VXNSocialWrapper::sharedInstance()->getFriendsListWithInstalledGameWithDelegate(this);
}

void PLFacebookManager::logOut() {
    loggedOut_ = true;
    VXNSocialWrapper::sharedInstance()->logoutFB();
}

bool PLFacebookManager::isLoggedIn() const { return !loggedOut_ && VXNSocialWrapper::sharedInstance()->getIsFacebookLoggedIn(); }

// Each start asks for his friends, and the kit tells this manager of all its other pages too: most of them never show.
void PLFacebookManager::socialProcessStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false); }

void PLFacebookManager::facebookConnectionFailed(const std::string&) {
    noteConnected(false);
    answer(false);
}

void PLFacebookManager::onFacebookConnectSuccess(const std::string& friends, const std::string& profile) {
    endRequest();
    const Ref<WTMap> user = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(profile));
    const std::string id = textOf(user, "id"), name = textOf(user, "name");
    if (id.empty()) return facebookConnectionFailed("the profile names no account");
    // A player linked to account "5" who comes back with a profile of "7" is turned away here,
    // before friends_ or anything stored is changed.
    if (player()->getIsFacebookConnected() && player()->getFacebookId() != id) {
        error_ = text("GAME_STATE_IS_ALREADY_REG_WIH_FB");
        // Left to the scheduler, so that alert and logout don't run inside the kit's own callback.
        return Director::shared()->scheduler()->scheduleOnce(BIND(this, showErrorPopUpAndFBLogout), 0);
    }
    friends_ = friends;
    if (player()->getIsFacebookConnected()) {
        requestServerForFriends();
        // The account is known to the server already, so no registration is sent. A profile
        // without a name keeps the one stored before.
        linkPlayer(id, name.empty() ? player()->getFacebookName() : name);
        return answer(true);
    }
    // Kept until the server answers, since registered() links the player with them and
    // vgRequestFailed compares id_ with the account the server names.
    id_ = id;
    name_ = name;
    const Ref<WTMap> body = makeRef<WTMap>();
    body->setString("facebook_id", id);
    body->setString("facebook_name", name);
    send("/register_fb", REGISTER, body);
}

void PLFacebookManager::linkPlayer(const std::string& id, const std::string& name) {
    if (PLMainController* controller = PLMainController::getMainController()) controller->checkToUpdateFacebookIdOnServer(id);
    player()->setIsFacebookConnected(true);
    player()->setFaceBookId(id);
    player()->setFacebookName(name);
    // Comes last, so that the list of friends is reset when the player already carries the new
    // account.
    setIsFacebookConnected(true);
}

void PLFacebookManager::showErrorPopUpAndFBLogout(float) {
    // An earlier alert loses its delegate, or its OK button could answer the connection a second
    // time.
    if (alert_) alert_->setDelegate(nullptr);
    alert_ = PLAlertLayer::getInstance(text("ERROR_TEXT"), error_, this);
    if (alert_) alert_->show();
    logOut();
    WTUserDefaults::sharedInstance()->setKeyValue("facebookConnected", 0);
    WTUserDefaults::sharedInstance()->persist();
    setIsFacebookConnected(false);
}

// Friends who play

void PLFacebookManager::requestServerForFriends() {
    const Ref<WTMap> stored = Ref<WTMap>::adopt(PLSocialManagerTwo::getSharedInstance(true)->getFacebookIdsOfFbFriendsR());
    const Ref<WTMap> network = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(friends_)), body = makeRef<WTMap>();
    const Ref<WTArray> added = makeRef<WTArray>();
    if (const auto* list = network ? network->getValueForKey<WTArray>("data") : nullptr) {
        // Emptied only when a list was read. If a later answer has none, the comparison below uses
        // the last list that was.
        current_.clear();
        knowsFriends_ = true;
        for (std::size_t i = 0; i < list->count(); ++i) {
            const auto* one = list->getValueAtIndex<WTMap>(i);
            const std::int64_t number = WTMap::getLongLongValueForKey(one, "uid", 0);
            const std::string id = number != 0 ? std::to_string(number) : textOf(one, "id");
            // The order matters: the id enters current_ before the check for stored friends. The
            // other way round, friends already stored would be missing from current_ and be taken
            // out below. A repeated id fails the insert and is added once.
            if (id.empty() || !current_.insert(id).second || stored->getValueForKey(id)) continue;
            const Ref<WTMap> entry = makeRef<WTMap>();
            entry->setString("facebook_id", id);
            added->addValue(entry);
        }
    }
    // Held until the answer, because the friends are deleted locally only after the server has
    // accepted the change.
    removed_ = makeRef<WTArray>();
    if (knowsFriends_)                                // an answer without a list takes nobody away
        for (const auto& [id, socialId] : *stored)
            if (!current_.contains(id)) removed_->addValue(socialId);
    body->set("del", removed_);
    body->set("add", added);
    send("/social/fbdelta", SYNC, body);
}

// The game server

void PLFacebookManager::vgRequestSucess(VGRequestHandler* request) {
    // Holds the manager through this call, as a delegate told of the result might release the
    // shared one.
    const Ref<PLFacebookManager> alive(this);
    const WTMap* reply = request->getResponseMap();
    const bool updates = reply && WTMap::getBoolValueForKey(reply, "has_social_updates", false);
    endRequest();
    if (request->getTag() == REGISTER) return registered();
    PLSocialManagerTwo* social = PLSocialManagerTwo::getSharedInstance(true);
    if (updates) social->requestServerForSocialUpdate();
    if (const Ref<WTArray> removed = std::exchange(removed_, nullptr); removed && removed->count() > 0) social->deleteData(removed);
    PLSocialMessageManager::getSharedInstance(true)->loadUnreadMsgCount();
}

void PLFacebookManager::registered() {
    linkPlayer(id_, name_);
    // Starts before the delegate is answered, so the sync is already under way when he hears of
    // the connection.
    requestServerForFriends();
    answer(true);
}

void PLFacebookManager::vgRequestFailed(VGRequestHandler* request, int code) {
    const Ref<PLFacebookManager> alive(this);
    const WTMap* reply = request->getResponseMap();
    const WTMap* action = reply ? reply->getValueForKey<WTMap>("action_data") : nullptr;
    const std::string name = textOf(action, "facebook_name"), id = textOf(action, "facebook_id");
    endRequest();
    WTLog::log("\n LOG: request %d of the social network's link failed with code %d", request->getTag(), code);
    if (request->getTag() != REGISTER) {
        // A failed sync deletes nobody and tells no one; the connection stands, and the next sync
        // works out the difference anew.
        removed_ = nullptr;
        return;
    }
    if (code == PLAYER_HAS_ANOTHER && id == id_) return registered();          // it is the one: an earlier answer got lost
    // The server names the account this player belongs to, so it is stored in place of the refused
    // one, and its name goes into the message.
    if (code == PLAYER_HAS_ANOTHER && !name.empty()) {
        player()->setFacebookName(name);
        player()->setFaceBookId(id);
        player()->setIsFacebookConnected(true);
        error_ = WTLocaleManager::sharedInstance()->getValueForKey("ALREADY_REGISTERED_WITH_DIFFERENT_FACEBOOK_ID", {name});
    } else if (code == PLAYER_HAS_ANOTHER || (code == ANOTHER_HAS_IT && !reply)) {
        error_ = text("FB_ID_ALREADY_REG_MSG");
    } else {
        error_ = text(code == ANOTHER_HAS_IT ? "SOME_OTHER_USER_REGISTERED_WITH_THIS_FBID" : "NETWORK_MESSAGE_CONNECTION_LOST");
    }
    Director::shared()->scheduler()->scheduleOnce(BIND(this, showErrorPopUpAndFBLogout), 0);
}
