// The player's record of the timed event: which one it is, his points, how far he has come, and whether he was paid for
// sharing it. Saved as "event_model"; PLEventManagerBase changes it and says so to the recorder.
#pragma once

#include "PLEventTypes.h"
#include "PLRecord.h"
#include "PLTypes.h"

#include <cstdint>
#include <string>

class PLEventModel : public PLRecord {
public:
    PLEventModel() = default;
    PLEventModel(
        std::string eventId, std::uint64_t points, kPLEventStatus status, int actions = 0, kPLEventRewardStatus reward = kShareNotRewarded);
    bool populate(const WTMap* map);
    WTMap* getMapR() const override;

    const std::string& getEventId() const { return eventId_; }
    void setEventId(const std::string& id) { eventId_ = id; }
    std::uint64_t getEventPoints() const { return points_; }
    void setEventPoints(std::uint64_t points) { points_ = points; }
    void addOrUpdateEventPoints(int points, kGArithmaticOperationType operation);        // never below 0
    kPLEventStatus getEventStatus() const { return status_; }
    void setEventStatus(kPLEventStatus status) { status_ = status; }
    int getEventActionsCount() const { return actions_; }
    void setEventActionsCount(std::int64_t count);
    void incrementEventActionCount() { setEventActionsCount(std::int64_t{actions_} + 1); }
    kPLEventRewardStatus getEventRewardStatus() const { return reward_; }
    void setEventRewardStatus(kPLEventRewardStatus status) { reward_ = status; }
    void setEventModelData(const std::string& eventId, std::uint64_t points, kPLEventStatus status);
    void setEventModelData(
        const std::string& eventId, std::uint64_t points, kPLEventStatus status, int actions, kPLEventRewardStatus reward);

private:
    std::string eventId_;
    std::uint64_t points_ = 0;
    kPLEventStatus status_ = kEventStatusNone;
    int actions_ = 0;
    kPLEventRewardStatus reward_ = kShareNotRewarded;
};
