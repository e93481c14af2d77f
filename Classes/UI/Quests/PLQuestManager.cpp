/*
 * Counts what the player does towards achievements and pays for the stages reached. An action
 * finds its unlocked goals in counting_, each goal finds or starts its record in records_, and a
 * record that meets its target waits until claimRewardsOfQuest pays it and moves it on. Loading
 * fills the records before the goals, because listing the goals ends by reporting their records to
 * the games service. One-shot timers serve the goals with a window: one wakes when the first
 * window ends, trims the open ones and is set again while a window stays open.
 */
#include "PLQuestManager.h"

#include "Game.h"
#include "PLAchievementCompletePopUp.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLControlLayer.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLInventoryManager.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLPopUpTag.h"
#include "PLSavePause.h"
#include "PLUIFeaturedItem.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGQuestItem.h"
#include "VGCategory.h"
#include "VGGameConfig.h"
#include "WTAmazonWrapper.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTUtil.h"
#include "engine/Director.h"

#include <algorithm>

namespace {

enum { ANY_ITEM = 1, ONE_ITEM = 2 };                  // a goal's sub type
constexpr int BANNER_Z = 9, NO_WINDOW = 99999;


// A window that is empty, or whose stage waits for its claim, does not move, so it needs no timer.
bool isWindowOpen(const PLQuestModel* record) { return record->isTimeBasedQuest() && record->getStatus() == kQuestInProgress; }

bool isUsable(const PLVGQuestItem* goal) {
    if (!goal || !PLUtil::doVersionExistsBetween(WTUtil::getBundledVersion(), goal->getMinimumVersion(), goal->getMaximumVersion()))
        return false;
    // A time-based goal needs a length for each stage; without one its record would be handled as
    // untimed while the goal still says it is timed.
    for (int stage = 1; goal->isTimeBased() && stage <= PLQuestModel::STAGES; ++stage)
        if (goal->getTimerMinutes(stage) <= 0) return false;
    return true;
}

// A target that fell since the last time may be reached already. No banner tells it, for the board does.
void judge(PLQuestModel* record) {
    const auto* goal = VGObject::get<PLVGQuestItem>(record->getMetaId());
    const int target = goal && !goal->isTimeBased() ? goal->getCount(record->getStage()) : 0;
    // With 40 counted and a target lowered from 50 to 30, the stage becomes reached here. The
    // status is set on the record directly, because changeQuestStatus refuses a record that is not
    // in records_ yet and would show the banner.
    if (record->getStatus() == kQuestInProgress && target > 0 && record->getCount() >= target) record->updateStatus(kQuestStageReached);
}

// An unknown sub type concerns no item: it is logged and the goal counts nothing.
bool concerns(const PLVGQuestItem* goal, const std::string& itemKey) {
    if (goal->getSubType() == ANY_ITEM) return true;
    if (goal->getSubType() == ONE_ITEM) return goal->getItemId() == itemKey;
    WTLog::log("\n LOG: wrong sub type");
    return false;
}

}

PLQuestManager::PLQuestManager() : goals_(makeRef<WTArray>()) {}
PLQuestManager::~PLQuestManager() = default;

// Loading

bool PLQuestManager::loadFromServer(WTArray* achievements) {
    records_.clear();
    completed_ = 0;
    for (const auto& entry : *achievements) {
        const auto* map = dynamic_cast<const WTMap*>(entry.get());
        const Ref<PLQuestModel> record = makeRef<PLQuestModel>();
        // An unreadable entry ends the load at once: the total, the goals and the timer are not
        // set up then, so false must not be taken for a shorter list.
        if (!map || !record->populate(map)) return false;
        if (!record->isWindowKnown()) continue;       // it stays in the saved game, for a catalogue that knows it again
        judge(record);
        addQuestModel(record);
    }
    // Summed only now, when judge has raised the statuses and a later record has replaced an
    // earlier one with the same key. A finished goal gives 3 and one busy with its second stage
    // gives 1, together 4.
    for (const auto& [key, record] : records_) completed_ += record->getCompletedStagesCount();
    populateSortedVGItems();
    timerRunning_ = std::ranges::any_of(records_, [](const auto& entry) { return isWindowOpen(entry.second); });
    if (timerRunning_) runTimerSchedule();
    return true;
}

void PLQuestManager::populateSortedVGItems() {
    goals_ = makeRef<WTArray>();
    counting_.clear();
    // The index belongs to the old goals_ and must go back to zero with it, or the new list would
    // be registered from the middle.
    registered_ = 0;
    std::vector<PLVGQuestItem*> usable;
    const auto* category = dynamic_cast<const VGCategory*>(VGObject::getCategory(2, 3));
    const Ref<WTArray> all = Ref<WTArray>::adopt(category && category->getItems() ? category->getItems()->getAllValuesN() : nullptr);
    for (std::size_t i = 0; all && i < all->count(); ++i)
        if (auto* goal = all->getValueAtIndex<PLVGQuestItem>(i); isUsable(goal)) usable.push_back(goal);
    // Goals of equal order keep their place from the catalogue. The order matters beyond display:
    // resetQuestState acts on the first goal of an action.
    std::ranges::stable_sort(usable, {}, &PLVGQuestItem::getSortingOrder);
    for (PLVGQuestItem* goal : usable) goals_->addValue(goal);
    appendQuestItemsUptoCurrentLevel();
    if (isAtHome()) loadGameCircleAchievement();
}

void PLQuestManager::refreshMetaModelsForQuestManager() { populateSortedVGItems(); }

// May be called again after each level: it goes on at registered_, so no goal is listed twice.
// With unlock levels 1, 3 and 7, level 3 lists two goals and leaves registered_ at 2; level 7 then
// begins with the third.
void PLQuestManager::appendQuestItemsUptoCurrentLevel() {
    const int level = game()->getUser()->getLevel();
    for (std::size_t i = registered_; i < goals_->count(); ++i) {
        const auto* goal = goals_->getValueAtIndex<PLVGQuestItem>(i);
        if (goal->getUnlockLevel() > level) continue;
        counting_[goal->getType()].push_back(goal);
        registered_ = i + 1;
    }
}

void PLQuestManager::addQuestModel(PLQuestModel* record) { records_[record->getMetaId()] = record; }

PLQuestModel* PLQuestManager::getModelForKey(const std::string& metaId) const {
    const auto found = records_.find(metaId);
    return found == records_.end() ? nullptr : found->second.get();
}

std::string PLQuestManager::getQuestsStatusString() const {
    return std::to_string(getCompletedAchievementsCount()) + " / " + std::to_string(getTotalAchievementsCount());
}

int PLQuestManager::getFirstClaimableQuestIndex() const {
    for (std::size_t i = 0; i < goals_->count(); ++i) {
        // The index is the place in goals_, in display order, not in records_, which is sorted by
        // key.
        const PLQuestModel* record = getModelForKey(goals_->getValueAtIndex<PLVGQuestItem>(i)->getKey());
        if (record && record->getStatus() == kQuestStageReached) return static_cast<int>(i);
    }
    return -1;
}

int PLQuestManager::getPercent(int count, int target) {
    if (target <= 0 || count >= target) return 100;
    // Rounds up, so that a little progress is not shown as none: 1 of 3 gives (100 + 2) / 3 = 34.
    // The product is made in 64 bits because a count of coins times 100 may not fit an int.
    return static_cast<int>((std::int64_t{std::max(0, count)} * 100 + target - 1) / target);
}

// Counting

void PLQuestManager::performQuestAction(pl_kQuestAction action, const std::string& itemKey, int count) {
    // The parameter hides the method of the same name, hence this->.
    this->count(action, itemKey, count, Counting::Add);
}
void PLQuestManager::checkQuestAction(pl_kQuestAction action, const std::string& itemKey, int value) {
    count(action, itemKey, value, Counting::Set);
}

void PLQuestManager::count(pl_kQuestAction action, const std::string& itemKey, int value, Counting counting) {
    const auto found = counting_.find(action);
    // Locked goals are not in counting_, so what is done before their level is not counted for
    // them.
    if (found == counting_.end() || !isAtHome()) return;
    for (const PLVGQuestItem* goal : found->second) countFor(goal, itemKey, value, counting);
}

// What the record was before this action decides: one that begins anew does not reach its stage at once.
void PLQuestManager::countFor(const PLVGQuestItem* goal, const std::string& itemKey, int value, Counting counting) {
    Ref<PLQuestModel> record(getModelForKey(goal->getKey()));
    const bool isNew = !record;
    // Kept out of records_ until the checks below have passed; an action that does not concern the
    // goal leaves no record behind.
    if (isNew) record = makeRef<PLQuestModel>(goal->getKey());
    const int stage = record->getStage();
    const pl_kQuestStatus status = record->getStatus();
    if (status == kQuestInert || status == kQuestFinished || !concerns(goal, itemKey)) return;
    // A reached stage with a window stands still until it is claimed. Other goals count on up to
    // the last stage's target: with targets 10, 50 and 100, an unclaimed first stage still gathers
    // up to 100.
    if (status == kQuestStageReached && (goal->isTimeBased() || record->getCount() >= goal->getCount(PLQuestModel::STAGES))) return;

    if (isNew) addQuestModel(record);
    if (goal->isTimeBased() && status == kQuestWindowEmpty) {
        record->initiateQuestProgress();
        changeQuestStatus(record, kQuestWindowEmpty, kQuestInProgress);
    }
    if (counting == Counting::Add) record->incrementCount(value, false);
    else record->setCount(value);
    markAmazonAchievementProgress(record, goal);
    // Going from 18 to 23 with a target of 20 reaches the stage, and the 3 beyond it stay in the
    // count for the next one.
    if (status == kQuestInProgress && record->getCount() >= goal->getCount(stage)) {
        incrementCompletedAchievements();
        changeQuestStatus(record, kQuestInProgress, kQuestStageReached);
    }
    // Only a new or changed status can alter which window ends first. An action inside an open
    // window leaves its end alone, so the timer may stay.
    if (goal->isTimeBased() && (isNew || record->getStatus() != status)) reScheduleTimer();
}

void PLQuestManager::resetQuestState(pl_kQuestAction action) {
    const auto found = counting_.find(action);
    // front() has a goal to give, because a list in counting_ is made only together with its first
    // entry.
    PLQuestModel* record = found == counting_.end() || !isAtHome() ? nullptr : getModelForKey(found->second.front()->getKey());
    // Clears the count; stage and status stay as they are.
    if (record) record->incrementCount(0, true);
}

void PLQuestManager::changeQuestStatus(PLQuestModel* record, pl_kQuestStatus from, pl_kQuestStatus to) {
    // Ignores a record that has left the expected status, and one that a new load has replaced in
    // records_.
    if (record->getStatus() != from || getModelForKey(record->getMetaId()) != record) return;
    record->updateStatus(to);
    if (to == kQuestStageReached) showAchievementStatusPopUp(record);
}

// Rewards

void PLQuestManager::claimRewardsOfQuest(PLQuestModel* record, Point point) {
    const auto* goal = record ? VGObject::get<PLVGQuestItem>(record->getMetaId()) : nullptr;
    // Only a waiting stage is paid. A second call for the same stage finds another status or a
    // higher stage, unless the next one is reached as well.
    if (!goal || record->getStatus() != kQuestStageReached || !isAtHome()) return;
    // Holds the record to the end, even if a call below drops it from records_.
    const Ref<PLQuestModel> alive(record);
    // Read before beginNextStage raises the stage, or the reward would be that of the next one.
    const int stage = record->getStage(), amount = goal->getCurrencyValue(stage), xp = goal->getXP(stage);
    const std::string item = goal->getRewardItemMetaKey(stage);
    // Lives to the end of the method, so it spans both the payment and the change of stage.
    const PLSavePause pause = PLSavePause::begin("a goal's reward is being collected");
    if (amount > 0) {
        const bool gems = goal->getCurrencyType(stage) == kPremiumGems;
        farm()->updateAndLogCurrency(amount, kOperationAdd, gems ? kPremiumGems : kPremiumCoins,
            gems ? "QUESTREWARDS:" + record->getMetaId() + ":" + std::to_string(stage) : "QUESTREWARDS");
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(
            point, amount, gems ? kBezierGems : kBezierCoins, gems ? "gem_icon.png" : "coin_icon.png", 0.7f);
    }
    if (xp > 0) PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(xp, point);
    if (!item.empty()) {
        game()->getInventoryManager()->addItemForKey(item, 1, point, true);
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(point, 1, kBezierShop, PLUtil::getThumnailImagePath(item), 1.5f);
    }
    if (stage < PLQuestModel::STAGES) beginNextStage(record, goal);
    else changeQuestStatus(record, kQuestStageReached, kQuestFinished);
}

// Counts go on over the stages, so the next one may be reached already.
void PLQuestManager::beginNextStage(PLQuestModel* record, const PLVGQuestItem* goal) {
    // The stage goes up first: the comparison below and the banner both ask the record for it.
    record->updateStageNum();
    if (record->isTimeBasedQuest()) {
        record->initiateQuestProgress();
        changeQuestStatus(record, kQuestStageReached, kQuestInProgress);
        reScheduleTimer();
    } else if (record->getCount() < goal->getCount(record->getStage())) {
        changeQuestStatus(record, kQuestStageReached, kQuestInProgress);
    } else {
        incrementCompletedAchievements();
        // From and to are the same on purpose: with 60 counted and a next target of 50, the status
        // does not change, but the call saves the record and shows the banner for the new stage.
        changeQuestStatus(record, kQuestStageReached, kQuestStageReached);
    }
}

void PLQuestManager::showAchievementStatusPopUp(const PLQuestModel* record) {
    const auto* goal = VGObject::get<PLVGQuestItem>(record->getMetaId());
    if (!goal || !isUsable(goal)) return;
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(false);
    auto* banner = hud ? PLAchievementCompletePopUp::getInstance(goal->getName() + " " + std::to_string(record->getStage())) : nullptr;
    // Without a HUD or a layout there is no banner, but the log entry and the sign on the board
    // still follow.
    if (banner) hud->addChild(banner, BANNER_Z, kPopUpAchievementBanner);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logForAchievementComplete(record->getMetaId(), record->getStage());
    showClaimSign(true);
}

// The award board

PLUIFeaturedItem* PLQuestManager::awardBoard() {
    const PLFarmManager* farms = game()->getFarmManager();
    return farms ? dynamic_cast<PLUIFeaturedItem*>(farms->getFeatureItemForObjectType(kObjectAwardBoard)) : nullptr;
}

void PLQuestManager::showClaimSign(bool show) {
    if (PLUIFeaturedItem* board = awardBoard()) board->showNotificationSprite(show, "awardIcon.png");
}

void PLQuestManager::incrementCompletedAchievements() {
    // Callers must call this once for each stage reached, since the total is summed anew only when
    // loading.
    ++completed_;
    updateAchievementBuildingTexture();
}

// It grows with what was reached; its model knows the picture.
void PLQuestManager::updateAchievementBuildingTexture() {
    if (PLUIFeaturedItem* board = awardBoard()) board->updateSpriteTexture(board->getobjectModel()->getImagesPath(kOrientation0));
}

// Goals that count the last minutes only

void PLQuestManager::limitStarts() {
    for (const auto& [key, record] : records_) record->limitStart();
}

void PLQuestManager::reScheduleTimer() {
    unscheduleAllSchedulers();
    // Unscheduling has just cleared the flag. It must be set again before the check, which returns
    // at once without it.
    timerRunning_ = true;
    checkAndRunScheduler(0);
}

void PLQuestManager::unscheduleAllSchedulers() {
    timerRunning_ = false;
    Director::shared()->scheduler()->unscheduleAll(this);
}

int PLQuestManager::getTimeToSetSchedule() const {
    // The result when no window is open, and the upper limit otherwise, so the cast below fits.
    // Windows with 300 and 45 seconds left give 45.
    std::int64_t seconds = NO_WINDOW;
    for (const auto& [key, record] : records_)
        if (isWindowOpen(record)) seconds = std::min(seconds, record->getRemainingTime());
    return static_cast<int>(seconds);
}

void PLQuestManager::runTimerSchedule() {
    Director::shared()->scheduler()->scheduleOnce(BIND(this, checkAndRunScheduler), static_cast<float>(getTimeToSetSchedule()));
}

void PLQuestManager::checkAndRunScheduler(float) {
    if (!timerRunning_) return;
    // When no window is left open the chain of timers ends here, until reScheduleTimer starts it
    // again.
    timerRunning_ = updateTimeBasedQuestsSlots();
    if (timerRunning_) runTimerSchedule();
}

bool PLQuestManager::updateTimeBasedQuestsSlots() {
    bool open = false;
    for (const auto& [key, record] : records_) {
        if (!isWindowOpen(record)) continue;
        record->updateTimeSlotMap();
        // Asked again after the update, which may have emptied the window and closed it.
        open = open || isWindowOpen(record);
    }
    return open;
}

// The app store's games service

void PLQuestManager::loadGameCircleAchievement() const {
    for (const auto& entry : *goals_) {
        const auto* goal = dynamic_cast<const PLVGQuestItem*>(entry.get());
        // The list holds locked goals and untouched ones too; those without a record are not
        // reported.
        if (const PLQuestModel* record = getModelForKey(goal->getKey())) markAmazonAchievementProgress(record, goal);
    }
}

void PLQuestManager::markAmazonAchievementProgress(const PLQuestModel* record, const PLVGQuestItem* goal) {
    if (!VGGameConfig::sharedInstance()->isAmazonBuild()) return;
    const auto report = [goal](int stage, int percent) {
        // Stages 1 and 2 are reported under the key with "_1" or "_2", the last stage under the
        // bare key.
        const std::string name = stage < PLQuestModel::STAGES ? goal->getKey() + "_" + std::to_string(stage) : goal->getKey();
        WTLog::log("\n LOG: Logging Acheivement: %s , Progress: %f", name.c_str(), static_cast<double>(percent));
        WTAmazonWrapper::incrementAchievement(name, std::to_string(static_cast<double>(percent)));
    };
    // A goal that counts the last minutes began anew with each stage.
    for (int stage = 1; stage < record->getStage(); ++stage)
        if (goal->isTimeBased() || record->getCount() >= goal->getCount(stage)) report(stage, 100);
    report(record->getStage(), getPercent(record->getCount(), goal->getCount(record->getStage())));
}
