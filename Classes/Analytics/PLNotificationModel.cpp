/*
 * Fills a reminder from a database row or from a map, writes it back to a map, and works out when
 * it is due. The row reader puts defaults in place of missing values, while the map reader refuses
 * an incomplete map. What getMapR writes can be read by the map reader, except that the message is
 * lost.
 */
#include "PLNotificationModel.h"

#include "WTMap.h"
#include "WTUtil.h"

#include <algorithm>
#include <limits>
#include <utility>

PLNotificationModel::PLNotificationModel(std::string id, std::string message, std::int64_t waitingTime, std::int64_t currentTime,
    std::int64_t operationTime, int notificationId, pl_kObjectType operationType)
    : id_(std::move(id)), message_(std::move(message)), waitingTime_(waitingTime), currentTime_(currentTime), operationTime_(operationTime),
      notificationId_(notificationId), operationType_(operationType) {}

// Durations come from saved games and may be beyond any number.
std::int64_t PLNotificationModel::getFireTime() const {
    std::int64_t time = 0;
    if (!__builtin_add_overflow(currentTime_, waitingTime_, &time)) return time;
    // A sum of two signed numbers overflows only when both have the same sign, so the sign of one
    // tells which end was passed: a current time of max - 10 and a wait of 20 give max.
    return waitingTime_ < 0 ? std::numeric_limits<std::int64_t>::min() : std::numeric_limits<std::int64_t>::max();
}

// The second column follows from the others.
void PLNotificationModel::populate(WTSqliteDbManager*, sqlite3_stmt* row, WTSqliteStatus&, void*, void*) {
    // Takes over one reference to this object and drops it on return, so a caller that goes on
    // using the object needs its own.
    const auto self = Ref<PLNotificationModel>::adopt(this);
    id_ = getStringVal(row, 0, "");
    message_ = getStringVal(row, 2, "");
    waitingTime_ = getInt64(row, 3, 0);
    currentTime_ = getInt64(row, 4, 0);
    operationTime_ = getInt64(row, 5, 0);
    notificationId_ = getIntVal(row, 6, 0);
    operationType_ = static_cast<pl_kObjectType>(getIntVal(row, 7, 0));
    night_ = false;
}

bool PLNotificationModel::populate(const WTMap* map) {
    if (!map || !map->getValueForKey("cid") || !map->getValueForKey("mo_id")) return false;
    constexpr const char* NUMBERS[] = {"waiting_time", "current_time", "operation_time", "operation_type"};
    // The getters below fall back to 0, which would make a missing number look like a real one.
    if (!std::ranges::all_of(NUMBERS, [map](const char* key) { return map->getValueForKey(key) != nullptr; })) return false;
    const int number = WTUtil::stringToInt(WTMap::getStringValueForKey(map, "cid", "-1"));
    const std::string id = WTMap::getStringValueForKey(map, "mo_id", "");
    // Every refusal comes before the first assignment, so a refused map leaves the object as it
    // was. A "cid" of "-1" counts as missing.
    if (number == -1 || id.empty()) return false;
    id_ = id;
    message_.clear();
    waitingTime_ = WTMap::getLongValueForKey(map, "waiting_time", 0);
    currentTime_ = WTMap::getLongValueForKey(map, "current_time", 0);
    operationTime_ = WTMap::getLongValueForKey(map, "operation_time", 0);
    notificationId_ = number;
    operationType_ = static_cast<pl_kObjectType>(WTMap::getIntValueForKey(map, "operation_type", 0));
    night_ = map->getValueForKey("night_time") && WTMap::getIntValueForKey(map, "night_time", 0) == 1;
    return true;
}

WTMap* PLNotificationModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setString("mo_id", id_);
    map->setLong("waiting_time", waitingTime_);
    map->setLong("current_time", currentTime_);
    map->setLong("operation_time", operationTime_);
    // Goes out as text because populate parses "cid" from a string.
    map->setString("cid", std::to_string(notificationId_));
    map->setInt("operation_type", operationType_);
    map->setInt("night_time", night_ ? 1 : 0);
    return map.detach();
}
