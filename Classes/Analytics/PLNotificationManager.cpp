// Makers' operations; the farm's own reminders have a file of their own.
#include "PLNotificationManager.h"

#include "Game.h"
#include "PLGameDBManager.h"
#include "PLMakerOperationManager.h"
#include "PLNotificationModel.h"
#include "PLUtil.h"
#include "WTJsonUtil.h"
#include "WTLocalNotificationWrapper.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTSqliteDbManager.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Clock.h"

#include <algorithm>
#include <ctime>
#include <sstream>
#include <utility>

namespace {

Ref<PLNotificationManager> theNotificationManager;

// MOST_IN_SLOT limits both the reminders held in memory for a slot and the stored count of those
// given to the phone.
constexpr int IDS = 2999, MOST_IN_SLOT = 2, KEPT_SLOTS = 10;
constexpr std::int64_t HALF_DAY = 43200;
constexpr const char* LAST_ID = "localNotificationId";
constexpr const char* SLOTS = "notificationsPerDaySlot";

struct TimeOfDay { int hour = 0, minute = 0, second = 0; };

// Empty pieces are dropped, so doubled separators do no harm: "4  Dec" gives "4" and "Dec".
std::vector<std::string> parts(const std::string& text, char separator) {
    std::vector<std::string> found;
    std::istringstream rest(text);
    for (std::string part; std::getline(rest, part, separator);)
        if (!part.empty()) found.push_back(part);
    return found;
}

// Each word with a colon counts as a time: "4 Dec 2026 09:30:00" gives one entry of 9, 30 and 0.
// The resize makes sure that three pieces can be indexed, even when the seconds are absent.
std::vector<TimeOfDay> timesIn(const std::string& date) {
    std::vector<TimeOfDay> times;
    for (const std::string& word : parts(date, ' ')) {
        if (word.find(':') == word.npos) continue;
        std::vector<std::string> numbers = parts(word, ':');
        numbers.resize(3);
        times.push_back({WTUtil::stringToInt(numbers[0]), WTUtil::stringToInt(numbers[1]), WTUtil::stringToInt(numbers[2])});
    }
    return times;
}

}

// With create false the result is null while no manager exists, so a caller can ask without
// starting one.
PLNotificationManager* PLNotificationManager::sharedNotificationManager(bool create) {
    if (!theNotificationManager && create) theNotificationManager = makeRef<PLNotificationManager>();
    return theNotificationManager;
}

void PLNotificationManager::releaseShared() { theNotificationManager = nullptr; }
PLNotificationManager::PLNotificationManager() : reminders_(makeRef<WTMap>()) {}
PLNotificationManager::~PLNotificationManager() = default;

// Numbers run from 0 to 2998 and then repeat: 2997 is followed by 2998, and that by 2999 % 2999 =
// 0. They stay below the fixed numbers of the farm's reminders, 3333 and 7777. The last one is
// stored at once, so that the next start goes on from there.
int PLNotificationManager::generateNotificationId() {
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    const int id = (std::max(0, settings->getIntForKey(LAST_ID, 0)) % IDS + 1) % IDS;
    settings->setKeyValue(LAST_ID, id);
    settings->persist();
    return id;
}

// In today's language, where the work is known. What is due already would ring at once, and has rung before.
void PLNotificationManager::scheduleNotification(const PLNotificationModel* reminder) {
    if (reminder->getFireTime() <= Clock::now()) return;
    const PLMakerOperationModel* work = findWork(reminder);
    WTLocalNotificationWrapper::setLocalNotification(std::to_string(reminder->getFireTime()), reminder->getNotificationId(),
        work ? PLMakerOperationManager::getReminderText(work) : reminder->getMessage());
    // reviewMakerNotifications renews only reminders whose numbers are in this set; the others
    // still wait for a post.
    onPhone_.insert(reminder->getNotificationId());
}

void PLNotificationManager::unScheduleNotification(const PLNotificationModel* reminder) {
    WTLocalNotificationWrapper::cancelLocalNotification(reminder->getNotificationId());
    onPhone_.erase(reminder->getNotificationId());
}

// Day and night

int PLNotificationManager::getDayFromDate(const std::string& date) {
    const std::vector<std::string> words = parts(date, ' ');
    return words.empty() ? -1 : WTUtil::stringToInt(words.front());
}

int PLNotificationManager::getHourFromDate(const std::string& date) {
    const std::vector<TimeOfDay> times = timesIn(date);
    return times.empty() ? -1 : times.front().hour;
}

// In seconds: two minutes or half an hour.
std::int64_t PLNotificationManager::getVoidNotificationBoundaryTime() { return isReskin() ? 120 : 1800; }

// Who waits for so short a time is still there.
bool PLNotificationManager::checkIsValidNotification(const PLNotificationModel* reminder) {
    // Only makers' work has a shortest wait, and the limit itself is too short: 1800 is refused,
    // 1801 passes.
    return reminder->getOperationType() != kObjectMaker || reminder->getWaitingTime() > getVoidNotificationBoundaryTime();
}

// The window runs from 8:00:00 to 22:00:00, both included, so 22:00:01 is night. A date in which
// no time is found counts as inside, because all_of holds for an empty list.
bool PLNotificationManager::checkIsNotificationInTimeWindow(const PLNotificationModel* reminder) {
    return std::ranges::all_of(timesIn(WTUtil::getformatedDateFromSeconds(reminder->getFireTime())), [](const TimeOfDay& time) {
        return time.hour >= 8 && (time.hour < 22 || (time.hour == 22 && time.minute == 0 && time.second == 0));
    });
}

// Half a day takes every night hour into the window: 23:30 becomes 11:30 and 3:00 becomes 15:00.
// The flag is set in both cases, since deleteNotificationWithOperationId reads it to take the half
// day off again.
void PLNotificationManager::adjustNotificationWithTimeWindow(PLNotificationModel* reminder) {
    const bool night = !checkIsNotificationInTimeWindow(reminder);
    reminder->setIsNightTimeIncrement(night);
    if (night) reminder->setWaitingTime(reminder->getWaitingTime() + HALF_DAY);
}

// Adding and removing

PLNotificationManager::Reminders PLNotificationManager::listNotifications() const {
    // The list is a copy with references of its own, so callers can delete from reminders_ while
    // they walk through it.
    Reminders all;
    for (const auto& [id, reminder] : *reminders_) all.emplace_back(static_cast<PLNotificationModel*>(reminder.get()));
    return all;
}

void PLNotificationManager::deleteNotification(int notificationId) { reminders_->deleteValueForKey(std::to_string(notificationId)); }

// The reminder enters both lists: reminders_ is what slots are weighed on, additions_ is what the
// next post hands to the phone. The night shift comes before the weighing because it can move the
// reminder to another day. Null, a visit or too short a wait leaves everything as it was.
void PLNotificationManager::addNotification(PLNotificationModel* reminder) {
    if (!reminder || isVisiting() || !checkIsValidNotification(reminder)) return;
    freePlacesOfEarlierDays();                        // or they would be weighed against this one
    if (!isReskin()) adjustNotificationWithTimeWindow(reminder);
    additions_.emplace_back(reminder);
    reminders_->setKeyValue(reminder->getUniqueKey(), reminder);
    manageNotificationsWithPriority();
}

void PLNotificationManager::manageNotificationsWithPriority() {
    std::map<int, Reminders> slots;
    // A reminder whose date cannot be read has slot -1 and is left out of the trimming.
    for (const Ref<PLNotificationModel>& reminder : listNotifications())
        if (const int slot = getSlot(reminder->getFireTime()); slot != -1) slots[slot].push_back(reminder);
    for (auto& [slot, reminders] : slots) trimExtraNotificationsRecursively(reminders);
}

// What takes long matters most; of the same length, what is ready first.
void PLNotificationManager::trimExtraNotificationsRecursively(Reminders& slot) {
    // Each pass drops one reminder until two are left. With operation times of 60, 300 and 3600
    // the one of 60 goes, even if it is the one just added.
    if (slot.size() <= MOST_IN_SLOT) return;
    const auto least = std::ranges::min_element(slot, [](const Ref<PLNotificationModel>& a, const Ref<PLNotificationModel>& b) {
        return a->getOperationTime() != b->getOperationTime()
            ? a->getOperationTime() < b->getOperationTime()
            : a->getFireTime() > b->getFireTime();
    });
    // This must come before the erase, which ends the iterator and the reference it points to.
    deleteNotificationFromTempArray(*least);
    slot.erase(least);
    trimExtraNotificationsRecursively(slot);
}

// The platform does not know yet what still waits for a post.
void PLNotificationManager::deleteNotificationFromTempArray(PLNotificationModel* reminder) {
    // The lists may hold the last references, and the number and key are still read after the
    // reminder has left them.
    const Ref<PLNotificationModel> keep(reminder);
    // A reminder that still waits is simply forgotten, as neither the phone nor the slot counts
    // know it. Any other goes to removals_, and the next post cancels it and gives its place back.
    const auto waiting = std::ranges::find(additions_, reminder->getId(), [](const Ref<PLNotificationModel>& one) { return one->getId(); });
    if (waiting != additions_.end()) additions_.erase(waiting);
    else removals_.push_back(keep);
    deleteNotification(reminder->getNotificationId());
    deleteNotificationsFromDb(reminder->getUniqueKey());
}

// An id with a bar names a maker and one of its operations, and touches all reminders of that
// maker. An id without a bar removes just the exact match and moves nothing else.
void PLNotificationManager::deleteNotificationWithOperationId(const std::string& id, std::int64_t saved) {
    const std::size_t bar = id.find('|');
    Reminders found = listNotifications();
    if (bar == id.npos) {
        const auto one = std::ranges::find(found, id, [](const Ref<PLNotificationModel>& reminder) { return reminder->getId(); });
        if (one != found.end()) deleteNotificationFromTempArray(*one);
        return;
    }
    // The bar stays in the prefix so that makers are not mixed up: "7|" matches "7|13" but not
    // "71|3".
    const std::string maker = id.substr(0, bar + 1);
    std::erase_if(found, [&maker](const Ref<PLNotificationModel>& reminder) { return !reminder->getId().starts_with(maker); });
    // All of the maker's reminders go before any is added again, or the new ones would be weighed
    // against their own old records. The new wait leaves out the night's half day, which
    // addNotification adds again if the new time needs it: 50000 - 600 saved - 43200 = 6200.
    for (const Ref<PLNotificationModel>& reminder : found) {
        if (reminder->getId() == id) unScheduleNotification(reminder);        // what is ready must not ring when no post comes
        deleteNotificationFromTempArray(reminder);
    }
    // A new record: the old one still tells which slot gets its place back.
    for (const Ref<PLNotificationModel>& old : found)
        if (old->getId() != id)
            addNotification(makeRef<PLNotificationModel>(old->getId(), old->getMessage(),
                old->getWaitingTime() - saved - (old->getIsNightTimeIncrement() ? HALF_DAY : 0), old->getCurrentTime(),
                old->getOperationTime(), old->getNotificationId(), old->getOperationType()));
}

// Applies what has gathered since the last post. Removals come first, so that the places they free
// are there for the additions.
void PLNotificationManager::onDeltaPostSuccess() {
    if (!isWaitingForPost()) return;
    // Must run while additions_ is still filled, since that list tells which reminders were never
    // counted.
    freePlacesOfEarlierDays();
    for (const Ref<PLNotificationModel>& reminder : std::exchange(removals_, {})) {
        unScheduleNotification(reminder);
        decrementNotificationSlotCount(reminder);
    }
    for (const Ref<PLNotificationModel>& reminder : std::exchange(additions_, {})) {
        // Time may have passed and the slot may have filled since the reminder was added. If its
        // day already counts two, it is dropped from reminders_ and so never reaches the table.
        if (reminder->getFireTime() <= Clock::now() || !checkHasNotificationsTimeFrameCountSlotAvailable(reminder)) {
            deleteNotification(reminder->getNotificationId());
            continue;
        }
        scheduleNotification(reminder);
        incrementNotificationSlotCount(reminder);
    }
    // Both lists are settled by now, so the table receives what was given to the phone and nothing
    // that still waits.
    resetDBData();
}

// Slots

int PLNotificationManager::getSlot(std::int64_t time) {
    const std::string date = WTUtil::getformatedDateFromSeconds(time);
    return isReskin() ? getHourFromDate(date) : getDayFromDate(date);
}

bool PLNotificationManager::checkHasNotificationsTimeFrameCountSlotAvailable(const PLNotificationModel* reminder) const {
    const auto slot = slots_.find(getSlot(reminder->getFireTime()));
    // A slot without an entry has no reminders yet.
    return slot == slots_.end() || slot->second < MOST_IN_SLOT;
}

void PLNotificationManager::incrementNotificationSlotCount(const PLNotificationModel* reminder) {
    ++slots_[getSlot(reminder->getFireTime())];
    keepNotificationSlots();
}

void PLNotificationManager::decrementNotificationSlotCount(const PLNotificationModel* reminder) {
    const auto slot = slots_.find(getSlot(reminder->getFireTime()));
    // The count never goes below zero, and a slot that was cleared meanwhile is not made again.
    if (slot != slots_.end() && slot->second > 0) --slot->second;
    keepNotificationSlots();
}

// The counts are stored as one JSON text, with the slot as key, and written out at each change so
// that they survive a sudden end of the game.
void PLNotificationManager::keepNotificationSlots() const {
    const Ref<WTMap> counts = makeRef<WTMap>();
    for (const auto& [slot, count] : slots_) counts->setInt(std::to_string(slot), count);
    WTUserDefaults::sharedInstance()->setKeyValue(SLOTS, WTJsonUtil::getStringFromMap(counts));
    WTUserDefaults::sharedInstance()->persist();
}

void PLNotificationManager::loadNotificationSlots() {
    // Cleared first, so that a text that gives no map leaves no counts from before.
    slots_.clear();
    const auto counts = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTUserDefaults::sharedInstance()->getStringForKey(SLOTS, "")));
    if (!counts) return;
    for (const auto& [slot, count] : *counts) slots_[WTUtil::stringToInt(slot)] = WTMap::getIntValueForKey(counts, slot, 0);
}

void PLNotificationManager::clearUnusedNotificationSlots() {
    const int today = getSlot(Clock::now());
    // With -1 taken as today, the test below would throw away every slot from 10 up.
    if (today == -1) return;
    // If today is 4, slot 3 is over and 15 is too far ahead (11 > 10), while 4 to 14 stay.
    if (std::erase_if(slots_, [today](const auto& slot) { return slot.first < today || slot.first - today > KEPT_SLOTS; }) > 0)
        keepNotificationSlots();
}

bool PLNotificationManager::isOfEarlierDay(const PLNotificationModel* reminder) {
    const std::tm rang = PLUtil::getLocalDate(reminder->getFireTime()), today = PLUtil::getLocalDate(Clock::now());
    // The year is compared first, so that 31 December, day 364, comes before 1 January, day 0 of
    // the next year.
    return std::pair(rang.tm_year, rang.tm_yday) < std::pair(today.tm_year, today.tm_yday);
}

// A game may run for days. What still waits for its post was never counted.
void PLNotificationManager::freePlacesOfEarlierDays() {
    for (const Ref<PLNotificationModel>& reminder : listNotifications()) {
        if (!isOfEarlierDay(reminder) || std::ranges::find(additions_, reminder) != additions_.end()) continue;
        decrementNotificationSlotCount(reminder);
        deleteNotification(reminder->getNotificationId());
        // The row goes as well, or validateDatabaseNotifications would give the same place back a
        // second time after a restart.
        deleteNotificationsFromDb(reminder->getUniqueKey());
    }
}

// The table

bool PLNotificationManager::loadNotificationsFromDb() {
    // The counts are loaded first because the checks further down give places back.
    loadNotificationSlots();
    const auto stored =
        Ref<WTMap>::adopt(PLGameDBManager::sharedInstance(true)->fetchAllDataInMapR<PLNotificationModel>(PLNotificationModel::SELECT));
    reminders_ = stored ? stored : makeRef<WTMap>();
    onPhone_.clear();
    // Rows are taken as known to the phone. The set and reminders_ must be filled before the
    // farm's reminders are forgotten, which looks up makers' work by number and may schedule it
    // again.
    for (const Ref<PLNotificationModel>& reminder : listNotifications()) onPhone_.insert(reminder->getNotificationId());
    forgetFarmNotifications();
    // When the table cannot be read, the manager goes on with an empty map and leaves the table
    // and slot counts as they are.
    if (!stored) {
        WTLog::warn("the reminders could not be read from the game database");
        return false;
    }
    validateDatabaseNotifications();
    clearUnusedNotificationSlots();
    reviewMakerNotifications();                       // or a night's reminder rings while he plays, for what he has taken
    return true;
}

// Removes what has rung or rings within the boundary. With 1800 seconds and now at 10000, a
// reminder for 11800 goes and one for 11801 stays.
void PLNotificationManager::validateDatabaseNotifications() {
    const std::int64_t now = Clock::now();
    const std::size_t before = reminders_->count();
    for (const Ref<PLNotificationModel>& reminder : listNotifications()) {
        if (reminder->getFireTime() > now + getVoidNotificationBoundaryTime()) continue;
        unScheduleNotification(reminder);
        deleteNotification(reminder->getNotificationId());
        // One that has not rung gives its place back, and so does one from an earlier day. One
        // that rang earlier today has used its place and keeps it until tomorrow.
        if (reminder->getFireTime() >= now || isOfEarlierDay(reminder)) decrementNotificationSlotCount(reminder);
    }
    // The table is written anew only if something was removed.
    if (reminders_->count() < before) resetDBData();
}

void PLNotificationManager::deleteNotificationsFromDb(const std::string& notificationId) {
    PLGameDBManager::sharedInstance(true)->execute("DELETE FROM local_notification WHERE noti_id = ?", {notificationId});
}

// All or nothing. An operation has one row, whatever notification it had before.
void PLNotificationManager::resetDBData() const {
    // Deletes all rows and writes reminders_ afresh as one unit, whose result tells whether the
    // whole is to be kept.
    PLGameDBManager* database = PLGameDBManager::sharedInstance(true);
    const bool kept = database->executeTogether([this](WTSqliteDbManager* connection) {
        WTSqliteStatus status;
        bool good = connection->executeUpdateQuery("DELETE FROM local_notification", status);
        for (const Ref<PLNotificationModel>& reminder : listNotifications()) {
            const std::string time = std::to_string(reminder->getFireTime());
            // After the first failure no further row is tried, and good stays false to the end.
            good =
                good &&
                connection->executeWithValues(
                    "INSERT OR REPLACE INTO local_notification (id, date_, noti_msg, waiting_time, current_time_, operation_time, noti_id, op_type) VALUES(?, ?, ?, ?, ?, ?, ?, ?)",
                    {reminder->getId(), time, reminder->getMessage(), std::to_string(reminder->getWaitingTime()),
                        std::to_string(reminder->getCurrentTime()), std::to_string(reminder->getOperationTime()), reminder->getUniqueKey(),
                        std::to_string(reminder->getOperationType())},
                    status);
        }
        return good;
    });
    if (!kept) WTLog::warn("the reminders could not be kept: %s", database->getStatus().getMessage().c_str());
}
