/*
 * Passes the game's social requests to the login module in Java and brings the answers back to a
 * delegate. There is one delegate_ at a time: each request that names a delegate replaces it, and
 * tell sends an answer to whoever is set when it arrives. Pictures are the exception, as each
 * request keeps its own delegate in pictures_. A login also fills user_, and if no delegate is set
 * it waits in undelivered_ until setDelegate brings one.
 */
#include "VXNSocialWrapper.h"

#include "VXNSocialWrapperDelegate.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTString.h"
#include "engine/Hold.h"
#include "engine/Java.h"

#include <algorithm>
#include <cstdlib>

static constexpr const char* SOCIAL_HELPER = "com/orv/convivio/ConvivioHelper";

// A delegate takes itself out of the wrapper when it dies, both as the current one and from its
// waiting pictures, so a late answer finds nobody instead of a dangling pointer.
VXNSocialWrapperDelegate::~VXNSocialWrapperDelegate() {
    VXNSocialWrapper* wrapper = VXNSocialWrapper::sharedInstance();
    if (wrapper->delegate_ == this) wrapper->delegate_ = nullptr;
    std::erase_if(wrapper->pictures_, [this](const auto& asked) { return asked.delegate == this; });
}

VXNSocialWrapper* VXNSocialWrapper::sharedInstance() {
    // Never deleted, so delegates that are destroyed while the program ends can still reach it.
    static auto* const instance = new VXNSocialWrapper;
    return instance;
}

// Without a delegate the event is dropped; only a login is remembered. The hold keeps the delegate
// alive if it is released by its own callback.
template <class... P, class... A>
void VXNSocialWrapper::tell(void (VXNSocialWrapperDelegate::*event)(P...), const A&... arguments) {
    if (!delegate_) return;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    (delegate_->*event)(arguments...);
}

// Requests

void VXNSocialWrapper::setDelegate(VXNSocialWrapperDelegate* delegate) {
    delegate_ = delegate;
    // A login that came before anyone listened is delivered at once, inside this call.
    if (delegate_ && undelivered_) socialDidSucceeded();
}

// Sets the delegate without handing over a kept login, as setDelegate would; the answer comes
// through onLoginSuccess.
void VXNSocialWrapper::initiateProcessWithDelegate(VXNSocialWrapperDelegate* delegate) {
    delegate_ = delegate;
    Java::call(SOCIAL_HELPER, "processLogin");
}

void VXNSocialWrapper::initiateFacebookLoginWithDelegate(VXNSocialWrapperDelegate* delegate) {
    delegate_ = delegate;
    Java::call(SOCIAL_HELPER, "loginFacebook");
}

void VXNSocialWrapper::logoutFB() { Java::call(SOCIAL_HELPER, "logoutFacebook"); }

void VXNSocialWrapper::getFriendsListWithInstalledGameWithDelegate(VXNSocialWrapperDelegate* delegate) {
    delegate_ = delegate;
    Java::call(SOCIAL_HELPER, "getInstalledGameFriendsList");
}

// The two texts are ignored; the module shows its own list.
void VXNSocialWrapper::loadFriendListWithDelegate(VXNSocialWrapperDelegate* delegate, const std::string&, const std::string&) {
    delegate_ = delegate;
    Java::call(SOCIAL_HELPER, "showFriendsList");
}

void VXNSocialWrapper::inviteViaFBWithDelegate(VXNSocialWrapperDelegate* delegate) {
    delegate_ = delegate;
    Java::call(SOCIAL_HELPER, "inviteViaFbFeed");
}

void VXNSocialWrapper::postMessageOnWall(VXNSocialWrapperDelegate* delegate, const std::string& caption, const std::string& title,
                                         const std::string& message, const std::string& picture) {
    delegate_ = delegate;
    Java::call(SOCIAL_HELPER, "postMsgToFacebookWall", caption, title, message, picture);
}

void VXNSocialWrapper::getProfilePictureForUser(VXNSocialWrapperDelegate* delegate, const std::string& facebookId, int tag) {
    // Noted before Java is asked, because an answer given on the main thread runs at once and must
    // find its request. The current delegate_ stays as it is, and several pictures may be on their
    // way together.
    pictures_.push_back({delegate, tag, facebookId});
    Java::call("com/orv/wintrel/modules/UtilHelper", "getPictureForFacebookId", tag, facebookId);
}

bool VXNSocialWrapper::getIsExistingUser() { return Java::call<bool>(SOCIAL_HELPER, "getIsExistingUser"); }

bool VXNSocialWrapper::getIsUserLoginScreen() { return Java::call<bool>(SOCIAL_HELPER, "getIsUserLoginScreen"); }

bool VXNSocialWrapper::getIsFacebookLoggedIn() { return Java::call<bool>(SOCIAL_HELPER, "getIsFacebookLoggedIn"); }

// The user, as the module's JSON of twelve texts

void VXNSocialWrapper::saveUserData(const VXNUser* user) {
    if (!user) return;
    const auto record = makeRef<WTMap>();
    // Every value is stored as a text, numbers too, since onLoginSuccess reads them back as texts.
    const auto put = [&record](const char* key, const std::string& text) { record->setKeyValue(key, makeRef<WTString>(text)); };
    put("id", user->getUserKey());
    put("username", user->getUserName());
    put("email", user->getUserEmail());
    put("fbId", user->getFacebookId());
    put("fbName", user->getFacebookName());
    put("inviteCode", user->getInviteCode());
    put("joiningDate", user->getJoiningDate());
    put("amazonId", user->getAmazonId());
    put("amazonName", user->getAmazonName());
    // No gender is written as an empty text, which onLoginSuccess reads as none again.
    put("gender", user->getGender() == kSLGender_None ? "" : std::to_string(user->getGender()));
    put("loginType", std::to_string(user->getLoginType()));
    put("userType", std::to_string(user->getUserType()));
    Java::call(SOCIAL_HELPER, "saveUser", WTJsonUtil::getStringFromMap(record));
}

void VXNSocialWrapper::onLoginSuccess(const std::string& json) {
    // The map is created for the caller, so the reference adopts it and releases it on every way
    // out.
    const Ref<WTMap> record = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json));
    if (!record) return WTLog::log("\n LOG: a login is ignored: its record of %zu bytes is no JSON object", json.size());
    // A missing key gives an empty text, so an incomplete record overwrites those fields with
    // nothing.
    const auto text = [&record](const char* key) {
        const WTObject* value = WTMap::getValueForKey(record, key);
        return value ? value->toStr() : std::string();
    };
    // A record without an id must not wipe out a player who is already known. If none is known
    // yet, it is accepted.
    if (user_ && !user_->getUserKey().empty() && text("id").empty())
        return WTLog::log("\n LOG: a login is ignored: its record names no player");
    // The same user object is refilled at a later login, so pointers handed out earlier show the
    // new data.
    if (!user_) user_ = makeRef<VXNUser>();
    user_->setUserKey(text("id"));
    user_->setUserName(text("username"));
    user_->setUserEmail(text("email"));
    user_->setFacebookId(text("fbId"));
    user_->setFacebookName(text("fbName"));
    user_->setInviteCode(text("inviteCode"));
    user_->setJoiningDate(text("joiningDate"));
    user_->setAmazonId(text("amazonId"));
    user_->setAmazonName(text("amazonName"));
    const std::string gender = text("gender");
    // Anything but "1" or "2", an empty text included, counts as none.
    user_->setGender(gender == "1" ? kSLGender_First : gender == "2" ? kSLGender_Second : kSLGender_None);
    // atoi gives 0 for an empty text or one that doesn't start with a number.
    user_->setLoginType(std::atoi(text("loginType").c_str()));
    user_->setUserType(std::atoi(text("userType").c_str()));
    socialDidSucceeded();
}

void VXNSocialWrapper::socialDidSucceeded() {
    // Settled before the delegate is called: if its callback calls setDelegate, the login isn't
    // delivered twice.
    undelivered_ = !delegate_;
    tell(&VXNSocialWrapperDelegate::SLSocialWrapperSuccess, user_.get());
}

// Answers

void VXNSocialWrapper::didGetInstalledFBFriends(const std::string& friends, const std::string& player) {
    tell(&VXNSocialWrapperDelegate::SLSocialWrapperInstalledFriendsSuccess, friends, player);
}

void VXNSocialWrapper::facebookConnectionFailed(const std::string& reason) {
    tell(&VXNSocialWrapperDelegate::facebookConnectionFailed, reason);
}

void VXNSocialWrapper::socialProcessStarted() { tell(&VXNSocialWrapperDelegate::socialProcessStarted); }

void VXNSocialWrapper::socialProcessEnded() { tell(&VXNSocialWrapperDelegate::socialProcessEnded); }

void VXNSocialWrapper::onSocialInviteSuccess(const std::string& text) { tell(&VXNSocialWrapperDelegate::onSocialInviteSuccess, text); }

void VXNSocialWrapper::onSocialProffileImageDownload(const std::string& path, int tag, const std::string& facebookId) {
    // Tag and id must both match. Of two equal requests the older is answered first, and each
    // answer uses up one.
    const auto asked =
        std::ranges::find_if(pictures_, [&](const PictureRequest& one) { return one.tag == tag && one.facebookId == facebookId; });
    // No match means an answer nobody waits for, for instance because the delegate has died.
    if (asked == pictures_.end()) return;
    VXNSocialWrapperDelegate* delegate = asked->delegate;
    // Removed before the call, as the callback may ask for another picture and so change the list.
    // The delegate is copied first because erasing invalidates the iterator.
    pictures_.erase(asked);
    const Hold hold(dynamic_cast<const Object*>(delegate));
    delegate->onSocialProffileImageDownload(path, tag, facebookId);
}

void VXNSocialWrapper::postOnWallSuccess() { tell(&VXNSocialWrapperDelegate::onSocialPostOnWallSuccess); }
