// Characters and boards that the farm screen places itself: the daily bonus, the earn board, the event board, and
// the notices on mailbox and gift box.
#include "PLMainController.h"

#include "LayerPanZoom.h"
#include "PLControlLayer.h"
#include "PLDailyLoginManager.h"
#include "PLDailyLoginSpin.h"
#include "PLEarnCurrencyBoard.h"
#include "PLEventBoard.h"
#include "PLEventConfigBase.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLItemSaleModel.h"
#include "PLMailBoxManager.h"
#include "PLQuestManager.h"
#include "PLRacoon.h"
#include "PLSpecialItemsSaleManager.h"
#include "PLText.h"
#include "PLTrainOrdersManager.h"
#include "PLTutorialManager.h"
#include "PLTutorialRacoon.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VGRequestHandler.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <ctime>

namespace {

// Puts the extra characters and boards on the farm's map and keeps them in step with time, event
// and language. The daily check brings either the raccoon with his bubble or, during the train
// story, a guide at the station. What stands on the map is found again by its tag, so a refresh
// takes the old one away before adding a new one. For the event, a timer leads to the
// announcement, whose callback sets the timer for the end; after a pause both are dropped and set
// anew.
constexpr int CHARACTER_Z = 5452, TRAIN_CHARACTER_Z = 4234;
// Key of a stored flag, 0 or 1: setShowDelayedLoginSpin writes it and isDelayedLoginShown reads
// it, with 0 if it was never written.
constexpr const char* REMINDER = "isReminderShown";

std::tm localDate(std::int64_t time) {
    const auto seconds = static_cast<std::time_t>(time);
    std::tm date{};
    // localtime_r fills the caller's own struct. localtime would use a shared one, and the daily
    // check holds two dates at once.
    localtime_r(&seconds, &date);
    return date;
}

const char* bonusMessage() {
    return PLGameState::sharedGameState(true)->getDailyLoginManager()->GetIsFreeBonusAvailed() ? "DAILY_BONUS_MESSAGE_BUY" : "DAILY_BONUS_MESSAGE_FREE";
}

PLEventManagerBase* configuredEvent() {
    PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    // An event without a config counts as none, so callers may use getConfigBase() without a check
    // of their own.
    return event && event->getConfigBase() ? event : nullptr;
}

}

// The daily bonus

bool PLMainController::isDelayedLoginShown(double hours) const {
    // Needs both the stored flag and eight hours since the last use: with the flag set, 7.9 hours
    // are too few and 8 are enough.
    return WTUserDefaults::sharedInstance()->getIntForKey(REMINDER, 0) != 0 && hours >= 8;
}

void PLMainController::setShowDelayedLoginSpin(bool show) {
    WTUserDefaults::sharedInstance()->setKeyValue(REMINDER, show ? 1 : 0);
    WTUserDefaults::sharedInstance()->persist();
}

void PLMainController::checkandshowDailyLoginBonusOnForeground() {
    const PLGameState* state = PLGameState::sharedGameState(true);
    // Nothing is added before the tutorial's daily login step is done, nor on a visit.
    if (!state->getTutorialManager()->isDone(kStepDailyLogin) || state->getGameMode() == kModeVisiting) return;
    checkToAddDailyLoginRaccon();
    addAndShowEarnFreeCurrencyBoard();
    hud_->checkAndShowAdGameButton();
}

void PLMainController::checkToAddDailyLoginRaccon() {
    PLGameState* state = PLGameState::sharedGameState(true);
    PLTutorialManager* tutorial = state->getTutorialManager();
    PLTrainOrdersManager* train = state->getTrainOrdersManager();
    const bool trainStory = VGGameConfig::sharedInstance()->isDunmeadowReskin() && state->getUser()->getLevel() >= train->getTrainUnlockLevel();
    // Once the player's level reaches the train, the raccoon and the guide below both wait until
    // these two tutorial steps are done.
    if (trainStory && !(tutorial->isDone(kStepStationGuide) && tutorial->isDone(kStepStationRepair))) return;

    const std::int64_t now = VGGameLoader::sharedInstance()->getServerTime();
    PLUserState* stats = state->getUserStats();
    if (stats->getDailyLoginUseTime() > now) stats->setDailyLoginUseTime(now);      // the clock was set back: tomorrow brings a spin all the same
    const std::int64_t last = stats->getDailyLoginUseTime();
    // Full days as a fraction, free of the calendar: 36 hours are 129600 / 86400 = 1.5.
    const double days = static_cast<double>(now - last) / 86400;
    const std::tm today = localDate(now), before = localDate(last);
    // Each part of the date counts for itself.
    const bool free = today.tm_mon > before.tm_mon || today.tm_mday > before.tm_mday || today.tm_year > before.tm_year;
    // Who paid for a spin and left before he had it finds him there too.
    if (free || stats->getPaidSpins() > 0 || isDelayedLoginShown(days * 24)) {
        // A new date sets the reminder, any other reason clears it. With the flag set and the last
        // use at 9:00, a check at 18:00 the same day passes by its nine hours and clears the flag,
        // so a check at 19:00 no longer passes by the reminder.
        setShowDelayedLoginSpin(free);
        // Has to come before the label is made, since bonusMessage() reads this state to choose
        // between the free text and the one for buying.
        if (days >= 1 || free) state->getDailyLoginManager()->SetIsFreeBonusAvailed(false);
        // Counts hours, not dates: 47 hours after the last use leave the quest as it is, 48 reset
        // it.
        if (days >= 2) state->getQuestManager()->resetQuestState(kQuestWheelSpun);
        mapLayer_->removeChildByTag(kTagMapDailyBubble);
        mapLayer_->removeChildByTag(kTagMapDailyBonus);
        PLRacoon* character = PLRacoon::getInstance();
        // The bubble is made only if there is a character. If either is missing, the method ends
        // with both old ones already gone from the map.
        Sprite* bubble = character ? Sprite::create("tutorialDialogueBG.png") : nullptr;
        if (!bubble) return;
        character->setPositionByGridPoint({31, 20});
        mapLayer_->addChild(character, CHARACTER_Z, kTagMapDailyBonus);
        const auto [width, height] = bubble->getContentSize();
        // The font size follows the width of the bubble and is cut to a whole number: a width of
        // 250 gives 22.5, so 22.
        Label* label = Label::create(text(bonusMessage()), "Arial Rounded MT Bold.ttf", static_cast<float>(static_cast<int>(width * 0.09f)),
                                     {width * 0.8f, height * 0.8f}, Align::Center, Align::Center);
        label->setAnchorPoint({0.5f, 0.5f});
        label->enableStroke(WHITE, 1);
        label->setColor({102, 53, 0});
        label->setPosition({width * 0.54f, height * 0.5f});
        // The tag lets updateGridLabelLanguage find the label again inside the bubble.
        bubble->addChild(label, 0, kTagMapDailyBubbleLabel);
        bubble->setAnchorPoint({0, 0});
        // With its anchor in the corner, the bubble is shifted from the character by parts of its
        // unscaled size: 200 by 100 gives an offset of 14 and 12.
        bubble->setPosition(character->getPosition() + Point{width * 0.07f, height * 0.12f});
        bubble->setScale(0.6f);
        // Who comes back to the game may have the wheel before him.
        bubble->setVisible(!hud_ || std::ranges::none_of(hud_->getChildren(), [](const Ref<Node>& child) { return dynamic_cast<const PLDailyLoginSpin*>(child.get()); }));
        mapLayer_->addChild(bubble, CHARACTER_Z, kTagMapDailyBubble);
        return;
    }
    if (!trainStory) return;
    // The old guide goes first in any case, so he vanishes once no message fits or his step is
    // done.
    mapLayer_->removeChildByTag(kTagMapTutorialRacoon);
    const Node* station = mapLayer_->getChildByTag(kTagMapTrainStation);
    const int repair = train->getTrainRepairStatus();
    // Only the repair states 1, 2 and 4 have a text. With any other the message stays null and no
    // guide is made.
    const char* message = repair == 1 ? "TUTORIAL_TRAIN_ORDERS_INTRO_RACOON_REPAIR" : repair == 2 ? "TUTORIAL_TRAIN_ORDERS_INTRO_RACOON_REPAIRING"
                        : repair == 4 ? "TUTORIAL_TRAIN_ORDERS_INTRO_RACOON_TRAIN_CALLED" : nullptr;
    // The station is checked here because the guide's position is taken from it below.
    PLTutorialRacoon* guide = station && message && !tutorial->isDone(kStepStationSeen) ? PLTutorialRacoon::getInstance(text(message)) : nullptr;
    if (!guide) return;
    guide->setPosition(station->getPosition() + Point{100, 100});
    guide->setRotationY(180);
    mapLayer_->addChild(guide, TRAIN_CHARACTER_Z, kTagMapTutorialRacoon);
}

void PLMainController::addAndShowEarnFreeCurrencyBoard() {
    mapLayer_->removeChildByTag(kTagMapEarnBoard);
    PLEarnCurrencyBoard* board = PLEarnCurrencyBoard::getInstance();
    // Without a new board the map is left with none, as the old one has been removed.
    if (!board) return;
    board->setPositionByGridPoint({31, 5});
    mapLayer_->addChild(board, CHARACTER_Z, kTagMapEarnBoard);
}

void PLMainController::updateGridLabelLanguage() {
    const Node* bubble = mapLayer_->getChildByTag(kTagMapDailyBubble);
    // The bubble is on the map only while the bonus is offered, so a missing bubble or label is
    // passed over. The text is chosen anew, not just translated.
    if (auto* label = bubble ? bubble->getChildByTag<Label>(kTagMapDailyBubbleLabel) : nullptr) label->setString(text(bonusMessage()));
    if (auto* board = mapLayer_->getChildByTag<PLEarnCurrencyBoard>(kTagMapEarnBoard)) board->updateLabelText();
}

// Events

void PLMainController::scheduleEventUIUpdate(float) {
    constexpr int NOT_ANNOUNCED = -1, OVER = 5;
    PLEventManagerBase* event = configuredEvent();
    if (!event || PLGameState::sharedGameState(true)->getGameMode() == kModeVisiting) return;
    PLEventConfigBase* config = event->getConfigBase();
    // The cast drops the fraction and the lower bound keeps a time already past from becoming a
    // negative delay: 12.9 gives 12, -4 gives 0.
    const auto wholeSeconds = [](double seconds) { return static_cast<float>(std::max<std::int64_t>(0, static_cast<std::int64_t>(seconds))); };
    Scheduler* scheduler = Director::shared()->scheduler();
    if (config->getEventStatus() == NOT_ANNOUNCED && config->isAnnouncementAboutToCome()) {
        updateEventUIsOnEventEnd(0);
        scheduler->scheduleOnce(BIND(this, updateEventUIsOnAnnouncement), wholeSeconds(config->getRemainingTimeForEventAnnouncement()));
    } else if (config->getEventStatus() == OVER) {
        updateEventUIsOnEventEnd(0);
    } else {
        // Also taken when the event is not announced and its announcement is not near; the wait is
        // then for getRemainingTime() as well.
        scheduler->scheduleOnce(BIND(this, updateEventUIsOnEventEnd), wholeSeconds(config->getRemainingTime()));
    }
}

void PLMainController::updateEventUIsOnAnnouncement(float) {
    constexpr int ANNOUNCED = 6;
    PLEventManagerBase* event = configuredEvent();
    if (!event) return;
    if (eventBoard_) eventBoard_->setEventAd(event->getConfigBase()->getEventBannerImagePath());
    hud_->checkAndShowLeaderBoardButton();
    event->confirmEventModelStatusTo(ANNOUNCED);
    // Runs after the status is confirmed, since it branches on the status.
    scheduleEventUIUpdate(0);                         // now its end can be waited for
}

void PLMainController::updateEventUIsOnEventEnd(float) {
    if (eventBoard_) eventBoard_->hideEventAd();
    // The HUD may be null here, unlike in the announcement callback, which uses it unchecked.
    if (hud_) hud_->hideLeaderBoardButton();
}

void PLMainController::unscheduleEventSchedulers() {
    for (const char* key : {"updateEventUIsOnAnnouncement", "updateEventUIsOnEventEnd"}) Director::shared()->scheduler()->unschedule(this, key);
}

void PLMainController::renewEventAfterPause() {
    // Dropped before any early return, so a visit or a missing event leaves no old timer behind.
    unscheduleEventSchedulers();
    PLEventManagerBase* event = configuredEvent();
    if (!event || PLGameState::sharedGameState(true)->getGameMode() == kModeVisiting) return;
    if (event->getConfigBase()->getEventStatus() == kEventAnnounced) return updateEventUIsOnAnnouncement(0);
    updateEventBoardImageWithImagePath(event->getConfigBase()->getEventBannerImagePath());
    hud_->checkAndShowLeaderBoardButton();
    scheduleEventUIUpdate(0);
    // Reached only by an event that is not in the announced state; for an active one the model is
    // synced before the intro plays.
    if (!event->isCurrentEventActiveForUser()) return;
    event->syncEventModel();
    event->playIntro();
}

void PLMainController::updateEventBoardImageWithImagePath(const std::string& path) {
    PLEventManagerBase* event = configuredEvent();
    if (!event || !eventBoard_) return;
    const int status = event->getConfigBase()->getEventStatus();
    // Type 0 or any of these states hides the picture. The state 6 that the announcement callback
    // confirms is not among them, so the picture stays.
    const bool hidden = event->getCurrentEventType() == 0 || status == 5 || status == 3 || status == 4 || status == -1;
    if (hidden) eventBoard_->hideEventAd();
    else eventBoard_->setEventAd(path);
}

void PLMainController::updateEventWinnerTrophy(bool show) {
    if (eventBoard_) eventBoard_->setEventTrophy(show);
}

// Notices

void PLMainController::setVisibilityOfMailBoxBlinking() {
    const PLGameState* state = PLGameState::sharedGameState(true);
    // Narrower than the test for the gift box below: in any mode but the own farm the mailbox is
    // left as it is, neither started nor stopped.
    if (state->getGameMode() != kModeOwnFarm) return;
    PLItemSaleModel* sale = state->getSpecialItemsSaleManager()->checkAndGetActiveSaleItemData(false);
    if (sale && sale->isActive()) state->getNewsPaperManager()->showBlinkingSprite();
    else state->getNewsPaperManager()->hideBlinkingSprite();
}

void PLMainController::addNotificationIconOnGiftCatalog(float) {
    const PLGameState* state = PLGameState::sharedGameState(true);
    if (state->getGameMode() != kModeVisiting && state->getGiftManager()->isAnyNewGiftCard()) state->getGiftManager()->addBlinkingSpriteOnPosition();
}

void PLMainController::checkToUpdateFacebookIdOnServer(const std::string& facebookId) {
    // A request from an earlier call is invalidated and let go first, even if the id then proves
    // unchanged.
    if (request_) request_->invalidate();
    request_ = nullptr;
    PLUser* user = PLGameState::sharedGameState(true)->getUser();
    if (!user || user->getFacebookId() == facebookId) return;
    user->setFaceBookId(facebookId);
    const Ref<WTMap> body = makeRef<WTMap>();
    body->setString("facebook_id", facebookId);
    // Held in the member so that the request outlives this call and the next call can invalidate
    // it.
    request_ = makeRef<VGRequestHandler>(this, "user/" + user->getUserId() + "/fb/update", 1, kWTRequestMethodPost, false);
    request_->start(body);
}
