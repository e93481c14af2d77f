// The reminders of the farm: what is ready, who waits, what is free.
#include "Game.h"
#include "PLNotificationManager.h"

#include "PLDeltaManager.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLMaker.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOperationModel.h"
#include "PLNotificationModel.h"
#include "PLPllowPatch.h"
#include "PLText.h"
#include "PLTrainOrdersManager.h"
#include "PLTrees.h"
#include "PLTutorialManager.h"
#include "PLUIHabitant.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "PLVGOperationProduct.h"
#include "PLVGTreeProduct.h"
#include "WTArray.h"
#include "WTLocalNotificationWrapper.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Clock.h"

#include <algorithm>

namespace {

constexpr int COME_BACK_ID = 7777, ANIMALS_ID = 3333;
constexpr std::int64_t WEEK = 604800;
constexpr int COWS = 2, TRAIN_LEVEL = 16;
constexpr auto DAILY_SPIN = static_cast<pl_kObjectType>(51);
constexpr const char* FARM_IDS = "farmNotificationIds";

const PLFarm* currentFarm() { return game()->getFarmManager() ? game()->getFarmManager()->getCurrentFarm() : nullptr; }

}

void PLNotificationManager::scheduleLongDurationNotifications() {
    const Ref<PLNotificationModel> comeBack =
        makeRef<PLNotificationModel>("", text("NOTIFICATION_COME_BACK_AND_PLAY"), WEEK, Clock::now(), 0, COME_BACK_ID, kObjectNone);
    adjustNotificationWithTimeWindow(comeBack);
    scheduleNotification(comeBack);
    const bool home = isAtHome();
    if (home) {
        reviewMakerNotifications();
        showCropNotification();
        showTreenNotifications();
        showMakerNotifications();
        showAnimalNotifications();
    }
    showDailyLoginNotification();
    if (home) showTrainArrivalNotification();
}

void PLNotificationManager::unScheduleLongDurationNotifications() {
    for (const Ref<PLNotificationModel>& reminder : listNotifications()) unScheduleNotification(reminder);
    WTLocalNotificationWrapper::cancelAllLocalNotifications();
    onPhone_.clear();
    for (const int id : {ANIMALS_ID, COME_BACK_ID}) WTLocalNotificationWrapper::cancelLocalNotification(id);
    WTUserDefaults::sharedInstance()->setKeyValue(FARM_IDS, "");
}

// The numbers are kept: when the system ends the game in the background, the next start must still find them.
void PLNotificationManager::callBack(
    const std::string& message, std::int64_t waitingTime, pl_kObjectType about, const PLNotificationModel* kept) {
    if (waitingTime <= 0) return;
    const int id = kept ? kept->getNotificationId() : about == kObjectAnimal ? ANIMALS_ID : generateNotificationId();
    scheduleNotification(makeRef<PLNotificationModel>("", message, waitingTime, Clock::now(), 0, id, about));
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    settings->setKeyValue(FARM_IDS, settings->getStringForKey(FARM_IDS, "") + std::to_string(id) + " ");
}

// After a start, as after coming back, nothing on the farm calls a player who is there. A maker's work whose number the farm
// had used is announced at its own time again.
void PLNotificationManager::forgetFarmNotifications() {
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    const std::string ids = settings->getStringForKey(FARM_IDS, "");
    for (std::size_t from = 0, end = 0; (end = ids.find(' ', from)) != ids.npos; from = end + 1) {
        const std::string id = ids.substr(from, end - from);
        if (const auto* kept = reminders_->getValueForKey<PLNotificationModel>(id)) scheduleNotification(kept);
        else WTLocalNotificationWrapper::cancelLocalNotification(WTUtil::stringToInt(id));
    }
    WTLocalNotificationWrapper::cancelLocalNotification(COME_BACK_ID);
    settings->setKeyValue(FARM_IDS, "");
    settings->persist();
}

// Null for all else, and while the makers are a neighbour's.
const PLMakerOperationModel* PLNotificationManager::findWork(const PLNotificationModel* reminder) {
    const PLMakerOperationManager* queues = isAtHome() && currentFarm() ? game()->getMakerOperationManager() : nullptr;
    return queues && reminder->getOperationType() == kObjectMaker ? queues->findOperation(reminder->getId()) : nullptr;
}

// A night may have put off the reminder of what the player has taken by now. A farm that stands in for a lost one knows nothing
// of the work there, which still goes on when that farm comes back.
void PLNotificationManager::reviewMakerNotifications() {
    if (!isAtHome() || !currentFarm() || PLDeltaManager::sharedDeltaManager(true)->isFarmLost()) return;
    const auto isDone = [](const Ref<PLNotificationModel>& one) { return one->getOperationType() == kObjectMaker && !findWork(one); };
    for (const Ref<PLNotificationModel>& reminder : listNotifications())
        if (isDone(reminder)) deleteNotificationFromTempArray(reminder);
        else if (onPhone_.contains(reminder->getNotificationId())) scheduleNotification(reminder);
    // Those that the phone knows wait for no post.
    std::erase_if(removals_, [&](const Ref<PLNotificationModel>& reminder) {
        if (!isDone(reminder)) return false;
        unScheduleNotification(reminder);
        decrementNotificationSlotCount(reminder);
        return true;
    });
}

// What grows is announced when all of it is ripe.
void PLNotificationManager::showCropNotification() {
    std::int64_t longest = 0;
    const WTArray* patches = currentFarm() ? currentFarm()->getPatches() : nullptr;
    for (std::size_t i = 0; patches && i < patches->count(); ++i)
        if (const auto* patch = patches->getValueAtIndex<PLPllowPatch>(i); patch && patch->getCurrentstate() != kPatchEmpty)
            longest = std::max(longest, patch->getRemainingTime());
    callBack(text("Crop") + " " + text("NOTIFICATION_READY_FOR_HARVEST"), longest, kObjectCrop);
}

void PLNotificationManager::showTreenNotifications() {
    const PLTrees* last = nullptr;
    const auto trees = Ref<WTArray>::adopt(currentFarm() ? currentFarm()->getTreesR() : nullptr);
    for (std::size_t i = 0; trees && i < trees->count(); ++i) {
        const auto* tree = trees->getValueAtIndex<PLTrees>(i);
        if (tree && tree->getMetaModel() && tree->getState() == PLTrees::GROWING &&
            (!last || tree->getRemainingTime() > last->getRemainingTime()))
            last = tree;
    }
    if (last)
        callBack(last->getMetaModel()->getName() + " " + text("NOTIFICATION_READY_FOR_HARVEST"), last->getRemainingTime(), kObjectTree);
}

void PLNotificationManager::showMakerNotifications() {
    const auto makers = Ref<WTArray>::adopt(currentFarm() ? currentFarm()->getMakersR() : nullptr);
    for (std::size_t i = 0; makers && i < makers->count(); ++i) {
        const auto* maker = makers->getValueAtIndex<PLMaker>(i);
        const WTArray* queue = maker ? game()->getMakerOperationManager()->getMakerOperations(maker->getClientId()) : nullptr;
        const auto* operation = queue && queue->count() > 0 ? queue->getValueAtIndex<PLMakerOperationModel>(0) : nullptr;
        const std::int64_t left =
            operation && operation->getRecipe() ? PLUtil::getRemainingTime(maker->getStartTime(), operation->getDuration()) : 0;
        if (left <= 0) continue;
        // The phone shall tell it once.
        const Reminders all = listNotifications();
        const auto kept = std::ranges::find(all, PLMakerOperationManager::getReminderId(operation), &PLNotificationModel::getId);
        return callBack(PLMakerOperationManager::getReminderText(operation), left, kObjectMaker, kept == all.end() ? nullptr : *kept);
    }
}

void PLNotificationManager::showAnimalNotifications() {
    const auto* habitat =
        currentFarm() ? dynamic_cast<const PLUIHabitant*>(game()->getFarmManager()->getHabitantForAnimalType(COWS)) : nullptr;
    if (habitat) callBack(text("NOTIFICATION_ANIMALS_MISSING"), habitat->getProductionTime(), kObjectAnimal);
}

void PLNotificationManager::showDailyLoginNotification() {
    if (!tutorial()->isDone(kStepDailyLogin) || trainOrders()->isRuinIntroduced()) return;       // there is no wheel yet
    constexpr std::int64_t SOON = 30;
    const double days = static_cast<double>(now() - game()->getUserStats()->getDailyLoginUseTime()) / 86400.0;
    const auto left = static_cast<std::int64_t>(static_cast<float>((24 - days * 24) * 3600));
    callBack(text("NOTIFICATION_DAILY_SPIN_TEXT"), days >= 1 ? SOON : left, DAILY_SPIN);
}

void PLNotificationManager::showTrainArrivalNotification() {
    if (game()->getUser()->getLevel() > TRAIN_LEVEL)
        callBack(text("TEXT_NOTIFICATION_TRAIN_ARRIVED"), game()->getTrainOrdersManager()->getTrainArrivalTime(), kObjectTrain);
}
