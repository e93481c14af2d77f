/*
 * Shows the event's board and turns taps on it into popups. Touches from the map and the layout's
 * buttons meet in press, which refuses, answers with a bubble, or plays a short animation.
 * openEvent or openRanks follows 0.3 seconds later and tests the conditions again, since the event
 * or the open popups may have changed meanwhile. busy_ spans that time, so a second tap does not
 * open a second popup.
 */
#include "PLEventBoard.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLEventConfigBase.h"
#include "PLEventLayer.h"
#include "PLEventLeaderBoardPopUp.h"
#include "PLEventLeaderboard.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPlayerLog.h"
#include "PLPlayerRankManager.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "Settings.h"
#include "engine/Director.h"
#include "engine/Menu.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"
#include "engine/TapMemory.h"

LAYOUT_CLASS(PLEventBoard);

namespace {

// This cell stands for the board in the log and for the bubble; setPositionByGridPoint does not
// read it.
constexpr GridPoint PLACE{38, 16};
constexpr Point RANKS{-231, 96};

PLEventManagerBase* configuredEvent() { return PLEventManagerContainer::getConfiguredEvent(); }

}

PLEventBoard* PLEventBoard::create() { return createObject<PLEventBoard>(); }
PLEventBoard::PLEventBoard() = default;
PLEventBoard::~PLEventBoard() = default;

PLEventBoard* PLEventBoard::getInstance(const std::string&) {
    auto* board = LayoutReader().read<PLEventBoard>("EventBoard.ccbi");
    if (!board) return nullptr;
    board->takeAnimationManager();
    board->setEventTrophy(game()->getPlayerRankManager()->isCurrentUserTopper());
    board->setAnchorPoint({0, 0.5f});
    // The ranks may be missing; pressAt and the bubble effect test for that.
    board->ranks_ = PLEventLeaderboard::getInstance();
    if (board->ranks_) {
        board->ranks_->setPosition(RANKS);
        board->addChild(board->ranks_);
    }
    return board;
}

void PLEventBoard::setEventAd(const std::string& picture) {
    // An empty name keeps the picture set before, and the ad is shown in either case.
    if (!picture.empty()) ad_->setPicture(picture);
    ad_->setVisible(true);
}

void PLEventBoard::hideEventAd() { ad_->setVisible(false); }
void PLEventBoard::refreshAdOnBoard() { ad_->setVisible(true); }
void PLEventBoard::setEventTrophy(bool show) { trophy_->setVisible(show); }
void PLEventBoard::setPositionByGridPoint(GridPoint cell) { setPosition(Settings::getPositionAt(cell)); }

// Taps

bool PLEventBoard::handleSingleTouchEvent(GridPoint, Point touch) {
    // The cell is ignored, as the board stands beyond the grid. The area is centred on the node
    // and begins 27 below its origin: a picture 200 wide takes x from -100 to 100.
    const Size size = picture_->getContentSize();
    return Rect{{-size.width / 2, -27}, size}.contains(convertToNodeSpace(touch));
}

void PLEventBoard::pressAt(Point touch) { press(ranks_ && ranks_->isDrawnAt(touch)); }
void PLEventBoard::menuPressed() { press(false); }
void PLEventBoard::leaderBoardPressed() { press(true); }

void PLEventBoard::press(bool ranks) {
    PLPlayerLog::tap(PLACE, ranks ? "event's leaderboard" : "event board");     // its buttons take the finger before the map does
    hud()->checkAndShowLeaderBoardButton();
    // Away from home the event stays closed, while the ranks may still open.
    if ((!ranks && !isAtHome()) || busy_ || tutorial()->refusesTap()) return;
    const PLEventManagerBase* event = configuredEvent();
    // With no event configured the tap goes on, and PLEventLayer then shows its message for a
    // finished event.
    if (event && !event->isEventValidForUser()) {
        return farm()->addUrgentBubbleLabel(
            text("FEATURE_UNLOCK_AT_LEVEL") + std::to_string(event->getConfigBase()->getLevelRequired()), Settings::getPositionAt(PLACE));
    }
    busy_ = true;
    tapSound();
    ranks ? applyBubbleEffectForLeaderBoard() : applyBubbleEffectForEventBoard();
}

void PLEventBoard::applyBubbleEffectForEventBoard() {
    playAnimation("eventBoardClicked");
    Director::shared()->scheduler()->scheduleOnce(BIND(this, openEvent), 0.3f);
}

void PLEventBoard::applyBubbleEffectForLeaderBoard() {
    if (ranks_) ranks_->playAnimation("leaderBoardClicked");
    Director::shared()->scheduler()->scheduleOnce(BIND(this, openRanks), 0.3f);
}

void PLEventBoard::openEvent() {
    // Cleared ahead of the returns below, or a refused popup would leave the board deaf to later
    // taps.
    busy_ = false;
    const LateAnswer toTheTap;
    PLPopUpManager* popUps = game()->getPopUpManager();
    if (!popUps->canAdd()) return;
    PLEventManagerBase* event = configuredEvent();
    if (event && !event->isEventValidForUser()) return;
    PLEventLayer* layer = PLEventLayer::getInstance(event);
    // The popup also opens without an event, but then there is no countdown and no log entry.
    if (!popUps->open(layer, kPopUpNoTag) || !event) return;
    const kPLEventStatus status = event->getConfigBase()->getEventStatus();
    if (status == kEventJoined || status == kEventRunning || status == kEventAnnounced) layer->startEventTimer();
    if (event->isCurrentEventRunning()) event->logEventAnalyticsForLogType(kEventLogOpened, "EVENTBOARDUI");
}

void PLEventBoard::openRanks() {
    busy_ = false;
    const LateAnswer toTheTap;
    PLPopUpManager* popUps = game()->getPopUpManager();
    PLEventManagerBase* event = configuredEvent();
    if (!popUps->canAdd() || (event && !event->isEventValidForUser())) return;
    popUps->open(PLEventLeaderBoardPopUp::getInstance(), kPopUpNoTag);
    if (event && event->isCurrentEventRunning()) event->logEventAnalyticsForLogType(kEventLogOpened, "EVENTLEADERBOARDUI");
}

bool PLEventBoard::assignMember(Object* target, const char* name, Node* node) {
    // The names on the left must be those of the layout. ad_, trophy_ and picture_ are used
    // without a null test, so the layout has to provide them.
    return bindMembers(this, target, name, node, {
        {"mainNode_", main_}, {"eventBoardMenu_", eventMenu_}, {"leaderBoardMenu_", ranksMenu_}, {"eventBoardMenuItem_", eventItem_},
        {"leaderBoardMenuItem_", ranksItem_}, {"eventBoardBaseMenuItem_", eventBaseItem_}, {"eventAd_", ad_}, {"trophy_", trophy_},
        {"eventBoardImage_", picture_}, {"marbleStar_", star_}});
}

MenuHandler PLEventBoard::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"menuPressed:", BIND(this, menuPressed)}, {"leaderBoardPressed:", BIND(this, leaderBoardPressed)}});
}
