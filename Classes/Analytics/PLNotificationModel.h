// One local reminder: what it is about, what it says and when. Those of makers are rows of the game's database.
#pragma once

#include "PLSqliteDbObject.h"
#include "PLTypes.h"

#include <cstdint>
#include <string>

class WTMap;

class PLNotificationModel : public PLSqliteDbObject {
public:
    // With the columns in the order in which populate reads them.
    static constexpr const char* SELECT =
        "SELECT id, date_, noti_msg, waiting_time, current_time_, operation_time, noti_id, op_type FROM local_notification";

    PLNotificationModel() = default;
    // Times in seconds; it is due when `waitingTime` has passed since `currentTime`, which is the device's.
    PLNotificationModel(std::string id, std::string message, std::int64_t waitingTime, std::int64_t currentTime, std::int64_t operationTime,
                        int notificationId, pl_kObjectType operationType);
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* context, void* more) override;
    bool populate(const WTMap* map);                  // false when a required value is missing
    WTMap* getMapR() const;                           // without the message; the caller owns it

    const std::string& getId() const { return id_; }
    const std::string& getMessage() const { return message_; }
    std::int64_t getWaitingTime() const { return waitingTime_; }
    void setWaitingTime(std::int64_t seconds) { waitingTime_ = seconds; }
    std::int64_t getCurrentTime() const { return currentTime_; }
    std::int64_t getFireTime() const;
    std::int64_t getOperationTime() const { return operationTime_; }
    int getNotificationId() const { return notificationId_; }
    pl_kObjectType getOperationType() const { return operationType_; }
    // Whether it was put off by twelve hours, out of the night. Not kept in the database.
    bool getIsNightTimeIncrement() const { return night_; }
    void setIsNightTimeIncrement(bool night) { night_ = night; }
    std::string getUniqueKey() const override { return std::to_string(notificationId_); }

private:
    std::string id_, message_;
    std::int64_t waitingTime_ = 0, currentTime_ = 0, operationTime_ = 0;
    int notificationId_ = 0;
    pl_kObjectType operationType_ = kObjectNone;
    bool night_ = false;
};
