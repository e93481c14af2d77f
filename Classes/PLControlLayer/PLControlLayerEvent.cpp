// The timed event on the HUD: its button, and the countdown from the announcement to the start.
#include "PLControlLayer.h"

#include "PLEventConfigBase.h"
#include "PLEventLayer.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLUtil.h"
#include "VGGameConfig.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

namespace {

PLEventManagerBase* configuredEvent() {
    PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    return event && event->getConfigBase() ? event : nullptr;
}
bool showsEvents() { return VGGameConfig::sharedInstance()->isDunmeadowReskin(); }

}

void PLControlLayer::showLeaderBoardButton() {
    leaderBoardButton_->setVisible(true);
    leaderBoardButton_->setEnabled(true);
}

void PLControlLayer::hideLeaderBoardButton() {
    leaderBoardButton_->setVisible(false);
    leaderBoardButton_->setEnabled(false);
}

void PLControlLayer::showEventTimer() {
    eventTimeLbl_->setVisible(true);
    eventTimerBg_->setVisible(true);
}

void PLControlLayer::hideEventTimer() {
    eventTimeLbl_->setVisible(false);
    eventTimerBg_->setVisible(false);
}

void PLControlLayer::checkAndShowLeaderBoardButton() {
    hideEventTimer();
    hideLeaderBoardButton();
    PLEventManagerBase* event = configuredEvent();
    if (!event || isVisiting()) return;
    scheduleEventAnnouncementTimer();
    if (showsEvents() && !shopOpen_ && (event->canShowAnnouncement() || event->isCurrentEventActiveForUser())) showLeaderBoardButton();
}

// Counts down to the start, also where the HUD does not show it: whoever plays at that moment is greeted.
void PLControlLayer::scheduleEventAnnouncementTimer() {
    unschedule("eventAnnouncementTick");
    hideEventTimer();
    const PLEventManagerBase* event = configuredEvent();
    if (!event || !event->canShowAnnouncement()) return;
    eventTimeLbl_->setString(PLUtil::getSingleLetterColonFormattedTime(static_cast<std::int64_t>(event->getConfigBase()->getRemainingTimeForEventStart())));
    if (showsEvents() && !shopOpen_) showEventTimer();
    schedule(BIND(this, eventAnnouncementTick), 1);
}

void PLControlLayer::eventAnnouncementTick() {
    PLEventManagerBase* event = configuredEvent();
    const double left = event ? event->getConfigBase()->getRemainingTimeForEventStart() : 0;
    if (left > 0) return eventTimeLbl_->setString(PLUtil::getSingleLetterColonFormattedTime(static_cast<std::int64_t>(left)));
    unschedule("eventAnnouncementTick");
    hideEventTimer();
    if (!event) return;
    event->confirmEventModelStatusTo(kEventJoined);
    event->playIntro();
}

void PLControlLayer::leaderBoardButtonClicked() {
    checkAndShowLeaderBoardButton();
    PLPopUpManager* popUps = PLGameState::sharedGameState(true)->getPopUpManager();
    PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    if (!popUps->canAdd() || !event) return;
    PLEventLayer* layer = PLEventLayer::getInstance(event);
    if (!popUps->open(layer, kPopUpNoTag)) return;
    layer->startEventTimer();
    event->logEventAnalyticsForLogType(kEventLogOpened, "EVENTBUTTONMAINUI");
}
