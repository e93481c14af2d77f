/*
 * Lets one trade travel at a time, drawn from two sources: purchases wait in a queue in memory,
 * thrown-away sales as entries in the recorder's waiting list. sendNext is the only place that
 * starts one, and purchases go before cancels. An answer comes back through the delegate methods;
 * success leads to finish, which frees the way and calls sendNext again. A thrown-away sale that
 * proves to be sold is paid out by pay, whether a refused cancel or another answer told of it.
 */
#include "PLShopGameStateManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLGameTrip.h"
#include "PLMainController.h"
#include "PLNeighborVisitManager.h"
#include "PLQuestManager.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLSavePause.h"
#include "PLShopSlotModel.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "WTArray.h"
#include "WTLog.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace {

// Stored beside the fields that getMapR writes; populate ignores it, and pay reads it to give the
// gems back.
constexpr const char* THROWN_AWAY_FOR = "gems";       // in an entry of the saved game

PLDeltaManager* recorder() { return PLDeltaManager::sharedDeltaManager(true); }

// The defaults differ on purpose: two entries that both lack the id compare an empty string with a
// space, and two without a time compare -1 with -2, so missing fields never count as equal.
bool isSameSale(const WTMap* one, const WTMap* other) {
    return WTMap::getStringValueForKey(one, "cid", "") == WTMap::getStringValueForKey(other, "cid", " ") &&
           WTMap::getLongLongValueForKey(one, "created_at", -1) == WTMap::getLongLongValueForKey(other, "created_at", -2);
}

// The entry of the saved game that speaks of this sale. A damaged one is still itself, or it would be sent again for ever.
const WTMap* findThrownAway(const WTMap* sale) {
    const WTArray* sales = recorder()->getWaiting(PLDeltaManager::SALES_TO_END);
    for (std::size_t i = 0; sales && i < sales->count(); ++i)
        if (const auto* one = sales->getValueAtIndex<WTMap>(i); one && (one == sale || isSameSale(one, sale))) return one;
    return nullptr;
}

// Builds a new list and hands it over whole. Callers pass null for the half they don't need:
// postShopDataForDelete only adds, pay only removes.
void replaceThrownAway(const WTMap* gone, WTMap* added) {
    const Ref<WTArray> left = makeRef<WTArray>();
    if (const WTArray* sales = recorder()->getWaiting(PLDeltaManager::SALES_TO_END))
        for (const Ref<WTObject>& sale : *sales)
            if (sale.get() != gone) left->addValue(sale);
    left->addValue(added);
    recorder()->replaceWaiting(PLDeltaManager::SALES_TO_END, left);
}

// Somebody had bought it before: it pays, and throwing it away cost nothing.
void pay(const WTMap* entry) {
    // The entry is borrowed from the list that is replaced below, so it needs a hold of its own to
    // be read afterwards.
    const Ref<const WTMap> sold(entry);
    const Ref<PLShopSlotModel> sale = makeRef<PLShopSlotModel>();
    const PLSavePause pause = PLSavePause::begin("a sale that was thrown away pays");
    // Taken out before anything is paid, so the same sale can't pay twice and an unreadable entry
    // doesn't come up again.
    replaceThrownAway(sold, nullptr);
    if (!sale->populate(sold)) return WTLog::warn("a sale that was thrown away could not be read");
    // A sale thrown away for 5 gems brings those 5 back here, and its own reward in the next step.
    farm()->updateAndLogCurrency(WTMap::getIntValueForKey(sold, THROWN_AWAY_FOR, 0), kOperationAdd, kPremiumGems, "SHOPSALEDELETE");
    stall()->CollectSoldItemReward(sale);
    // Away from home the coins are only noted; countPaidAway passes them to the goals later.
    if (!isAtHome()) game()->getUserStats()->addStallCoinsToCount(static_cast<int>(sale->getPrice()));
}

}

PLShopGameStateManager::PLShopGameStateManager() = default;

// With trades still waiting, the flag set by noteWaiting would stay on with nobody left to clear
// it.
PLShopGameStateManager::~PLShopGameStateManager() {
    if (PLGameState* state = queue_.empty() && !cancel_ ? nullptr : PLGameState::sharedGameState(false))
        state->setSocialPostInProgress(false);
}

// Seller, id and time of creation must all agree, so a newer sale under the same id is not taken
// for the bought one. Purchases already answered count as well while they are kept in
// boughtOnTheWay_.
bool PLShopGameStateManager::isBought(const std::string& seller, const PLShopSlotModel* sale) const {
    const auto isThis = [&](const Ref<PLShopGameStateHandler>& purchase) {
        const PLShopSlotModel* bought = purchase->getCurrentSlotModel();
        return purchase->getSeller() == seller && bought->getClientId() == sale->getClientId() &&
               bought->getcreatedAtTime() == sale->getcreatedAtTime();
    };
    return std::ranges::any_of(queue_, isThis) || std::ranges::any_of(boughtOnTheWay_, isThis);
}

void PLShopGameStateManager::countPaidAway() {
    const int coins = game()->getUserStats()->getStallCoinsToCount();
    if (coins == 0) return;
    const PLSavePause pause = PLSavePause::begin("a goal hears what was paid on a visit");
    // Exactly the amount that was read is taken off before the goal hears of it; a second call
    // then finds 0 and does nothing.
    game()->getUserStats()->addStallCoinsToCount(-coins);
    game()->getQuestManager()->performQuestAction(kQuestShopCoinsCollected, kQuestAnyItem, coins);
}

void PLShopGameStateManager::postShopData(PLShopSlotModel* saleBefore) {
    const Ref<PLShopGameStateHandler> handler = makeRef<PLShopGameStateHandler>(saleBefore);
    // Done now and not on sending, as the trade reads shop and seller from the farm that is
    // loaded.
    handler->prepareDeltaAndSetDelegate(this);
    queue_.push_back(handler);
    noteWaiting();
    // With others ahead there is nothing to start: finish calls sendNext when its turn comes.
    if (queue_.size() == 1) sendNext();
}

void PLShopGameStateManager::postShopDataForDelete(const PLShopSlotModel* saleBefore, int gems) {
    if (!recorder()->isSent(saleBefore)) return;      // nobody has ever seen it
    // getMapR hands over a reference that the caller owns; adopt takes it without counting it
    // again.
    const Ref<WTMap> entry = Ref<WTMap>::adopt(saleBefore->getMapR());
    entry->setInt(THROWN_AWAY_FOR, gems);
    replaceThrownAway(nullptr, entry);
    sendNext();
}

void PLShopGameStateManager::payThrownAway(WTArray* sold) {
    // Runs from the back because deleting shifts what follows: with 3 entries, removing index 1
    // moves the last one to 1, and that one has been looked at already.
    for (std::size_t i = sold->count(); i-- > 0;) {
        const WTMap* entry = findThrownAway(sold->getValueAtIndex<WTMap>(i));
        if (!entry) continue;
        pay(entry);
        sold->deleteValueAtIndex(i);
    }
}

// A change or a pause tells nobody when it is over, so it looks again.
void PLShopGameStateManager::sendNext() {
    constexpr float A_MOMENT = 0.2f;
    // A direct call replaces a look that is still scheduled, and this also ends the repeating
    // timer once something can leave.
    timers()->unschedule(this, "sendNext");
    // A purchase that is given up blocks everything behind it, cancels included, until giveUp
    // removes it or the game restarts.
    if (cancel_ || (!queue_.empty() && (queue_.front()->isInFlight() || queue_.front()->isGivenUp()))) return;
    Ref<PLShopGameStateHandler> next = queue_.empty() ? nullptr : queue_.front();
    const WTArray* sales = next ? nullptr : recorder()->getWaiting(PLDeltaManager::SALES_TO_END);
    // Takes the first sale that the server knows; those it doesn't know yet are passed over and
    // don't hold up later ones.
    for (std::size_t i = 0; sales && !next && i < sales->count(); ++i)
        if (const auto* sale = sales->getValueAtIndex<WTMap>(i); sale && recorder()->isOnServer(sale))
            next = makeRef<PLShopGameStateHandler>(sale);
    if (!next) return;
    // A cancel's handler made above is simply dropped here and made anew at the next look, since
    // cancel_ is not set yet.
    if (!PLGameTrip::mayLeave(PLGameTrip::Trade)) return timers()->schedule(BIND(this, sendNext), A_MOMENT);
    // A purchase was prepared when it was queued; a cancel is prepared only now. cancel_ must be
    // set before posting, as it holds the handler and keeps a second trade from starting.
    if (next->getSaleToEnd()) {
        next->prepareDeltaAndSetDelegate(this);
        cancel_ = next;
        noteWaiting();
    }
    next->postSocialGameState();
}

// Help waits for them.
void PLShopGameStateManager::noteWaiting() { game()->setSocialPostInProgress(cancel_ || !queue_.empty()); }

void PLShopGameStateManager::finish(PLShopGameStateHandler* handler) {
    std::erase(queue_, handler);
    if (cancel_ == handler) cancel_ = nullptr;
    noteWaiting();
    sendNext();
    game()->getNeighborManager()->postSocialDataSuccessCb();
}

void PLShopGameStateManager::plShopRequestSucess(PLShopGameStateHandler* handler, PLShopSlotModel* sale) {
    PLAnalyticsManager::sharedPLAnalyticsManager()->logRoadSideBuy(
        "ROADSIDEBUYITEM", handler->getSeller(), sale->getMetaId(), sale->getQuantity(), static_cast<int>(sale->getPrice()));
    // The farm being fetched may have been put together before this purchase, so it is remembered
    // beyond the queue and isBought can still recognise it.
    if (game()->getNeighborManager()->isFetching()) boughtOnTheWay_.emplace_back(handler);
    finish(handler);
}

void PLShopGameStateManager::plShopRequestSucessForDeleteSale(PLShopGameStateHandler* handler, PLShopSlotModel*) {
    // Looked up anew, because the list may have been replaced while the cancel was travelling.
    replaceThrownAway(findThrownAway(handler->getSaleToEnd()), nullptr);
    finish(handler);
}

void PLShopGameStateManager::plShopRequestFailure(PLShopGameStateHandler* handler) {
    // Keeps the handler alive for its scheduled tell() after queue_ or cancel_ has let it go.
    refused_ = handler;
    if (handler->getSaleToEnd()) {
        // The server tells of it only once. An answer to a post may have told of it before.
        const WTMap* entry = handler->isSaleGone() ? findThrownAway(handler->getSaleToEnd()) : nullptr;
        if (entry) {
            pay(entry);
            game()->getGameStateHandler()->saveNow();
        }
        // Must come before finish, whose sendNext could otherwise pick the same entry again at
        // once.
        if (!handler->isSaleGone()) recorder()->noteServersSales(nullptr);        // anew, with the next game that it takes
        finish(handler);
        return;
    }
    // The last purchase is undone first, so that each finds the goods of those before it.
    std::erase(queue_, handler);
    // The queue is emptied first, so nothing in it can be sent during the undoing. With A refused
    // and B and C behind it, C is undone, then B; A undoes itself after this method returns.
    const std::vector<Ref<PLShopGameStateHandler>> behind = std::exchange(queue_, {});
    for (const Ref<PLShopGameStateHandler>& waiting : behind | std::views::reverse) waiting->undo(true);
    handler->setDidItemPurchaseReverted(!behind.empty());
    noteWaiting();
    PLRoadSideShopLayer::reloadOpenBoard();
}
