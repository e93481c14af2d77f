// The local reminders that call the player back. Those of the farm are made anew each time he leaves and go when he
// comes back; those of makers' operations are kept in the game's database, at most two for a day, and reach the platform
// after the next post to the game server.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class PLMakerOperationModel;
class PLNotificationModel;
class WTMap;

class PLNotificationManager : public WTObject {
public:
    static PLNotificationManager* sharedNotificationManager(bool create);
    static void releaseShared();
    PLNotificationManager();
    ~PLNotificationManager() override;

    // Leaving and coming back
    void scheduleLongDurationNotifications();
    void unScheduleLongDurationNotifications();
    void showCropNotification();
    void showTreenNotifications();
    void showMakerNotifications();
    void showAnimalNotifications();
    void showDailyLoginNotification();
    void showTrainArrivalNotification();
    // When the own farm is loaded or left, for a visit too: what was made meanwhile calls nobody any more, the rest speaks
    // the language of today.
    void reviewMakerNotifications();

    // Makers' operations
    void addNotification(PLNotificationModel* reminder);
    // The operation is done, or was sped up: the others of its maker come `saved` seconds sooner.
    void deleteNotificationWithOperationId(const std::string& id, std::int64_t saved);
    bool isWaitingForPost() const { return !additions_.empty() || !removals_.empty(); }
    void onDeltaPostSuccess();
    bool loadNotificationsFromDb();
    int generateNotificationId();
    const WTMap* getNotifications() const { return reminders_; }     // by notification id

    // "Bread is ready!" from its name and the text of the key. No line breaks before the colon of "Pain : c'est prêt !".
    static std::string getSentence(const std::string& what, std::string_view key);
    static constexpr const char* SPIN_CALL = "spinCallTime";         // a stored setting: when the last call for a free spin rings or rang

    // Of a platform's date such as "4 Dec 2026 09:30:00"; -1 when there is none.
    static int getDayFromDate(const std::string& date);
    static int getHourFromDate(const std::string& date);

private:
    using Reminders = std::vector<Ref<PLNotificationModel>>;

    // Of the farm
    void callBack(const std::string& message, std::int64_t waitingTime, pl_kObjectType about, const PLNotificationModel* kept = nullptr);
    void forgetFarmNotifications();
    static void forgetUnheardSpinCall();
    static const PLMakerOperationModel* findWork(const PLNotificationModel* reminder);

    void scheduleNotification(const PLNotificationModel* reminder);
    void unScheduleNotification(const PLNotificationModel* reminder);
    static std::int64_t getVoidNotificationBoundaryTime();
    static bool checkIsValidNotification(const PLNotificationModel* reminder);
    static bool checkIsNotificationInTimeWindow(const PLNotificationModel* reminder);
    static void adjustNotificationWithTimeWindow(PLNotificationModel* reminder);

    // The reminders, and what the next post applies
    Reminders listNotifications() const;
    void deleteNotification(int notificationId);
    void deleteNotificationFromTempArray(PLNotificationModel* reminder);
    void manageNotificationsWithPriority();
    void trimExtraNotificationsRecursively(Reminders& slot);

    // Slots: a day of the month, or an hour
    static int getSlot(std::int64_t time);
    bool checkHasNotificationsTimeFrameCountSlotAvailable(const PLNotificationModel* reminder) const;
    void incrementNotificationSlotCount(const PLNotificationModel* reminder);
    void decrementNotificationSlotCount(const PLNotificationModel* reminder);
    void loadNotificationSlots();
    void keepNotificationSlots() const;
    void clearUnusedNotificationSlots();
    // One that rang on an earlier day: an hour's place is free again the next day.
    static bool isOfEarlierDay(const PLNotificationModel* reminder);
    void freePlacesOfEarlierDays();

    // The table
    void resetDBData() const;
    static void deleteNotificationsFromDb(const std::string& notificationId);
    void validateDatabaseNotifications();

    Ref<WTMap> reminders_;
    Reminders additions_, removals_;
    std::map<int, int> slots_;
    std::set<int> onPhone_;                           // numbers
};
