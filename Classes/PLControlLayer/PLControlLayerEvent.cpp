// The timed event on the HUD: its button, and the countdown from the announcement to the start.
#include "Game.h"
#include "PLControlLayer.h"

#include "PLEventConfigBase.h"
#include "PLEventLayer.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLHudElements.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "PLUtil.h"

namespace {

// Keeps the event's button and countdown on the HUD in step with the configured event.
// checkAndShowLeaderBoardButton hides both and builds them up again from the event's state.
// scheduleEventAnnouncementTimer writes the time left and starts a tick of one second, which runs
// until the start is reached, then confirms the event as joined and asks for a prompt. The event
// is fetched anew at each step and not kept, so each step copes with there being none.
PLEventManagerBase* configuredEvent() { return PLEventManagerContainer::getConfiguredEvent(); }
void showTimeToEvent(Label* label, double left) {
    label->setString(PLUtil::getSingleLetterColonFormattedTime(static_cast<std::int64_t>(left)));
}

}

void PLControlLayer::showLeaderBoardButton() {
    hud_->leaderBoardButton.show(true);
    hud_->leaderBoardButton.enable(true);
}

void PLControlLayer::hideLeaderBoardButton() {
    hud_->leaderBoardButton.show(false);
    hud_->leaderBoardButton.enable(false);
}

void PLControlLayer::showEventTimer() { hud_->eventTimerBg.show(true); }
void PLControlLayer::hideEventTimer() { hud_->eventTimerBg.show(false); }

void PLControlLayer::checkAndShowLeaderBoardButton() {
    hideEventTimer();
    hideLeaderBoardButton();
    PLEventManagerBase* event = configuredEvent();
    if (!event || isVisiting()) return;
    // Stands before the test for the reskin, because the countdown runs also where the button is
    // not shown.
    scheduleEventAnnouncementTimer();
    if (isReskin() && (event->canShowAnnouncement() || event->isCurrentEventActiveForUser())) showLeaderBoardButton();
}

// Counts down to the start, also where the HUD does not show it: whoever plays at that moment is greeted.
void PLControlLayer::scheduleEventAnnouncementTimer() {
    // The earlier tick goes first, so repeated calls leave one at most, and none once there is
    // nothing to announce.
    unschedule("eventAnnouncementTick");
    hideEventTimer();
    const PLEventManagerBase* event = configuredEvent();
    if (!event || !event->canShowAnnouncement()) return;
    showTimeToEvent(hud_->eventTimeLbl, event->getConfigBase()->getRemainingTimeForEventStart());
    if (isReskin()) showEventTimer();
    schedule(BIND(this, eventAnnouncementTick), 1);
}

void PLControlLayer::eventAnnouncementTick() {
    PLEventManagerBase* event = configuredEvent();
    // Without an event the time left counts as 0, so the tick goes on to the cleaning up and ends
    // itself.
    const double left = event ? event->getConfigBase()->getRemainingTimeForEventStart() : 0;
    if (left > 0) return showTimeToEvent(hud_->eventTimeLbl, left);
    unschedule("eventAnnouncementTick");
    hideEventTimer();
    if (!event) return;
    event->confirmEventModelStatusTo(kEventJoined);
    game()->getPromptManager()->ask();                // for its greeting
}

void PLControlLayer::leaderBoardButtonClicked() {
    checkAndShowLeaderBoardButton();
    PLPopUpManager* popUps = game()->getPopUpManager();
    PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    if (!popUps->canAdd() || !event) return;
    PLEventLayer* layer = PLEventLayer::getInstance(event);
    // Only a layer that was really opened gets its timer and its entry in the log.
    if (!popUps->open(layer, kPopUpNoTag)) return;
    layer->startEventTimer();
    event->logEventAnalyticsForLogType(kEventLogOpened, "EVENTBUTTONMAINUI");
}
