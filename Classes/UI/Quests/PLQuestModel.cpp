/*
 * Keeps the progress of one goal, and for a goal with a window also the counts by minute since the
 * window's start. Counting adds to the total and to the current minute; updateTimeSlotMap later
 * takes the minutes that have passed out of both and moves the start forward. Most changes hand
 * the record to the delta manager at once, but setCount and initiateQuestProgress leave that to
 * the change that follows.
 */
#include "PLQuestModel.h"

#include "Game.h"
#include "PLDeltaManager.h"
#include "PLUtil.h"
#include "PLVGQuestItem.h"
#include "PLWaitLimits.h"
#include "WTArray.h"
#include "WTConversion.h"
#include "WTMap.h"

#include <algorithm>

namespace {

// Added in 64 bits, so two large counts cannot overflow before the result is narrowed.
int sum(int a, int b) { return WTConversion::saturated(std::int64_t{a} + b, 0); }

}

PLQuestModel::PLQuestModel(const std::string& key) : cid_(key), metaId_(key), startTime_(now()) { setTimeBasedAttributes(); }

// The saved game

bool PLQuestModel::populate(const WTMap* map) {
    cid_ = WTMap::getStringValueForKey(map, "cid", "");
    metaId_ = WTMap::getStringValueForKey(map, "meta_id", "");
    stage_ = std::max(1, WTMap::getIntValueForKey(map, "stage", 1));
    count_ = std::max(0, WTMap::getIntValueForKey(map, "count", 0));
    const int status = WTMap::getIntValueForKey(map, "status", -1);
    if (cid_.empty() || metaId_.empty() || status == -1) return false;
    status_ = static_cast<pl_kQuestStatus>(status);
    // Needs the goal's key and the stage, so it comes after both are read; timed_ then decides
    // whether start and minutes are read at all.
    windowKnown_ = setTimeBasedAttributes();
    if (!timed_) return true;
    startTime_ = WTMap::getLongValueForKey(map, "started_at", -1);
    if (startTime_ == -1) startTime_ = now();
    const auto* slots = map->getValueForKey<WTArray>("time_slots");
    for (std::size_t i = 0; slots && i < slots->count(); ++i) {
        const auto* slot = slots->getValueAtIndex<WTMap>(i);
        const int minute = slot ? WTMap::getIntValueForKey(slot, "key", -1) : -1;
        // Negative minutes are skipped, and of two entries for one minute the later wins.
        if (minute >= 0) slots_[minute] = WTMap::getIntValueForKey(slot, "value", 0);
    }
    return true;
}

WTMap* PLQuestModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setString("cid", cid_);
    map->setString("meta_id", metaId_);
    map->setInt("stage", stage_);
    map->setInt("count", count_);
    map->setInt("status", status_);
    map->setLong("started_at", startTime_);
    if (slots_.empty()) return map.detach();
    const Ref<WTArray> slots = makeRef<WTArray>();
    for (const auto& [minute, count] : slots_) {
        const Ref<WTMap> slot = makeRef<WTMap>();
        slot->setInt("key", minute);
        slot->setInt("value", count);
        slots->addValue(slot);
    }
    map->set("time_slots", slots);
    return map.detach();
}

void PLQuestModel::record() const { PLDeltaManager::sharedDeltaManager(true)->addObject(this, kObjectQuest); }

// Progress

int PLQuestModel::getCompletedStagesCount() const {
    switch (status_) {
    case kQuestInert: return 0;
    case kQuestFinished: return STAGES;
    case kQuestStageReached: return std::min(stage_, STAGES);
    // The current stage is not done yet, also when its window is empty: stage 2 gives 1. The limit
    // keeps a saved stage above 3 from counting more than 2.
    default: return std::min(stage_, STAGES) - 1;
    }
}

void PLQuestModel::updateStatus(pl_kQuestStatus status) {
    status_ = status;
    record();
}

void PLQuestModel::updateStageNum() {
    ++stage_;
    record();
}

void PLQuestModel::incrementCount(int count, bool reset) {
    // In a window of 10 minutes, an action 200 seconds after the start goes to minute 3, and one
    // after 25 minutes to minute 9. A timed record has a window of at least 1, so the range is
    // valid.
    if (timed_) {
        // A clock that was set back counts in the first minute, a late window in its last.
        int& slot = slots_[static_cast<int>(std::clamp<std::int64_t>(minutesSinceStart(), 0, window_ - 1))];
        slot = reset ? 0 : sum(slot, count);
    }
    count_ = reset ? 0 : sum(count_, count);
    record();
}

void PLQuestModel::initiateQuestProgress() {
    count_ = 0;
    slots_.clear();
    startTime_ = now();
}

// The window

void PLQuestModel::limitStart() {
    const std::int64_t right = PLWaitLimits::getRightStart(startTime_);
    if (!timed_ || right == startTime_) return;
    startTime_ = right;
    record();
}

// False when the saved stage and the catalogue disagree about there being one.
bool PLQuestModel::setTimeBasedAttributes() {
    const auto* goal = VGObject::get<PLVGQuestItem>(metaId_);
    const int minutes = goal ? goal->getTimerMinutes(stage_) : 0;
    timed_ = goal && goal->isTimeBased() && minutes >= 1;
    window_ = timed_ ? minutes : 0;
    // A goal that is gone from the catalogue passes as untimed. A timed goal without minutes, or
    // an untimed one with minutes, is a disagreement.
    return !goal || (goal->isTimeBased() ? timed_ : minutes == 0);
}

std::int64_t PLQuestModel::minutesSinceStart() const { return (now() - startTime_) / 60; }
std::int64_t PLQuestModel::getRemainingTime() const {
    return std::max<std::int64_t>(0, PLUtil::getRemainingTime(startTime_, std::int64_t{window_} * 60));
}

void PLQuestModel::updateTimeSlotMap() {
    const std::int64_t passed = minutesSinceStart();
    // A reached stage keeps its count until it is claimed, however late that is.
    if (!timed_ || status_ == kQuestStageReached || passed < window_) return;
    // The map is sorted by minute, so the loop may stop at the first that still counts. With a
    // window of 10, 12 minutes passed and slots 0:2, 4:3 and 9:1, only minute 0 goes and the count
    // falls from 6 to 4.
    while (!slots_.empty() && slots_.begin()->first <= passed - window_) {
        count_ = sum(count_, -slots_.begin()->second);
        slots_.erase(slots_.begin());
    }
    if (count_ < 1 || slots_.empty()) {
        count_ = 0;
        slots_.clear();
        status_ = kQuestWindowEmpty;
    } else {
        // The first minute that still counts becomes the first of the window.
        const int first = slots_.begin()->first;
        // In that example the start moves 4 minutes on and the slots become 0:3 and 5:1. Now 8
        // minutes have passed, so 2 remain until the oldest one leaves.
        startTime_ += std::int64_t{first} * 60;
        std::map<int, int> moved;
        for (const auto& [minute, count] : slots_) moved[minute - first] = count;
        slots_ = std::move(moved);
    }
    record();
}
