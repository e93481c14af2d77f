// One local reminder: what it is about, what it says and when.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <cstdint>
#include <string>

class PLNotificationModel : public WTObject {
public:
    // Times in seconds; it is due when `waitingTime` has passed since `currentTime`, which is the device's.
    PLNotificationModel(std::string id, std::string message, std::int64_t waitingTime, std::int64_t currentTime, std::int64_t operationTime,
                        int notificationId, pl_kObjectType operationType)
        : id_(std::move(id)), message_(std::move(message)), waitingTime_(waitingTime), currentTime_(currentTime), operationTime_(operationTime),
          notificationId_(notificationId), operationType_(operationType) {}
    const std::string& getId() const { return id_; }
    const std::string& getMessage() const { return message_; }
    std::int64_t getWaitingTime() const { return waitingTime_; }
    std::int64_t getCurrentTime() const { return currentTime_; }
    std::int64_t getOperationTime() const { return operationTime_; }
    int getNotificationId() const { return notificationId_; }
    pl_kObjectType getOperationType() const { return operationType_; }

private:
    std::string id_, message_;
    std::int64_t waitingTime_, currentTime_, operationTime_;
    int notificationId_;
    pl_kObjectType operationType_;
};
