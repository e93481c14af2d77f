#include "PLNotificationManager.h"

#include "engine/NotBuiltYet.h"

PLNotificationManager* PLNotificationManager::sharedNotificationManager(bool) {
    static Ref<PLNotificationManager> shared = makeRef<PLNotificationManager>();
    return shared;
}
void PLNotificationManager::onDeltaPostSuccess() { NOT_BUILT_YET(); }
void PLNotificationManager::loadNotificationsFromDb() { NOT_BUILT_YET(); }
void PLNotificationManager::scheduleLongDurationNotifications() { NOT_BUILT_YET(); }
void PLNotificationManager::unScheduleLongDurationNotifications() { NOT_BUILT_YET(); }
int PLNotificationManager::generateNotificationId() { NOT_BUILT_YET(); return 0; }
void PLNotificationManager::addNotification(PLNotificationModel*) { NOT_BUILT_YET(); }
void PLNotificationManager::deleteNotificationWithOperationId(const std::string&, std::int64_t) { NOT_BUILT_YET(); }
