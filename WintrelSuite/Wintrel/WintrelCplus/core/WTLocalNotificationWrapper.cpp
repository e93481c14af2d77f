/*
 * Passes the setting and cancelling of notifications on to a Java helper class. Both send the id
 * as the same decimal text, so the id given when setting is the one to cancel with.
 */
#include "WTLocalNotificationWrapper.h"

#include "WTLog.h"
#include "engine/Java.h"

static constexpr const char* NOTIFICATION_HELPER = "com/orv/wintrel/modules/LocalNotificationHelper";

void WTLocalNotificationWrapper::setLocalNotification(const std::string& fireTime, int id, const std::string& message) {
    WTLog::log("LocalNotification:: id is %d", id);
    Java::call(NOTIFICATION_HELPER, "setNotification", fireTime, std::to_string(id), message);
}

void WTLocalNotificationWrapper::cancelLocalNotification(int id) {
    Java::call(NOTIFICATION_HELPER, "cancelNotification", std::to_string(id));
}

void WTLocalNotificationWrapper::cancelAllLocalNotifications() { Java::call(NOTIFICATION_HELPER, "cancelAllNotifications"); }
