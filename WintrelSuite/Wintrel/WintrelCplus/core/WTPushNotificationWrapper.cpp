/*
 * Passes registration results and messages on to one borrowed delegate, and asks the Java side for
 * the token. What arrives while no delegate is set is dropped, not queued.
 */
#include "WTPushNotificationWrapper.h"

#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/Java.h"

WTPushNotificationWrapperDelegate::~WTPushNotificationWrapperDelegate() {
    // A delegate that dies clears itself only if it is still the current one, so one that was set
    // after it keeps its place.
    if (WTPushNotificationWrapper* wrapper = WTPushNotificationWrapper::sharedInstance(); wrapper->delegate_ == this)
        wrapper->delegate_ = nullptr;
}

WTPushNotificationWrapper* WTPushNotificationWrapper::sharedInstance() {
    // Never deleted, so a delegate destroyed while the process exits can still reach it.
    static auto* const instance = new WTPushNotificationWrapper;
    return instance;
}

std::string WTPushNotificationWrapper::getToken() {
    return Java::call<std::string>("com/orv/wintrel/modules/PushNotificationsHelper", "getGCMToken");
}

void WTPushNotificationWrapper::applicationDidRegisterForRemoteNotification(const std::string& token) {
    if (delegate_) delegate_->didRegisterForRemoteNotification(token);
}

void WTPushNotificationWrapper::applicationDidFailedToRegisterRemoteNotification(int code) {
    if (delegate_) delegate_->didFailToRegisterForRemoteNotification(code);
}

void WTPushNotificationWrapper::applicationDidReceiveNotification(const std::string& json) {
    if (!delegate_) return;
    const Ref<WTMap> notification = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json));
    delegate_->didReceiveNotification(notification);
}
