// The timed event on the farm: its board, the HUD's button for its ranks, and the timers that change both.
#include "PLMainController.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLEventBoard.h"
#include "PLEventConfigBase.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <cmath>

// Shows and hides the event's board picture and its rank button as the event moves on.
// scheduleEventUIUpdate sets one timer at most, for the announcement or for the end; the
// announcement callback runs it again to wait for the end. renewEventAfterPause drops both timers
// and starts over from the present status.
static PLEventManagerBase* configuredEvent() { return PLEventManagerContainer::getConfiguredEvent(); }

PLEventBoard* PLMainController::getEventBoard() const { return eventBoard_; }
void PLMainController::setEventBoard(PLEventBoard* board) { eventBoard_ = board; }

void PLMainController::scheduleEventUIUpdate(float) {
    PLEventManagerBase* event = configuredEvent();
    if (!event || isVisiting()) return;
    PLEventConfigBase* config = event->getConfigBase();
    // Cuts off the fraction and lifts a negative time to zero: 90.7 gives 90, and -3 gives 0.
    const auto wholeSeconds = [](double seconds) { return static_cast<float>(std::max(0.0, std::trunc(seconds))); };
    if (config->getEventStatus() == kEventNotAnnounced && config->isAnnouncementAboutToCome()) {
        // Until the announcement comes, neither picture nor button may be seen.
        updateEventUIsOnEventEnd(0);
        timers()->scheduleOnce(BIND(this, updateEventUIsOnAnnouncement), wholeSeconds(config->getRemainingTimeForEventAnnouncement()));
    } else if (config->getEventStatus() == kEventOver) {
        updateEventUIsOnEventEnd(0);
    } else {
        timers()->scheduleOnce(BIND(this, updateEventUIsOnEventEnd), wholeSeconds(config->getRemainingTime()));
    }
}

void PLMainController::updateEventUIsOnAnnouncement(float) {
    PLEventManagerBase* event = configuredEvent();
    if (!event) return;
    if (eventBoard_) eventBoard_->setEventAd(event->getConfigBase()->getEventBannerImagePath());
    hud_->checkAndShowLeaderBoardButton();
    // Confirmed before the call below, because that one reads the event's status to choose its
    // timer.
    event->confirmEventModelStatusTo(kEventAnnounced);
    scheduleEventUIUpdate(0);                         // now its end can be waited for
}

void PLMainController::updateEventUIsOnEventEnd(float) {
    if (eventBoard_) eventBoard_->hideEventAd();
    if (hud_) hud_->hideLeaderBoardButton();
}

void PLMainController::unscheduleEventSchedulers() {
    // The keys spell the names of the methods bound above, so a renamed method needs its string
    // changed too.
    for (const char* key : {"updateEventUIsOnAnnouncement", "updateEventUIsOnEventEnd"}) timers()->unschedule(this, key);
}

void PLMainController::renewEventAfterPause() {
    unscheduleEventSchedulers();
    PLEventManagerBase* event = configuredEvent();
    if (!event || isVisiting()) return;
    // The announcement callback sets picture, button and next timer itself, so nothing below is
    // needed.
    if (event->getConfigBase()->getEventStatus() == kEventAnnounced) return updateEventUIsOnAnnouncement(0);
    updateEventBoardImageWithImagePath(event->getConfigBase()->getEventBannerImagePath());
    hud_->checkAndShowLeaderBoardButton();
    scheduleEventUIUpdate(0);
}

void PLMainController::updateEventBoardImageWithImagePath(const std::string& path) {
    PLEventManagerBase* event = configuredEvent();
    if (!event || !eventBoard_) return;
    const kPLEventStatus status = event->getConfigBase()->getEventStatus();
    // Only an announced or running event of a real type shows its picture; in other states the
    // path is ignored.
    const bool shown = event->getCurrentEventType() != kEventNone && (status == kEventAnnounced || status == kEventRunning);
    if (shown) eventBoard_->setEventAd(path);
    else eventBoard_->hideEventAd();
}

void PLMainController::updateEventWinnerTrophy(bool show) {
    if (eventBoard_) eventBoard_->setEventTrophy(show);
}
