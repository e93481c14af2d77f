/*
 * Posts the own game only when the last post is old enough, so callers may ask often; reminders
 * use the same gate with a pause of 0.
 */
#include "PLPostTimes.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLNotificationManager.h"
#include "PLPromptManager.h"
#include "VGGameLoader.h"
#include "engine/Clock.h"

void PLPostTimes::post(double pause) {
    if (!PLPromptManager::isOwnFarmShown() || VGGameLoader::sharedInstance()->isClockMoved()) return;
    PLGameStateHandler* saver = game()->getGameStateHandler();
    const double age = Clock::monotonic() - saver->getLastPostTime();
    if (age < pause) return;
    // With a last post 30 seconds old the mark stays, from 60 on it goes.
    if (age >= AFTER_A_RETURN) saver->setPostInProgress(false);
    saver->postGameStateToServer();
}

void PLPostTimes::postReminders() {
    if (PLNotificationManager::sharedNotificationManager(true)->isWaitingForPost()) post(0);
}
