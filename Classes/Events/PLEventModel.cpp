/*
 * Holds the player's event record and turns it into a map for saving and back. Values are bounded
 * both on reading and on change, so a damaged save or a huge gain cannot leave negative points or
 * an unknown status.
 */
#include "PLEventModel.h"

#include "WTConversion.h"
#include "WTMap.h"

#include <algorithm>
#include <limits>

PLEventModel::PLEventModel(std::string eventId, std::uint64_t points, kPLEventStatus status, int actions, kPLEventRewardStatus reward)
    : eventId_(std::move(eventId)), points_(points), status_(status), reward_(reward) {
    setEventActionsCount(actions);
}

bool PLEventModel::populate(const WTMap* map) {
    eventId_ = map ? WTMap::getStringValueForKey(map, "event_id", "") : "";
    const int status = map ? WTMap::getIntValueForKey(map, "event_status", 0) : 0;
    // Status 0 means no record, so such a map is refused. Only the id is cleared; the other fields
    // keep their values.
    if (eventId_.empty() || status == 0) {
        eventId_.clear();
        return false;
    }
    status_ = static_cast<kPLEventStatus>(std::clamp<int>(status, kEventNotAnnounced, kEventAnnounced));
    points_ = static_cast<std::uint64_t>(std::max<std::int64_t>(0, WTMap::getLongValueForKey(map, "event_points", 0)));
    setEventActionsCount(WTMap::getIntValueForKey(map, "actions_count", 0));
    reward_ = WTMap::getIntValueForKey(map, "reward_status", 0) == kShareRewarded ? kShareRewarded : kShareNotRewarded;
    return true;
}

WTMap* PLEventModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setString("cid", "1");
    map->setString("event_id", eventId_);
    // Points beyond the signed range are capped, for they would be saved as negative and read back
    // as 0.
    map->setLong("event_points", static_cast<std::int64_t>(std::min<std::uint64_t>(points_, std::numeric_limits<std::int64_t>::max())));
    map->setInt("event_status", status_);
    map->setInt("actions_count", actions_);
    map->setInt("reward_status", reward_);
    // The caller takes over the reference and must release or adopt it.
    return map.detach();
}

void PLEventModel::addOrUpdateEventPoints(int points, kGArithmaticOperationType operation) {
    if (points < 0 || (operation != kOperationAdd && operation != kOperationSubtract)) return;
    const auto change = static_cast<std::uint64_t>(points);
    // Adding stops at the largest value instead of wrapping; taking 50 from 30 leaves 0.
    if (operation == kOperationAdd) points_ += std::min(change, std::numeric_limits<std::uint64_t>::max() - points_);
    else points_ -= std::min(change, points_);
}

// The count comes in 64 bits so that adding 1 to the largest int does not overflow before it is
// narrowed.
void PLEventModel::setEventActionsCount(std::int64_t count) { actions_ = WTConversion::saturated(count, 0); }

// Actions and reward status stay as they were; the longer overload sets them too.
void PLEventModel::setEventModelData(const std::string& eventId, std::uint64_t points, kPLEventStatus status) {
    eventId_ = eventId;
    points_ = points;
    status_ = status;
}

void PLEventModel::setEventModelData(
    const std::string& eventId, std::uint64_t points, kPLEventStatus status, int actions, kPLEventRewardStatus reward) {
    setEventModelData(eventId, points, status);
    setEventActionsCount(actions);
    reward_ = reward;
}
