// Notifications that the device itself shows at a later time, even while the game is closed.
#pragma once

#include <string>

class WTLocalNotificationWrapper {
public:
    // fireTime: seconds since the epoch, as decimal text.
    static void setLocalNotification(const std::string& fireTime, int id, const std::string& message);
    static void cancelLocalNotification(int id);
    static void cancelAllLocalNotifications();
};
