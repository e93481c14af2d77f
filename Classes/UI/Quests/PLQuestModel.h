// How far the player is with one achievement: the stage, what was counted, and whether a reward waits. One that counts
// the last minutes only keeps what came in each of them. Saves itself with every change; relies on the catalogue for the
// length of that window.
#pragma once

#include "PLRecord.h"

#include <cstdint>
#include <map>
#include <string>

enum pl_kQuestStatus : int {
    kQuestInert = 0,
    kQuestInProgress = 1,
    kQuestStageReached = 2,          // its reward waits
    kQuestFinished = 3,
    kQuestWindowEmpty = 4,           // the next action begins anew
};

class PLQuestModel : public PLRecord {
public:
    static constexpr int STAGES = 3;

    PLQuestModel() = default;
    explicit PLQuestModel(const std::string& key);
    bool populate(const WTMap* map);                  // false: cannot be read
    WTMap* getMapR() const override;

    const std::string& getClientId() const { return cid_; }
    const std::string& getMetaId() const { return metaId_; }
    int getStage() const { return stage_; }
    int getCount() const { return count_; }
    pl_kQuestStatus getStatus() const { return status_; }
    int getCompletedStagesCount() const;
    bool isTimeBasedQuest() const { return timed_; }
    bool isWindowKnown() const { return windowKnown_; }                // false: the catalogue no longer says how long its stage is
    std::int64_t getQuestStartTime() const { return startTime_; }
    int getQuestCompletionTime() const { return window_; }             // minutes
    std::int64_t getRemainingTime() const;            // seconds until the window must move on

    void setCount(int count) { count_ = count; }      // saved with the next change
    void updateStatus(pl_kQuestStatus status);
    void updateStageNum();
    void incrementCount(int count, bool reset);
    void initiateQuestProgress();                     // saved with the change of status that follows
    void limitStart();                                // after a clock that was ahead
    void updateTimeSlotMap();                         // forgets the minutes that have left the window

private:
    bool setTimeBasedAttributes();
    std::int64_t minutesSinceStart() const;
    void record() const;
    std::string cid_, metaId_;
    int stage_ = 1, count_ = 0, window_ = 0;
    pl_kQuestStatus status_ = kQuestInProgress;
    std::int64_t startTime_ = 0;
    bool timed_ = false, windowKnown_ = true;
    std::map<int, int> slots_;                        // what came in each minute of the window
};
