// Achievements: goals of three stages each. Every feature reports what the player did with one call; the manager
// counts it in the records of the goals that ask for it, tells when a stage is reached, and pays for it when the
// player claims it. A few goals count only the last minutes. Relies on the catalogue for the goals themselves.
#pragma once

#include "PLQuestAction.h"
#include "PLQuestModel.h"
#include "WTArray.h"
#include "engine/Geometry.h"

#include <map>
#include <string>
#include <vector>

class PLUIFeaturedItem;
class PLVGQuestItem;

class PLQuestManager : public WTObject {
public:
    PLQuestManager();
    ~PLQuestManager() override;

    // What the player did. On a neighbour's farm nothing counts: the records there are the neighbour's.
    void performQuestAction(pl_kQuestAction action, const std::string& itemKey, int count);
    void checkQuestAction(pl_kQuestAction action, const std::string& itemKey, int value);    // sets instead of adding
    void resetQuestState(pl_kQuestAction action);     // a streak ended: the first goal of this action begins anew

    // Loading
    bool loadFromServer(WTArray* achievements);
    void populateSortedVGItems();
    void refreshMetaModelsForQuestManager();          // the goals' texts are in another language now
    void appendQuestItemsUptoCurrentLevel();

    // Records and goals
    PLQuestModel* getModelForKey(const std::string& metaId) const;     // null: nothing was counted yet
    WTArray* getOrderedVGItems() const { return goals_; }              // of PLVGQuestItem
    int getTotalAchievementsCount() const { return static_cast<int>(goals_->count()) * PLQuestModel::STAGES; }
    int getCompletedAchievementsCount() const { return completed_; }
    std::string getQuestsStatusString() const;
    int getFirstClaimableQuestIndex() const;          // -1: none

    // Pays the stage that was reached and begins the next. The stars fly from `point`.
    void claimRewardsOfQuest(PLQuestModel* record, Point point);
    void showAchievementStatusPopUp(const PLQuestModel* record);
    static void showClaimSign(bool show);             // on the award board

    // How much of a stage's target is reached, in whole percents up to 100. A stage without a target is reached.
    static int getPercent(int count, int target);

    // Tells the app store's own games service, on its builds
    void loadGameCircleAchievement() const;
    static void markAmazonAchievementProgress(const PLQuestModel* record, const PLVGQuestItem* goal);

    // Goals that count the last minutes only
    void reScheduleTimer();                           // also after a pause, in which timers stood still
    void limitStarts();                               // after a clock that was ahead
    void unscheduleAllSchedulers();
    int getTimeToSetSchedule() const;                 // seconds until the first window ends

private:
    enum class Counting { Add, Set };
    void count(pl_kQuestAction action, const std::string& itemKey, int value, Counting counting);
    void countFor(const PLVGQuestItem* goal, const std::string& itemKey, int value, Counting counting);
    void addQuestModel(PLQuestModel* record);
    void changeQuestStatus(PLQuestModel* record, pl_kQuestStatus from, pl_kQuestStatus to);
    void beginNextStage(PLQuestModel* record, const PLVGQuestItem* goal);
    void incrementCompletedAchievements();
    static void updateAchievementBuildingTexture();
    static PLUIFeaturedItem* awardBoard();            // null: none on this farm
    void checkAndRunScheduler(float dt);
    void runTimerSchedule();
    bool updateTimeBasedQuestsSlots();                // false: no window is open any more

    std::map<std::string, Ref<PLQuestModel>> records_;                 // by the goal's key
    std::map<int, std::vector<const PLVGQuestItem*>> counting_;        // the unlocked goals by their action
    Ref<WTArray> goals_;
    std::size_t registered_ = 0;                      // goals before it are unlocked or were passed over
    int completed_ = 0;
    bool timerRunning_ = false;
};
