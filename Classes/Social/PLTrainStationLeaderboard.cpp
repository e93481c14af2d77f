/*
 * Puts a board for the train's leaderboard on the map and shows a fire on it while a train event
 * is active for the player. getInstance builds the board from its layout, which binds the sprite
 * and the fire through assignMember; the later steps use both, so they must follow the read. From
 * then on a repeating check switches the fire. A touch that hits the sprite is handed to press
 * with openLeaderBoard as the action.
 */
#include "PLTrainStationLeaderboard.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLLeaderBoardPopUp.h"
#include "PLPlayerLog.h"
#include "PLPlayerRankManager.h"
#include "PLPopUpManager.h"
#include "Settings.h"
#include "WTLog.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLTrainStationLeaderboard);

PLTrainStationLeaderboard* PLTrainStationLeaderboard::create() { return createObject<PLTrainStationLeaderboard>(); }
PLTrainStationLeaderboard::PLTrainStationLeaderboard() = default;
PLTrainStationLeaderboard::~PLTrainStationLeaderboard() = default;

// Reads the layout anew at each call, so each caller gets a board of its own, or null when the
// layout can't be read.
PLTrainStationLeaderboard* PLTrainStationLeaderboard::getInstance() {
    auto* board = LayoutReader().read<PLTrainStationLeaderboard>("LeaderBoard.ccbi");
    if (!board) return nullptr;
    board->setContentSize(board->board_->getContentSize());       // a tap makes it grow about its middle
    board->beginToGlow();
    // The scheduled check first fires after a second, so this call sets the fire right from the
    // start.
    board->checkAndDisplayFireAnim();
    board->schedule(BIND(board, checkAndDisplayFireAnim), 1);     // an event may begin or end while the game is away
    return board;
}

bool PLTrainStationLeaderboard::handleSingleTouchEvent(GridPoint cell, Point touch) {
    // False tells the caller that the touch missed the board and may be meant for something else.
    if (!Settings::isSpriteTouched(board_, touch, "stationLeaderboard.png")) return false;
    PLPlayerLog::tap(cell, "station's leaderboard");
    WTLog::log("\n LOG: ===== Train Leaderboard Touched:");
    press(BIND(this, openLeaderBoard));
    return true;
}

void PLTrainStationLeaderboard::openLeaderBoard() {
    if (!game()->getPopUpManager()->canAdd()) return;
    // The tab is chosen before the popup is built.
    if (isReskin()) game()->getPlayerRankManager()->setSelectedTab(kLeaderBoardFriends);
    game()->getPopUpManager()->open(PLLeaderBoardPopUp::getInstance(), kPopUpNoTag);
}

// The fire

void PLTrainStationLeaderboard::checkAndDisplayFireAnim() {
    const PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    // A missing event manager counts as no event, so the fire goes out.
    const bool burns = event && event->isCurrentEventActiveForUser() && event->getCurrentEventType() == kEventTrain;
    burns ? showFireAnim(0) : removeFireAnim(0);
}

void PLTrainStationLeaderboard::showFireAnim(float) { fire_->setVisible(true); }
void PLTrainStationLeaderboard::removeFireAnim(float) { fire_->setVisible(false); }

bool PLTrainStationLeaderboard::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"boardSp_", board_}, {"fireAnim_", fire_}});
}
