/*
 * Builds the farm's free-gems board from its layout and turns a tap on it into a request for a
 * rewarded video. getInstance reads the layout, which fills board_ and text_ through assignMember,
 * and only then sizes, labels and places the node. A tap goes from handleSingleTouchEvent to
 * press, which is handed showRewardedVideo to run.
 */
#include "PLEarnCurrencyBoard.h"

#include "Game.h"
#include "PLAdsManager.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLText.h"
#include "Settings.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLEarnCurrencyBoard);

PLEarnCurrencyBoard* PLEarnCurrencyBoard::create() { return createObject<PLEarnCurrencyBoard>(); }
PLEarnCurrencyBoard::PLEarnCurrencyBoard() = default;
PLEarnCurrencyBoard::~PLEarnCurrencyBoard() = default;

PLEarnCurrencyBoard* PLEarnCurrencyBoard::getInstance() {
    auto* board = LayoutReader().read<PLEarnCurrencyBoard>("PLEarnCurrencyBoard.ccbi");
    if (!board) return nullptr;
    board->setContentSize(board->board_->getContentSize());       // a tap makes it grow about its middle
    board->beginToGlow();
    board->updateLabelText();
    board->setPosition({1329, 330});
    return board;
}

void PLEarnCurrencyBoard::setPositionByGridPoint(GridPoint cell) { setPosition(Settings::getPositionAt(cell)); }

void PLEarnCurrencyBoard::updateLabelText() { text_->setString(text("TEXT_FREE_GEMS_TWO_LINE")); }

// True means that the board took the tap, so the caller can pass a missed one on. The cell is
// ignored; only the touched point counts.
bool PLEarnCurrencyBoard::handleSingleTouchEvent(GridPoint, Point touch) {
    if (!Settings::isOnOrBeside(this, board_, touch)) return false;
    press(BIND(this, showRewardedVideo));
    return true;
}

void PLEarnCurrencyBoard::showRewardedVideo() {
    tapSound();
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Event ShowRewardedVideoBoard");
    // No delegate goes along, unlike in the popup: the kind of video is all that the ads manager
    // learns here.
    PLAdsManager::sharedInstance()->showRewardedVideo(kRewardedVideoGems);
}

bool PLEarnCurrencyBoard::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"boardSp_", board_}, {"freeGemsLbl", text_}});
}
