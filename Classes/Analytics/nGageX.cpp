/*
 * Forwards calls to the engagement kit's Java helper and hands a granted reward to the one
 * registered delegate. Registering a delegate and starting a session are separate steps: only the
 * session publishes the bridge that currentEngagementBridge() returns.
 */
#include "nGageX.h"

#include "WTLog.h"
#include "engine/Hold.h"
#include "engine/Java.h"

static constexpr const char* NGAGE_HELPER = "com/orv/analytics/nGageHelper";
static nGageX* engagementBridge = nullptr;

nGageXDelegate::~nGageXDelegate() {
    // Clears the pointer only if it still names this delegate, so the end of an earlier one does
    // not unregister its successor.
    if (nGageX* bridge = nGageX::sharedInstance(); bridge->delegate_ == this) bridge->delegate_ = nullptr;
}

// Never destroyed: a delegate may outlive the end of main().
nGageX* nGageX::sharedInstance() {
    static auto* const shared = new nGageX;
    return shared;
}

nGageX* currentEngagementBridge() { return engagementBridge; }

void nGageX::setDelegate(nGageXDelegate* delegate) {
    WTLog::log("\n LOG: nGageX::setDelegate() called");
    delegate_ = delegate;
}

void nGageX::startnGageSession(const std::string& appKey) {
    // Published before the Java call, so that a reward reported while the session starts already
    // finds the bridge.
    engagementBridge = this;
    Java::call(NGAGE_HELPER, "startSession", appKey);
}

void nGageX::shownGageAnaliticsPopup() { Java::call(NGAGE_HELPER, "shownGageAnalyticsDialog"); }
void nGageX::completeAction(const std::string& action) { Java::call(NGAGE_HELPER, "completeAction", action); }
void nGageX::completeActionValue(const std::string& action, const std::string& value) {
    Java::call(NGAGE_HELPER, "completeActionValue", action, value);
}
int nGageX::getSavedReward() { return Java::call<int>(NGAGE_HELPER, "getnGageSavedReward"); }
void nGageX::getPendingReward() { Java::call(NGAGE_HELPER, "getPendingRewards"); }
void nGageX::removePendingReward() { Java::call(NGAGE_HELPER, "removePendingReward"); }

void nGageX::onReceiveReward(int gems) {
    WTLog::log("\n LOG: the engagement kit grants %i gems", gems);
    // With no delegate the amount is logged and goes no further here.
    if (!delegate_) return;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    delegate_->onReceivenGageReward(gems);
}
