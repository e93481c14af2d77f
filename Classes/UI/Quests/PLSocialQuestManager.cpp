/*
 * Compares the watched achievements before and after a visit. initializeMapBeforeNeighbourVisit
 * notes in pending_ those still in progress; the repeated check later takes them out and announces
 * those whose stage has been reached since.
 */
#include "PLSocialQuestManager.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLPopUpTag.h"
#include "PLQuestManager.h"
#include "VGObject.h"
#include "engine/Director.h"

static constexpr const char* WATCHED[] = {"2_3_16", "2_3_18", "2_3_21"};

void PLSocialQuestManager::initializeMapBeforeNeighbourVisit() {
    pending_.clear();
    const PLQuestManager* quests = game()->getQuestManager();
    for (const char* key : WATCHED) {
        const PLQuestModel* record = quests->getModelForKey(key);
        // A goal without a record is open too, provided the game knows an object by that key.
        if (record ? record->getStatus() == kQuestInProgress : VGObject::getObjectForKey(key) != nullptr) pending_.insert(key);
    }
}

void PLSocialQuestManager::checkAndShowAcheivementNotification(float) {
    if (pending_.empty()) return Director::shared()->scheduler()->unschedule(this, "checkAndShowAcheivementNotification");
    const PLControlLayer* hud = PLControlLayer::sharedControlLayer(false);
    // While a banner is up nothing leaves pending_, so the next one waits its turn.
    if (hud && hud->getChildByTag(kPopUpAchievementBanner)) return;
    PLQuestManager* quests = game()->getQuestManager();
    for (const char* key : WATCHED) {
        // Each noted key is taken out whether or not its stage was reached. The return below ends
        // the call after one banner; the remaining keys stay for the next call.
        if (pending_.erase(key) == 0) continue;
        const PLQuestModel* record = quests->getModelForKey(key);
        if (record && record->getStatus() == kQuestStageReached) return quests->showAchievementStatusPopUp(record);
    }
}
