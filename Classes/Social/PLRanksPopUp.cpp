/*
 * Runs what the leaderboards share. A derived popup calls setUpRanks once its layout is bound, and
 * showRanks to take the selected board's list into shown_, from which the table reads its count,
 * rows and keys. A tap goes from ccTouchEnded to tableCellRowTouched, which keeps at most one row
 * in selected_ with its visit button showing. Beside this a timer updates the countdown each
 * second, and when the event is over it stops and leaves the display to updateEventUISettings.
 */
#include "PLRanksPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomTableView.h"
#include "PLEventConfigBase.h"
#include "PLEventConfigManager.h"
#include "PLEventDetailPopUp.h"
#include "PLGameState.h"
#include "PLNeighborVisitManager.h"
#include "PLPlayerRankModel.h"
#include "PLPopUpManager.h"
#include "PLRanksCell.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Touch.h"

#include <utility>

namespace {

constexpr float SCROLL_FROM = 40;                     // points; here a tap may move further than in other lists
constexpr std::int64_t LAST_DAY = 24 * 60 * 60;
constexpr Color3 RED{255, 0, 0};

std::string filled(const char* key, const std::string& value) { return WTLocaleManager::sharedInstance()->getValueForKey(key, {value}); }

}

PLRanksPopUp::PLRanksPopUp() = default;

PLRanksPopUp::~PLRanksPopUp() {
    // There may be no game state any more when the popup goes, hence the request that creates none
    // and the check.
    if (const PLGameState* state = PLGameState::sharedGameState(false)) state->getPlayerRankManager()->forget(this);
}

PLPlayerRankManager* PLRanksPopUp::ranks() { return game()->getPlayerRankManager(); }

void PLRanksPopUp::setUpRanks(std::initializer_list<Menu*> menus) {
    // The layout's own colour is kept before the countdown can turn the text red; updateEventTimer
    // and showEventEnd go back to it.
    timeColor_ = time_->getColor();
    noRanks_->setString(text("LOADING"));
    setUp(background_, menus);
    tapSound();
}

// The list

void PLRanksPopUp::showRanks() {
    const kGLeaderBoardTabType tab = ranks()->getSelectedTab();
    shown_ = ranks()->getRankArray(tab);
    const bool any = shown_ && shown_->count() > 0;
    noRanks_->setVisible(!any);
    if (!any) noRanks_->setString(text("NO_RANK_TEXT"));
    // Both event boards share one slot, as they do in getOwnPlace, so it holds the place on the
    // one shown last. It starts at -1 and stays so if the player isn't listed; in the third row, i
    // is 2 and the place 3.
    int& ownPlace = ownPlaces_[tab == kLeaderBoardGlobalEvent ? kLeaderBoardEvent : tab] = -1;
    for (std::size_t i = 0; any && i < shown_->count(); ++i)
        if (shown_->getValueAtIndex<PLPlayerRankModel>(i)->getPlayerId() == game()->getUser()->getUserId())
            ownPlace = static_cast<int>(i) + 1;
    if (table_) {
        table_->setVisible(any);
        // shownTab_ moves on only when there are rows. From friends to an empty event board and
        // back to friends counts as the same board, so the list is reloaded without going to its
        // start.
        if (any && std::exchange(shownTab_, tab) != tab) table_->reloadFromStart();
        else table_->reloadData();                    // without rows too: it may still be gliding
    } else if (any) {
        shownTab_ = tab;
        // The table is first made when a board has rows, so until then table_ is null and a touch
        // has to check for it.
        table_ = PLCustomTableView::createInPopUp(this, tableNode_);
        table_->setScrollFrom(SCROLL_FROM);
        table_->setDelegate(this);
    }
}

void PLRanksPopUp::showNoRanks(const char* key) {
    tableNode_->setVisible(false);
    noRanks_->setString(text(key));
    noRanks_->setVisible(true);
}

int PLRanksPopUp::numberOfCellsInTableView(TableView*) { return shown_ ? static_cast<int>(shown_->count()) : 0; }

TableViewCell* PLRanksPopUp::tableCellAtIndex(TableView* table, int index) {
    auto* cell = dynamic_cast<PLRanksCell*>(table->dequeueCell());
    // A fresh cell is made when there is none to reuse or it is of another class; makeCell may
    // fail too, and then null is returned.
    if (!cell) cell = makeCell();
    if (cell) cell->updateCell(index, shown_->getValueAtIndex<PLPlayerRankModel>(static_cast<std::size_t>(index)));
    return cell;
}

std::string PLRanksPopUp::getRowKey(TableView*, int index) {
    return shown_->getValueAtIndex<PLPlayerRankModel>(static_cast<std::size_t>(index))->getPlayerId();
}

// The cell comes back with another player.
void PLRanksPopUp::tableCellWillRecycle(TableView*, TableViewCell* cell) {
    if (cell == selected_) deselectRow();
}

void PLRanksPopUp::deselectRow() {
    if (selected_) selected_->setFarmVisit(false);
    selected_ = nullptr;
}

void PLRanksPopUp::tableCellRowTouched(PLRanksCell* cell) {
    // Nothing happens for the row already chosen, for a row without a player, or for the owner of
    // the farm that is open. The earlier choice stays as it is in these cases.
    if (cell == selected_ || !cell->getRow() || cell->getRow()->getPlayerId() == farmOwner()->getUserId()) return;
    tapSound();
    // Must come before selected_ changes, or the button of the row chosen before would stay
    // visible.
    deselectRow();
    selected_ = cell;
    cell->setFarmVisit(true);
}

// Taps

void PLRanksPopUp::ccTouchEnded(Touch* touch, Event*) {
    if (const Ref<PLRanksCell> cell = table_ ? dynamic_cast<PLRanksCell*>(table_->getCellForTouch(touch)) : nullptr)
        tableCellRowTouched(cell);
}

void PLRanksPopUp::infoButtonPressed() {
    PLEventDetailPopUp* page = PLEventDetailPopUp::getInstance();
    if (!page) return;
    tapSound();
    game()->getPopUpManager()->addAndShowPopUp(page);
}

void PLRanksPopUp::visitFarm(const std::string& id, const char* event, int kind) {
    // Closing the popup may give up its last other reference while this method is still running.
    // The id may belong to the pressed row, which visitFarmPressed keeps alive for the same
    // stretch.
    const Ref<PLRanksPopUp> alive(this);
    tapSound();
    game()->setNeighborVisitFrom(kVisitFromLeaderboard);
    PLNeighborVisitManager* visits = game()->getNeighborManager();
    visits->setIsFBFriend(false);
    game()->getPopUpManager()->closePopUp(this);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logVistFriendOrFollowerForm(event, id, kind);
    // The player can choose his own row while he is on another's farm; that leads home instead of
    // to a visit.
    if (id == game()->getUser()->getUserId()) visits->loadHome();
    else visits->visitNeighbor(id);
}

void PLRanksPopUp::removePopUp() {
    ranks()->makeDelegateNull();
    removeFromParent();
}

// The event

const PLEventConfigBase* PLRanksPopUp::getEvent() {
    const PLEventConfigManager* configured = PLEventConfigManager::getSharedEventConfigManager(false);
    return configured ? configured->getEventConfig() : nullptr;
}

// No event counts as one that is over, so callers need not check for null first.
kPLEventStatus PLRanksPopUp::getEventStatus() { return getEvent() ? getEvent()->getEventStatus() : kEventOver; }
// Relies on the order of the enum: whatever stands at or after kLeaderBoardEvent is taken for an
// event board.
bool PLRanksPopUp::isEventTab() { return ranks()->getSelectedTab() >= kLeaderBoardEvent; }

void PLRanksPopUp::startEventTimer() {
    schedule(BIND(this, updateEventTimer), 1);
    // Called by hand so that the time is there at once and not a second later. It comes after
    // schedule because this very call may already find the event over and unschedule the timer.
    updateEventTimer(0);
}

void PLRanksPopUp::updateEventTimer(float) {
    // Without an event the time is -1, which ends the timer just as an elapsed event does. At 0
    // the countdown is still shown.
    const std::int64_t left = getEvent() ? static_cast<std::int64_t>(getEvent()->getRemainingTime()) : -1;
    if (left < 0) {
        unschedule("updateEventTimer");
        if (isEventTab()) updateEventUISettings();    // the other tabs have nothing to do with it
        return;
    }
    time_->setString(filled("EVENT_TIME_LEFT_TEXT", PLUtil::getFormattedEventTime(left)));
    // With 86399 seconds left the text is red; at 86400, a full day, it still has the layout's
    // colour.
    time_->setColor(left < LAST_DAY ? RED : timeColor_);
}

void PLRanksPopUp::showEventEnd() {
    // It ends for all at once, and the player lives anywhere.
    time_->setString(filled("EVENT_ENDED_TIME_TEXT", getEvent() ? PLUtil::getUTCFormatedTime(getEvent()->getEndTime()) + " UTC" : "---"));
    // The last day of the countdown will have left the text red.
    time_->setColor(timeColor_);
}

bool PLRanksPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"backgroundImage", background_}, {"tableViewNode", tableNode_}, {"bgSlotImage", ownStrip_}, {"titleLabel", title_},
        {"bodyLabel", heading_}, {"timeLabel", time_}, {"noRankLabel", noRanks_}, {"rankLabel", rank_}, {"userNameLabel", name_},
        {"xpLevelLabel", level_}, {"otherMenu", buttons_}, {"infoButton", info_}});
}

MenuHandler PLRanksPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"infoButtonPressed:", BIND(this, infoButtonPressed)}, {"closeButtonPressed:", BIND(this, closeByCross)}});
}
