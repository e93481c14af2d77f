// The reminders of the farm: what is ready, who waits, what is free. They tell of the player's own farm, also while he visits another.
#include "Game.h"
#include "PLNotificationManager.h"

#include "PLDailyLoginManager.h"
#include "PLDailyLoginSpin.h"
#include "PLDeltaManager.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLHabitant.h"
#include "PLMaker.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOperationModel.h"
#include "PLNotificationModel.h"
#include "PLPllowPatch.h"
#include "PLText.h"
#include "PLTrainOrdersManager.h"
#include "PLTrees.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGHabitantProduct.h"
#include "PLVGOperationProduct.h"
#include "PLVGTreeProduct.h"
#include "WTArray.h"
#include "WTLocalNotificationWrapper.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Clock.h"

#include <algorithm>
#include <vector>

namespace {

constexpr int COME_BACK_ID = 7777, ANIMALS_ID = 3333;
constexpr std::int64_t WEEK = 604800;
constexpr int COWS = 2, TRAIN_LEVEL = 16;
constexpr auto DAILY_SPIN = static_cast<pl_kObjectType>(51);
constexpr const char* FARM_IDS = "farmNotificationIds";

const PLFarm* currentFarm() { return game()->getFarmManager() ? game()->getFarmManager()->getCurrentFarm() : nullptr; }

// What the player has at home, as it is in play: on a visit the managers hold the neighbour's things.
const WTMap* ownGame() { return mapIn(PLDeltaManager::sharedDeltaManager(true)->getDocument(), "data"); }

template <class T> std::vector<Ref<T>> ownObjects(const char* section) {
    std::vector<Ref<T>> all;
    const WTArray* saved = listIn(mapIn(ownGame(), "grid_objs"), section);
    for (std::size_t i = 0; saved && i < saved->count(); ++i)
        if (const Ref<T> one = makeRef<T>(); one->populate(saved->getValueAtIndex<WTMap>(i))) all.push_back(one);
    return all;
}

}

std::string PLNotificationManager::getSentence(const std::string& what, std::string_view key) {
    const std::string said = text(key);
    return what + (said.starts_with(':') ? "\u00a0" : " ") + said;
}

void PLNotificationManager::scheduleLongDurationNotifications() {
    const Ref<PLNotificationModel> comeBack =
        makeRef<PLNotificationModel>("", text("NOTIFICATION_COME_BACK_AND_PLAY"), WEEK, Clock::now(), 0, COME_BACK_ID, kObjectNone);
    adjustNotificationWithTimeWindow(comeBack);
    scheduleNotification(comeBack);
    reviewMakerNotifications();
    showCropNotification();
    showTreenNotifications();
    showMakerNotifications();
    showAnimalNotifications();
    showDailyLoginNotification();
    showTrainArrivalNotification();
}

void PLNotificationManager::unScheduleLongDurationNotifications() {
    for (const Ref<PLNotificationModel>& reminder : listNotifications()) unScheduleNotification(reminder);
    WTLocalNotificationWrapper::cancelAllLocalNotifications();
    onPhone_.clear();
    for (const int id : {ANIMALS_ID, COME_BACK_ID}) WTLocalNotificationWrapper::cancelLocalNotification(id);
    WTUserDefaults::sharedInstance()->setKeyValue(FARM_IDS, "");
    forgetUnheardSpinCall();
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
    forgetUnheardSpinCall();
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

// What grows is announced when all of it is ripe. Fields and trees answer no tap before the first lessons are over.
void PLNotificationManager::showCropNotification() {
    if (tutorial()->isTutorialActive()) return;
    std::int64_t longest = 0;
    for (const Ref<PLPllowPatch>& patch : ownObjects<PLPllowPatch>("patches"))
        if (patch->getHarvestTime() != 0) longest = std::max(longest, patch->getRemainingTime());
    callBack(getSentence(text("Crop"), "NOTIFICATION_READY_FOR_HARVEST"), longest, kObjectCrop);
}

void PLNotificationManager::showTreenNotifications() {
    if (tutorial()->isTutorialActive()) return;
    Ref<PLTrees> last;
    for (const Ref<PLTrees>& tree : ownObjects<PLTrees>("trees"))
        if (tree->getMetaModel() && tree->getState() == PLTrees::GROWING && (!last || tree->getRemainingTime() > last->getRemainingTime()))
            last = tree;
    if (last)
        callBack(getSentence(last->getMetaModel()->getName(), "NOTIFICATION_READY_FOR_HARVEST"), last->getRemainingTime(), kObjectTree);
}

// The next thing that the first busy maker has ready. While the player is elsewhere, what is made by now stands in its queue still.
void PLNotificationManager::showMakerNotifications() {
    const Ref<PLMakerOperationManager> queues = makeRef<PLMakerOperationManager>();
    queues->loadArrayFromServer(listIn(ownGame(), "maker_operations"));
    for (const Ref<PLMaker>& maker : ownObjects<PLMaker>("makers")) {
        const WTArray* queue = queues->getMakerOperations(maker->getClientId());
        std::int64_t takes = 0;
        for (std::size_t i = 0; queue && i < queue->count(); ++i) {
            const auto* operation = queue->getValueAtIndex<PLMakerOperationModel>(i);
            takes += operation->getDuration();
            const std::int64_t left = operation->getRecipe() ? PLUtil::getRemainingTime(maker->getStartTime(), takes) : 0;
            if (left <= 0) continue;
            // The phone shall tell it once.
            const Reminders all = listNotifications();
            const auto kept = std::ranges::find(all, PLMakerOperationManager::getReminderId(operation), &PLNotificationModel::getId);
            return callBack(PLMakerOperationManager::getReminderText(operation), left, kObjectMaker, kept == all.end() ? nullptr : *kept);
        }
    }
}

void PLNotificationManager::showAnimalNotifications() {
    for (const Ref<PLHabitant>& habitat : ownObjects<PLHabitant>("habitats"))
        if (const PLVGHabitantProduct* kind = habitat->getMetaModel(); kind && kind->getAnimalType() == COWS)
            return callBack(text("NOTIFICATION_ANIMALS_MISSING"), kind->getProductionTime(), kObjectAnimal);
}

// Each day has a spin of its own, which calls once, and nobody who is at the wheel with it.
void PLNotificationManager::showDailyLoginNotification() {
    if (!tutorial()->isDone(kStepDailyLogin) || trainOrders()->isRuinIntroduced()) return;       // there is no wheel yet
    constexpr std::int64_t SOON = 30;
    const PLDailyLoginManager* spins = game()->getDailyLoginManager();
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    const std::int64_t rang = settings->getLongForKey(SPIN_CALL, 0);
    const double days = spins->getDaysSinceSpin();
    if (days >= 1 && isPast(rang) && !PLDailyLoginManager::isNewDateSince(rang)) return;
    if (PLDailyLoginSpin::isOpen() && !spins->GetIsFreeBonusAvailed()) return;
    const std::int64_t wait = days >= 1 ? SOON : static_cast<std::int64_t>(static_cast<float>((24 - days * 24) * 3600));
    if (wait <= 0) return;
    settings->setKeyValue(SPIN_CALL, now() + wait);
    callBack(text("NOTIFICATION_DAILY_SPIN_TEXT"), wait, DAILY_SPIN);
}

// He was back before it rang.
void PLNotificationManager::forgetUnheardSpinCall() {
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    if (!isPast(settings->getLongForKey(SPIN_CALL, 0))) settings->setKeyValue(SPIN_CALL, 0);
}

void PLNotificationManager::showTrainArrivalNotification() {
    if (playerLevel() <= TRAIN_LEVEL) return;
    const Ref<PLTrainOrdersManager> own = makeRef<PLTrainOrdersManager>();
    if (WTMap* train = mapIn(ownGame(), "train")) own->populateTrainModel(train);
    callBack(text("TEXT_NOTIFICATION_TRAIN_ARRIVED"), own->getTrainArrivalTime(), kObjectTrain);
}
