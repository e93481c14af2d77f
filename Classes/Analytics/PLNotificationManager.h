// Schedules local reminders.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class PLNotificationModel;

class PLNotificationManager : public WTObject {
public:
    static PLNotificationManager* sharedNotificationManager(bool create);
    void onDeltaPostSuccess();
    void loadNotificationsFromDb();
    void scheduleLongDurationNotifications();
    void unScheduleLongDurationNotifications();
    int generateNotificationId();
    void addNotification(PLNotificationModel* reminder);
    void deleteNotificationWithOperationId(const std::string& id, std::int64_t remaining);
};
