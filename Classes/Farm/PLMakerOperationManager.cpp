/*
 * Adds work to a maker's queue and plans the reminder for the moment it is made. That moment is
 * the sum of what stands in the queue, with the first operation measured from the maker's start
 * time, which is looked up on the current farm. The reminder's id joins maker and operation, so
 * findOperation can lead from a reminder back to its queue entry.
 */
#include "PLMakerOperationManager.h"

#include "Game.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLMaker.h"
#include "PLMakerOperationModel.h"
#include "PLNotificationManager.h"
#include "PLNotificationModel.h"
#include "PLUtil.h"
#include "PLVGOperationProduct.h"
#include "WTArray.h"
#include "engine/Clock.h"

static std::int64_t startOf(const std::string& makerCid) {
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    const Ref<WTArray> makers = Ref<WTArray>::adopt(farm ? farm->getMakersR() : nullptr);
    for (std::size_t i = 0; makers && i < makers->count(); ++i)
        if (const auto* maker = makers->getValueAtIndex<PLMaker>(i); maker && maker->getClientId() == makerCid)
            return maker->getStartTime();
    // Also the answer when there is no farm or the maker does not stand on it.
    return 0;
}

std::string PLMakerOperationManager::getReminderId(const PLMakerOperationModel* operation) {
    return operation->getMakerId() + "|" + operation->getClientId();
}

std::string PLMakerOperationManager::getReminderText(const PLMakerOperationModel* operation) {
    // Uses the recipe unchecked; callers must make sure that there is one.
    return PLNotificationManager::getSentence(operation->getRecipe()->getName(), "NOTIFICATION_IS_READY_TEXT");
}

const PLMakerOperationModel* PLMakerOperationManager::findOperation(const std::string& reminderId) const {
    // "m1|op7" leads to the queue of "m1", where the whole id is compared. The cut is at the first
    // bar, so maker ids must not contain one.
    const WTArray* queue = getMakerOperations(reminderId.substr(0, reminderId.find('|')));
    for (std::size_t i = 0; queue && i < queue->count(); ++i)
        if (const auto* operation = queue->getValueAtIndex<PLMakerOperationModel>(i);
            operation->getRecipe() && getReminderId(operation) == reminderId)
            return operation;
    return nullptr;
}

std::int64_t PLMakerOperationManager::getRemainingTime(const std::string& makerCid) const {
    const WTArray* queue = getMakerOperations(makerCid);
    std::int64_t total = 0;
    for (std::size_t i = 0; queue && i < queue->count(); ++i) {
        const std::int64_t duration = queue->getValueAtIndex<PLMakerOperationModel>(i)->getDuration();
        // Only the first operation is under way; the others still need their full time. With 40
        // seconds left on the first and 30 and 10 behind it, the total is 80.
        total += i == 0 ? PLUtil::getRemainingTime(startOf(makerCid), duration) : duration;
    }
    return total;
}

void PLMakerOperationManager::addSlotOperation(PLMakerOperationModel* operation, bool withReminder) {
    // Comes before the reminder, so that the remaining time below includes this operation. The
    // flag also decides whether the addition is recorded as a change.
    append(operation, withReminder);
    if (!withReminder || !operation->getRecipe()) return;
    PLNotificationManager* reminders = PLNotificationManager::sharedNotificationManager(true);
    reminders->addNotification(makeRef<PLNotificationModel>(getReminderId(operation), getReminderText(operation),
        getRemainingTime(operation->getMakerId()), Clock::now(), operation->getDuration(), reminders->generateNotificationId(),
        kObjectMaker));
}
