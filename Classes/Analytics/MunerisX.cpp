/*
 * Carries requests to three Java helpers and brings their reports back to one delegate. Two
 * pointers decide who hears: adBridge, through which the native callbacks find the bridge, and
 * delegate_, to which the bridge passes the report on. Requests that take a delegate set both
 * before calling Java. With either pointer null, a report is dropped.
 */
#include "MunerisX.h"

#include "engine/Hold.h"
#include "engine/Java.h"

namespace {

constexpr const char* NETWORK = "com/quillmoor/FacebookHelper";
constexpr const char* STORE = "com/quillmoor/InAppHelper";
constexpr const char* EVENTS = "com/quillmoor/EventsHelper";

MunerisX* adBridge = nullptr;

}

MunerisWrapperDelegate::~MunerisWrapperDelegate() {
    // Clears the pointer only if it is still this delegate, so the end of an older one does not
    // cut off its successor. Asking for the shared bridge creates it if need be.
    if (MunerisX* bridge = MunerisX::sharedInstance(); bridge->delegate_ == this) bridge->delegate_ = nullptr;
}

// Never destroyed: a delegate may outlive the end of main().
MunerisX* MunerisX::sharedInstance() {
    static auto* const shared = new MunerisX;
    return shared;
}

// Stores a plain pointer; null makes the native callbacks drop their reports again.
void setMunerisWrapperDelegate(MunerisX* bridge) { adBridge = bridge; }
MunerisX* currentMunerisBridge() { return adBridge; }

void MunerisX::setDelegate(MunerisWrapperDelegate* delegate) { delegate_ = delegate; }

// Events

void MunerisX::logEvent(const std::string& name) {
    // Registered before the call, so that a report set off by it finds a bridge.
    setMunerisWrapperDelegate(this);
    Java::call(EVENTS, "reportEvent", name);
}

void MunerisX::logEventWithParams(const std::string& name, const std::string& json) {
    Java::call(EVENTS, "reportEventWithParams", name, json);
    setMunerisWrapperDelegate(this);
}

// Does not register the bridge, so reports are heard only if another request has done so.
void MunerisX::loadGooglePlus(const std::string& name) { Java::call(EVENTS, "loadGooglePlusEvent", name); }
void MunerisX::hideGooglePlusBtn() { Java::call(EVENTS, "hideGooglePlus"); }
bool MunerisX::munerisIsTakeoversOffersAvailable() { return Java::call<bool>(EVENTS, "getIsTakeoversOffersAvailable"); }

// The store

void MunerisX::buyProduct(const std::string& productId) { Java::call(STORE, "buyProduct", productId); }
void MunerisX::consumePendingItem() { Java::call(STORE, "consumePendingItems"); }
void MunerisX::removePending() { Java::call(STORE, "removeBuyPending"); }
std::string munerisIsBuyAnyPending() { return Java::call<std::string>(STORE, "getPendingBuyItem"); }
bool munerisIsCheckPoint() { return Java::call<bool>(STORE, "getCheckPoint"); }

// The social network

void MunerisX::getFacebookInstalledFriendsWithDelegate(MunerisWrapperDelegate* delegate) {
    // Delegate, then bridge, then Java: the report may come from another thread, and both pointers
    // should be in place by then. The new delegate replaces the former one even if that one still
    // waits for its answer.
    setDelegate(delegate);
    setMunerisWrapperDelegate(this);
    Java::call(NETWORK, "getInstalledFriends");
}

void MunerisX::inviteFacebookFriendsWithDelegate(MunerisWrapperDelegate* delegate) {
    setDelegate(delegate);
    setMunerisWrapperDelegate(this);
    Java::call(NETWORK, "inviteFriends");
}

void MunerisX::postMsgOnFacebookWallWithDelegate(MunerisWrapperDelegate* delegate, const std::string& caption, const std::string& message,
                                                 const std::string& title, const std::string& picture) {
    setDelegate(delegate);
    setMunerisWrapperDelegate(this);
    Java::call(NETWORK, "postMsgToFacebookWall", caption, message, title, picture);
}

void MunerisX::logoutFromFacebook() { Java::call(NETWORK, "logout"); }

// What the Java side reports. A delegate may close itself meanwhile.

void MunerisX::onMonerisProcessStarted() {
    if (!delegate_) return;
    // The delegate interface is no Object itself, so the cast looks across to the Object that the
    // same instance may also be. The hold lasts to the end of the method and so spans the whole
    // call, in which the delegate may close itself.
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    delegate_->munerisProcessStarted();
}

void MunerisX::onMonerisProcessEnded() {
    if (!delegate_) return;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    delegate_->munerisProcessEnded();
}

void MunerisX::onGetFacebookInstallGameFriendsSuccess(const std::string& friends, const std::string& player) {
    // Checked on arrival, because the delegate may have gone between the request and its answer;
    // its destructor then left null here.
    if (!delegate_) return;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    delegate_->munerisWrapperInstalledFriendsSuccess(friends, player);
}
