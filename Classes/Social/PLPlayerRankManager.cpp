/*
 * Fetches the leaderboards, puts the player's current standing into them and tells the popup that
 * asked. A request for a board goes through ask(): an old board is fetched, and its answer or
 * failure ends in loadArrayFromServerThroughVgRequest(), while a recent one is only brought up to
 * date. Both ways pass through updateRankList(), which refreshes the player's own row and then
 * sorts. One request runs at a time, and the selected tab, the player's record and the topper are
 * shared by all boards.
 */
#include "PLPlayerRankManager.h"

#include "Game.h"
#include "PLEventLeaderBoardPopUp.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLLeaderBoardPopUp.h"
#include "PLMainController.h"
#include "PLPlayerRankModel.h"
#include "PLTrainOrdersManager.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace {

const PLEventManagerBase* event() { return PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager(); }
bool isOfEvent(kGLeaderBoardTabType tab) { return tab == kLeaderBoardEvent || tab == kLeaderBoardGlobalEvent; }
// Without an event the player has 0 points in it.
std::int64_t eventPoints() { return event() ? static_cast<std::int64_t>(event()->getUserEventPoints()) : 0; }
template <class T> const T* partOf(const WTMap* answer, const char* key) { return answer ? answer->getValueForKey<T>(key) : nullptr; }
// A missing or negative number becomes 0.
int numberIn(const WTMap* map, const char* key) { return std::max(0, WTMap::getIntValueForKey(map, key, 0)); }

}

PLPlayerRankManager::PLPlayerRankManager() = default;
PLPlayerRankManager::~PLPlayerRankManager() { endRequest(); }

// The tabs 1 to 4 become the places 0 to 3. A value outside them, such as 7, is taken for the
// world board and gives 1, so the array is never read out of its bounds.
std::size_t PLPlayerRankManager::indexOf(kGLeaderBoardTabType tab) {
    return static_cast<std::size_t>(
        (tab < kLeaderBoardFriends || tab > kLeaderBoardGlobalEvent ? kLeaderBoardWorld : tab) - kLeaderBoardFriends);
}

// Asking

void PLPlayerRankManager::handleRankingRequest(PLLeaderBoardPopUp* popUp, kGLeaderBoardTabType tab, bool) {
    ask(popUp, kLeaderBoardOfTrain, tab);
}
void PLPlayerRankManager::handleRankingRequest(PLEventLeaderBoardPopUp* popUp, kGLeaderBoardTabType tab, bool) {
    ask(popUp, kLeaderBoardOfEvent, tab);
}

void PLPlayerRankManager::ask(PLRanksPopUp* popUp, kLeaderBoardPopUpType type, kGLeaderBoardTabType tab) {
    type_ = type;
    selected_ = tab;
    // Stored before anything is loaded, because the load looks the popup up again by its type, and
    // an answer without a popup is dropped.
    popUpOf(type) = popUp;
    if (shouldCallToServer()) {
        if (popUp) popUp->resetDataBeforeServerCall();
        return sendCalltoServer(type);
    }
    updateRankList(tab);
    if (popUp) popUp->updateDataSourcesAndView(0);
}

void PLPlayerRankManager::makeDelegateNull() { popUps_.fill(nullptr); }

void PLPlayerRankManager::forget(const PLRanksPopUp* popUp) {
    for (PLRanksPopUp*& known : popUps_)
        if (known == popUp) known = nullptr;
}

// With a refresh time of 300, a board fetched at 1000 is asked for again from 1300 on. A stamp
// that isPast() turns down also leads to a call.
bool PLPlayerRankManager::shouldCallToServer() const {
    const std::int64_t fetched = boards_[indexOf(selected_)].fetchedAt;
    return !isPast(fetched) || now() - fetched >= PLGameConstants::sharedGameConstants(true)->getNewsPaperRefreshTime();
}

void PLPlayerRankManager::endRequest() {
    // The member is emptied before the request is invalidated, so request_ never points to one
    // that has been ended. With no request running nothing happens.
    if (const Ref<VGRequestHandler> request = std::exchange(request_, nullptr)) request->invalidate();
}

void PLPlayerRankManager::sendCalltoServer(kLeaderBoardPopUpType type) {
    type_ = type;
    endRequest();
    boards_[indexOf(selected_)].fetchedAt = now();    // one that fails has to wait as well
    std::string path;
    if (isOfEvent(selected_))
        path = event() ? event()->getEventCallsUrl(selected_ == kLeaderBoardEvent ? kEventUrlGlobalRanks : kEventUrlTopper) : "";
    else
        path = VGLoadUtil::encodeURLComponent(game()->getUser()->getUserId()) +
               (selected_ == kLeaderBoardFriends ? "/rank/friends/1" : "/rank/global/1");
    // An event board has no path while no event runs. It is loaded as empty at once, so that the
    // popup still hears of it.
    if (path.empty()) return loadArrayFromServerThroughVgRequest(selected_, nullptr, nullptr, nullptr, type);
    WTLog::log("\n LOG: Function :%s", path.c_str());
    // The tab travels as the request's tag. The selected tab may change before the answer comes,
    // and the rows must still go to the board they were asked for.
    request_ = makeRef<VGRequestHandler>(this, path, selected_);
    request_->start(nullptr);
}

void PLPlayerRankManager::vgRequestSucess(VGRequestHandler* request) {
    // Both references hold until the end of the call: loading reaches code outside this class, and
    // endRequest() gives up the manager's own hold on the request.
    const Ref<PLPlayerRankManager> alive(this);
    const Ref<VGRequestHandler> answered = request;
    const VGResponse* response = request->getResponse();
    const WTMap* answer = response ? response->getResponseMap() : nullptr;
    if (popUpOf(type_))
        loadArrayFromServerThroughVgRequest(static_cast<kGLeaderBoardTabType>(request->getTag()), partOf<WTArray>(answer, "ranks"),
            partOf<WTMap>(answer, "me"), partOf<WTMap>(answer, "topper"), type_);
    // Only the request that has just been answered is ended; if another has taken its place by
    // now, it goes on.
    if (request_ == answered) endRequest();
}

void PLPlayerRankManager::vgRequestFailed(VGRequestHandler* request, int) {
    const Ref<PLPlayerRankManager> alive(this);
    const Ref<VGRequestHandler> answered = request;
    // A failure is loaded like an answer without content: the board gets an empty list and the
    // popup is told.
    if (popUpOf(type_))
        loadArrayFromServerThroughVgRequest(static_cast<kGLeaderBoardTabType>(request->getTag()), nullptr, nullptr, nullptr, type_);
    if (request_ == answered) endRequest();
}

// Loading

std::int64_t PLPlayerRankManager::getCurrentPoints(kGLeaderBoardTabType tab) {
    // An event tab falls back to the train points when no event runs. updateRankList() avoids this
    // for the global event board by asking eventPoints() itself.
    return isOfEvent(tab) && event() ? eventPoints() : game()->getUserStats()->getTrainPoints();
}

void PLPlayerRankManager::makeOwnRecord() {
    // Made once and then kept, so the ranks that the server gave survive later calls. Level and
    // points are refreshed by updateRankList(), id and name are not.
    if (own_) return;
    const PLUser* player = game()->getUser();
    own_ = makeRef<PLPlayerRankModel>();
    own_->setPlayerId(player->getUserId());
    own_->setPlayerLevel(player->getLevel());
    own_->setFarmName(player->getUserName());
}

void PLPlayerRankManager::loadArrayFromServerThroughVgRequest(
    kGLeaderBoardTabType tab, const WTArray* ranks, const WTMap* me, const WTMap* topper, kLeaderBoardPopUpType type) {
    type_ = type;
    Board& board = boards_[indexOf(tab)];
    // A new list rather than an emptied one: whoever still holds the old list keeps its rows. From
    // here on the board's list is not null, even if no row follows.
    board.ranks = makeRef<WTArray>();
    ownRowListed_ = false;
    const bool hasTopper = topper && !WTMap::getStringValueForKey(topper, "cid", "").empty();
    // Stays 0 when the answer names neither the player nor a topper, which keeps both calls of
    // addOwnRow() below from running.
    const std::int64_t points = me || hasTopper ? getCurrentPoints(tab) : 0;
    if (me) takeOwnRecord(tab, me);
    if (hasTopper) takeTopper(tab, topper);
    if (tab == kLeaderBoardFriends && points > 0) addOwnRow(tab);              // the server lists the friends alone
    for (std::size_t i = 0; ranks && i < ranks->count(); ++i) {
        const auto* entry = ranks->getValueAtIndex<WTMap>(i);
        if (!entry) continue;
        const Ref<PLPlayerRankModel> row = makeRef<PLPlayerRankModel>();
        row->populatePlayerRankModel(entry);
        // Rows without a rank, or with one below 1, are not shown.
        if (row->getPlayerRank() > 0) board.ranks->addValue(row);
    }
    // The list has no row at all, but the player has points: he stands there alone.
    // updateRankList() then finds this row by his id and does not add a second.
    if (tab != kLeaderBoardFriends && points > 0 && board.ranks->count() == 0) addOwnRow(tab);
    updateRankList(tab);
    // Scheduled and not called from here, so the popup reads the board after the load is through.
    if (PLRanksPopUp* popUp = popUpOf(type)) popUp->scheduleOnce(BIND(popUp, updateDataSourcesAndView), 0);
}

// What the server says of the player. Does it hold other points than he has, they are sent again.
void PLPlayerRankManager::takeOwnRecord(kGLeaderBoardTabType tab, const WTMap* me) {
    makeOwnRecord();
    const int rank = numberIn(me, "rank");
    const std::int64_t points = WTMap::getLongValueForKey(me, "points", 0);
    if (isOfEvent(tab)) {
        own_->setEventRank(rank);
        own_->setEventPoints(points);
    } else {
        own_->setPlayerRank(rank);
        own_->setTrainPoints(points);
    }
    // The world board is not compared, and an event board only while its event runs. If the player
    // has 120 points and "actual_points" says 100, or is missing, the points are posted again.
    const bool checked = isOfEvent(tab) ? event() != nullptr : tab == kLeaderBoardFriends;
    if (checked && getCurrentPoints(tab) != WTMap::getLongValueForKey(me, "actual_points", 0))
        game()->getTrainOrdersManager()->postTrainPointsToServer();
}

void PLPlayerRankManager::takeTopper(kGLeaderBoardTabType tab, const WTMap* topper) {
    // There is one topper for all boards, so the latest answer that names one decides. An answer
    // without a topper leaves the former one in place.
    if (!topper_) topper_ = makeRef<PLPlayerRankModel>();
    topper_->setPlayerId(WTMap::getStringValueForKey(topper, "cid", ""));
    topper_->setPlayerLevel(WTMap::getIntValueForKey(topper, "level", 0));
    topper_->setFarmName(WTMap::getStringValueForKey(topper, "user_name", ""));
    const int rank = numberIn(topper, "rank");
    const std::int64_t points = WTMap::getLongValueForKey(topper, "points", 0);
    if (isOfEvent(tab)) {
        topper_->setEventRank(rank);
        topper_->setEventPoints(points);
    } else {
        topper_->setPlayerRank(rank);
        topper_->setTrainPoints(points);
    }
    // Comes after the id is set, since isCurrentUserTopper() reads it to decide on the trophy.
    if (PLMainController* controller = PLMainController::getMainController()) controller->updateEventWinnerTrophy(isCurrentUserTopper());
}

bool PLPlayerRankManager::isCurrentUserTopper() const {
    return topper_ && topper_->getPlayerId() == farmOwner()->getUserId();
}

// The player's own row

PLPlayerRankModel* PLPlayerRankManager::getRankModelFromOwnModelR(kGLeaderBoardTabType tab) const {
    // The row is a copy, so changes to it on a board don't reach the player's record. The caller
    // takes over the reference that detach() gives up, as addOwnRow() does with adopt().
    if (!own_) return nullptr;
    Ref<PLPlayerRankModel> row = makeRef<PLPlayerRankModel>();
    row->setPlayerId(own_->getPlayerId());
    row->setEventRank(own_->getEventRank());
    row->setEventPoints(own_->getEventPoints());
    row->setPlayerLevel(own_->getPlayerLevel());
    row->setFarmName(own_->getPlayerFarmName());
    // Sorting looks at player rank and train points alone, so on event tabs these two carry the
    // event's values.
    row->setPlayerRank(isOfEvent(tab) ? own_->getEventRank() : own_->getPlayerRank());
    row->setTrainPoints(isOfEvent(tab) ? own_->getEventPoints() : own_->getPlayerTrainPoints());
    return row.detach();
}

void PLPlayerRankManager::addOwnRow(kGLeaderBoardTabType tab) {
    if (const Ref<PLPlayerRankModel> row = Ref<PLPlayerRankModel>::adopt(getRankModelFromOwnModelR(tab)))
        boards_[indexOf(tab)].ranks->addValue(row);
}

void PLPlayerRankManager::updateRankList(kGLeaderBoardTabType tab) {
    const PLUser* player = game()->getUser();
    // The record is refreshed before the board is looked at, because addOwnRow() copies its row
    // from it.
    makeOwnRecord();
    own_->setPlayerLevel(player->getLevel());
    own_->setTrainPoints(game()->getUserStats()->getTrainPoints());
    own_->setEventPoints(eventPoints());
    const Board& board = boards_[indexOf(tab)];
    if (!board.ranks) return;
    const std::int64_t points = tab == kLeaderBoardGlobalEvent ? eventPoints() : getCurrentPoints(tab);
    for (std::size_t i = 0; i < board.ranks->count(); ++i) {
        auto* row = board.ranks->getValueAtIndex<PLPlayerRankModel>(i);
        if (row->getPlayerId() != player->getUserId()) continue;
        // Train points are set on event boards too, as they are what the rows are sorted by.
        row->setTrainPoints(points);
        row->setPlayerLevel(player->getLevel());
        if (tab == kLeaderBoardGlobalEvent) row->setEventPoints(points);
        if (tab != kLeaderBoardFriends) ownRowListed_ = true;
    }
    // Below the server's page the player has no place, unless he has overtaken its last one since.
    const bool belongs = tab == kLeaderBoardGlobalEvent || (board.lowestPoints != 0 && board.lowestPoints < points);
    // With 300 points in the last row, a player with 450 gets a row and one with exactly 300 does
    // not. The global event board takes him in whatever his points.
    if (tab != kLeaderBoardFriends && !ownRowListed_ && belongs) {
        addOwnRow(tab);
        ownRowListed_ = true;
    }
    sortRankArray(tab);
}

void PLPlayerRankManager::sortRankArray(kGLeaderBoardTabType tab) {
    Board& board = boards_[indexOf(tab)];
    if (!board.ranks || board.ranks->count() == 0) return;
    // These references keep the rows alive while the list is emptied and filled again in the new
    // order.
    std::vector<Ref<PLPlayerRankModel>> rows;
    for (std::size_t i = 0; i < board.ranks->count(); ++i) rows.emplace_back(board.ranks->getValueAtIndex<PLPlayerRankModel>(i));
    // More points come first, and among equals the smaller rank: 700 points stand before 500, and
    // of two rows with 500, rank 2 stands before rank 3.
    std::stable_sort(rows.begin(), rows.end(), [](const Ref<PLPlayerRankModel>& a, const Ref<PLPlayerRankModel>& b) {
        return std::pair(b->getPlayerTrainPoints(), a->getPlayerRank()) < std::pair(a->getPlayerTrainPoints(), b->getPlayerRank());
    });
    board.ranks->emptyVector();
    for (const Ref<PLPlayerRankModel>& row : rows) board.ranks->addValue(row);
    // The last row has the fewest points after the sort. A later updateRankList() measures the
    // player against it.
    board.lowestPoints = rows.back()->getPlayerTrainPoints();
}
