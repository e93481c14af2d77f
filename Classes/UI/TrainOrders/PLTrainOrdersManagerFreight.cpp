// Filling orders, sending the train off and what both bring. Goods and pay change hands together: each trade is one
// change of the saved game, and an order that is filled takes and pays nothing more.
#include "Game.h"
#include "PLTrainOrdersManager.h"

#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomProbabilyManager.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLTrainNextOrdersPopUp.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersHelpManager.h"
#include "PLTrainOrdersPopUp.h"
#include "PLUITrain.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGStorageOperationProduct.h"
#include "VGObject.h"
#include "WTArray.h"
#include "WTLog.h"

#include <algorithm>

namespace {

// The points and the tickets of a full train are both booked under this reason.
constexpr const char* FULL_TRAIN = "TRAINORDERS_ALLORDERS_SHIPMENT";

PLAnalyticsManager* statistics() { return PLAnalyticsManager::sharedPLAnalyticsManager(); }
// The balance changes here and at once; the stars of fly() are only a picture of it. The last
// argument tells which ticket was won and stays empty for the other currencies.
void earn(int amount, kGPremiumItemType type, const std::string& reason, const std::string& ticket = "") {
    farm()->updateAndLogCurrency(amount, kOperationAdd, type, reason, ticket);
}
void fly(Point from, int count, kBezierEffectType type, const std::string& picture, float seconds) {
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(from, count, type, picture, seconds);
}
// Five pieces of a good with the key "wheat" give TRAINORDER_OWNFARM_ORDERFILL-(wheat:5) at home;
// on a neighbour's farm a dash and his user id follow.
std::string reasonOf(const PLTrainOrderModel* order) {
    const std::string goods = "_ORDERFILL-(" + order->getMetaId() + ":" + std::to_string(order->getItemCount()) + ")";
    return !isVisiting() ? "TRAINORDER_OWNFARM" + goods : "TRAINORDER_NEIGHBOURFARM" + goods + "-" + game()->getNeighborUser()->getUserId();
}
// Serves both farms: on a visit the player is the friend, and at home he takes the friend's place
// in an order for which he had asked help.
void setHelperToPlayer(PLTrainOrderModel* order) {
    order->setOrderState(kTrainOrderFilledByFriend);
    order->setHelperFbUid(player()->getFacebookId());
    order->setHelpingUserId(player()->getUserId());
    order->setHelpingUserName(player()->getUserName());
}

}

// One order

// A neighbour's farm may hold any numbers: it is paid what a train of this game pays at most.
bool PLTrainOrdersManager::isFillable(const PLTrainOrderModel* order) const {
    // These conditions hold at home and on a visit: the train must have come, and the order must
    // want at least one piece.
    if (!order || !train_ || train_->getTrainArrivedAt() > now() || order->getItemCount() < 1) return false;
    // Filling moves the order out of both states, so a second tap or a late callback is refused
    // here and nothing is paid twice. A visitor may fill only what help was asked for.
    if (!isVisiting()) return order->getOrderState() == kTrainOrderOpen || order->getOrderState() == kTrainOrderHelpAsked;
    if (order->getOrderState() != kTrainOrderHelpAsked) return false;
    // The cast gives null if the key leads to something other than a storage product, and the
    // order is then refused.
    const auto* good = dynamic_cast<const PLVGStorageOperationProduct*>(VGObject::getObjectForKey(order->getMetaId()));
    const auto isWithin = [](int value, std::int64_t most) { return value >= 0 && value <= most; };
    // Counted in 64 bits, so that the products below cannot overflow, whatever the neighbour's
    // farm holds.
    const std::int64_t count = order->getItemCount();
    // If one piece brings 7 coins, an order of 5 may pay 0 to 35; 36 or a negative sum is refused.
    // The experience is checked before the train points, because their limit is worked out from
    // it.
    if (good && count <= getMaxHelpItemCount() && isWithin(order->getRewardCoins(), count * good->getOrderRewardCoins()) &&
        isWithin(order->getRewardXps(), count * good->getOrderRewardXps()) &&
        isWithin(order->getRewardTrainPoints(), getPointsForHelp(order->getRewardXps())))
        return true;
    WTLog::warn("the neighbour's train order %s of %s is not a usual one", order->getOrderId().c_str(), order->getMetaId().c_str());
    return false;
}

// True means that the goods were there and the order went on to be filled. False means that it
// cannot be filled or that goods are missing; in the second case the popup's
// resourceNeededCallback() can still finish it once the player has got them.
bool PLTrainOrdersManager::checkAndFillOrderForOrderId(const std::string& id, PLTrainOrdersPopUp* popUp) {
    const PLTrainOrderModel* order = getTrainOrderForId(id);
    if (!isFillable(order)) return false;
    const Ref<WTMap> goods = makeRef<WTMap>();
    goods->setInt(order->getMetaId(), order->getItemCount());
    farm()->setWindowShown(true);                     // what is missing is offered
    if (!makeRef<PLResourceChecker>(popUp)->checkResourcesAvailablity(goods, PLResourceChecker::DEFAULT_MESSAGE, false)) return false;
    // Nothing had to be bought on this way, hence no gems.
    resourceNeededCallbackForOrderId(id, true, 0);
    return true;
}

// Both ways of filling end here: straight from checkAndFillOrderForOrderId(), or from the popup
// after a purchase.
void PLTrainOrdersManager::resourceNeededCallbackForOrderId(const std::string& id, bool done, int gemsUsed) {
    const Ref<PLTrainOrderModel> order = getTrainOrderForId(id);
    // Looked at again, since a purchase takes time and the order may have been filled or have
    // expired while it lasted.
    if (!done || !isFillable(order)) return;
    // Read before any pay is booked, because fillNeighboursOrder() raises the experience and
    // helpNeighborOrder() is to get the values from before.
    const int level = player()->getLevel(), xps = player()->getExperience();
    // What the friend is owed for the player's pay belongs to the same change.
    const PLSavePause pause = PLSavePause::begin("an order of the train is being filled");
    const Point from = ordersPopUp_ ? ordersPopUp_->getItemPos() : Point{};
    // The goods go first. If they cannot be taken, the method ends before a state is changed or a
    // coin is paid.
    if (!PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(order->getMetaId(), order->getItemCount(), from)) return;
    if (!isVisiting()) return fillOwnOrder(order, gemsUsed);
    // The visitor is paid before the server has answered; if it refuses, takeHelpBack() undoes the
    // same sums.
    fillNeighboursOrder(order);
    getHelpManager()->helpNeighborOrder(order, gemsUsed, level, xps);
}

void PLTrainOrdersManager::fillOwnOrder(PLTrainOrderModel* order, int gemsUsed) {
    // Kept from before the change of state, since it is needed again at the end to withdraw the
    // question.
    const bool asked = order->getOrderState() == kTrainOrderHelpAsked;
    if (asked) setHelperToPlayer(order);
    else order->setOrderState(kTrainOrderFilledByOwner);
    // Recorded only after the state and the helper are set.
    PLDeltaManager::sharedDeltaManager(true)->addObject(order, kObjectTrainOrder);
    earn(order->getRewardCoins(), kPremiumCoins, reasonOf(order));
    fly(ordersPopUp_ ? ordersPopUp_->getCoinPos() : Point{}, order->getRewardCoins(), kBezierCoins, "coin_icon.png", 0.7f);
    PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(
        order->getRewardXps(), ordersPopUp_ ? ordersPopUp_->getXpPos() : Point{});
    game()->getQuestManager()->performQuestAction(kQuestTrainOrderFilled, kQuestAnyItem, order->getRewardCoins());
    statistics()->logTrainFullFillOrder(
        "TRAINORDERFULFILL", order->getRewardCoins(), order->getRewardXps(), order->getMetaId(), order->getItemCount());
    // Friends must no longer be able to fill what the player has just filled himself.
    if (asked) getHelpManager()->removeHelpRequiredTrainOrder(order, false, gemsUsed);
}

// The stars fly when the server has agreed.
void PLTrainOrdersManager::fillNeighboursOrder(PLTrainOrderModel* order) {
    // Whatever is paid here has its counterpart in takeHelpBack(): coins, train points and
    // experience. A new kind of pay has to be added in both places.
    setHelperToPlayer(order);
    earn(order->getRewardCoins(), kPremiumCoins, reasonOf(order));
    // Train points for a single order are earned by helping; fillOwnOrder() pays none, as an own
    // train brings them as a whole.
    earn(order->getRewardTrainPoints(), kPremiumTrainPoints, reasonOf(order));
    PLLevelController::sharedPLLevelController(true)->updateUserExperience(order->getRewardXps());
}

// The whole train

bool PLTrainOrdersManager::shipTrainOrders(bool castOff) {
    // Only the player's own train that has already come can be sent off, and only while there is a
    // view to show it leaving.
    if (!view_ || !train_ || isVisiting() || train_->getTrainArrivedAt() > now()) return false;
    // Without castOff all nine orders must be filled. The popup takes this false as the sign to
    // ask the player whether he wants to send the train off anyway.
    if (!castOff && getCurrentlyFilledOrderCount() < ALL) return false;
    // The next train takes the place of this one as soon as it leaves.
    const int session = train_->getTrainSessionNum();
    // The list is gathered before departure too: generation replaces the orders, and the new ones
    // have no open questions. It is null when nothing was asked.
    const Ref<WTArray> asked = Ref<WTArray>::adopt(getHelpRequiredOrdersR());
    if (castOff) moveType_ = kTrainMoveSentOff;
    view_->departTrain(0);
    if (castOff) sendCancelAllhelpRequestToServer(true, session, false, false, asked);
    return true;
}

// The pay must come before the new train, because it reads the filled orders, the stay and the
// rewards that generation overwrites. One pause spans both, so no save falls between them.
void PLTrainOrdersManager::awardRewardsAndGenerateOrdersOnTrainDeparture() {
    const PLSavePause pause = PLSavePause::begin("the train is leaving");
    awardRewardsOfShipment(true);
    generateNewTrainOrders(0, true, true, false);
}

// Each full stretch of time that is left of the stay gives one point. With the default of 3600
// seconds, 9000 seconds left give 2 points and 3599 give none.
int PLTrainOrdersManager::getTrainTimeBonusPoints() const {
    // By a clock that was set back the train has not come yet: no more is left than the whole stay.
    const std::int64_t stay = getTrainOnStationInterval(), forOne = constant("train_bonus_time_factor", 3600),
                       left = train_ ? std::min(stay, train_->getTrainArrivedAt() + stay - now()) : 0;
    // Guards against a stay that is over and against a division by a factor of zero.
    return left > 0 && forOne > 0 ? static_cast<int>(left / forOne) : 0;
}

// An incomplete train brings nothing more here; its filled orders were already paid one by one.
void PLTrainOrdersManager::awardRewardsOfShipment(bool animate) {
    if (!train_) return;
    const int filled = getCurrentlyFilledOrderCount();
    if (filled == ALL) return awardFullTrain(animate);
    // Trains count for this quest only in an unbroken row: a full one adds 1 in awardFullTrain(),
    // an incomplete one starts the count anew.
    game()->getQuestManager()->resetQuestState(kQuestTrainCompleted);
    statistics()->logTrainCastOff("TRAINCASTOFF", ALL - filled, train_->getTrainArrivedAt() + getTrainOnStationInterval() - now());
}

// Relies on awardRewardsOfShipment() for a train that exists and is full. The tickets are drawn
// first, because the flying picture needs the key of the one that was won.
void PLTrainOrdersManager::awardFullTrain(bool animate) {
    const int points = getTrainBasePoints() + getTrainTimeBonusPoints(), xps = train_->getTrainOrderRewardXps();
    const std::string ticket = awardTickets();
    earn(points, kPremiumTrainPoints, FULL_TRAIN);
    PLLevelController* levels = PLLevelController::sharedPLLevelController(true);
    if (animate) {
        // The popup may be closed by now; the pictures then start from the zero point.
        const PLTrainOrdersPopUp* popUp = ordersPopUp_;
        levels->updateExperienceLevel(xps, popUp ? popUp->getTrainXpPos() : Point{});
        if (!ticket.empty())
            fly(popUp ? popUp->getTrainVoucherPos() : Point{}, train_->getTrainOrderRewardVouchers(), kBezierTickets,
                PLUtil::getThumnailImagePath(ticket), 1.5f);
        fly(popUp ? popUp->getTrainPointPos() : Point{}, points, kBezierTrainPoints, "train_icon.png", 0.7f);
    } else {
        // Without animation the gain is worked out here and added directly, and the display has to
        // be refreshed by hand.
        levels->updateUserExperience(PLLevelController::getGain(xps));
        hud()->updatePlayerHud(0);
    }
    // Posted after the points have been booked.
    postTrainPointsToServer();
    statistics()->logTrainOrdersCompleteShipment("TRAINORDERCOMPLETE", points, xps);
    game()->getQuestManager()->performQuestAction(kQuestTrainPointsEarned, kQuestAnyItem, points);
    game()->getQuestManager()->performQuestAction(kQuestTrainCompleted, kQuestAnyItem, 1);
}

// All of one colour, and rather one of which the player got few.
std::string PLTrainOrdersManager::awardTickets() {
    // There is one draw for the whole reward: with a count of 15 the player gets 15 of the same
    // ticket. An empty answer means that nothing was booked.
    const int count = train_->getTrainOrderRewardVouchers();
    const Ref<WTMap> weights(constants() ? constants()->getValueForKey<WTMap>("ticket_prob_map") : nullptr);
    if (!weights || count <= 0) return "";
    double sum = 0;
    // The sum of the weights goes along as the total when they are adjusted to what was drawn
    // before.
    for (const auto& [ticket, weight] : *weights) sum += WTMap::getDoubleValueForKey(weights, ticket, 0);
    const Ref<PLCustomProbabilyManager> picks = makeRef<PLCustomProbabilyManager>();
    const Ref<WTMap> fair =
        Ref<WTMap>::adopt(picks->getUpdatedProbMapAccordingToUsedCountR(weights, kProbabilityTrainTickets, static_cast<float>(sum), false));
    // Without an adjusted map the plain weights decide.
    const std::string ticket = PLUtil::getByProbability(fair ? fair : weights);
    // A key that the game does not know ends here, before it is counted or paid.
    if (!VGObject::getObjectForKey(ticket)) return "";
    // The whole count is noted, not one draw, so the next adjustment sees how many the player
    // really got.
    picks->updateItemsProbablityUsedCount(kProbabilityTrainTickets, ticket, count);
    earn(count, kPremiumTickets, FULL_TRAIN, ticket);
    return ticket;
}

// The next train at once

bool PLTrainOrdersManager::performTrainArrivalShortCutTask() {
    // True also when there is nothing to do, because the train is there or already moving; false
    // means no train or too few gems.
    if (!train_) return false;
    const std::int64_t left = train_->getTrainArrivedAt() - now();
    if (left <= 0 || moving_) return true;
    // The price that the open popup shows is the one that is charged; otherwise it is worked out
    // from the time left, with an interval of at least 1.
    const int cost = nextPopUp_
                         ? nextPopUp_->getShortcutPrice()
                         : PLUtil::getSpeedUpCost(getTrainShortcutCost(), left, std::max<std::int64_t>(1, getTrainArrivalInterval()));
    if (!makeRef<PLResourceChecker>(view_)->canPurchaseItemWithPrice(cost, kPremiumGems, true, false)) return false;
    resourceNeededCallback(true, cost);
    return true;
}

// It may have set out while the player was asked; then it costs nothing.
void PLTrainOrdersManager::resourceNeededCallback(bool done, int cost) {
    const std::int64_t left = train_ ? train_->getTrainArrivedAt() - now() : 0;
    if (!done || left <= 0 || moving_) return;
    const Ref<PLResourceChecker> purse = makeRef<PLResourceChecker>(view_);
    if (!purse->canPurchaseItemWithPrice(cost, kPremiumGems, false, false)) return;
    const PLSavePause pause = PLSavePause::begin("the next train is being called");
    // The train still needs its time to roll in, so it arrives that much later than now; without a
    // view it is there at once. Time and price change under the same pause.
    train_->setTrainArrivedAt(now() + (view_ ? static_cast<std::int64_t>(view_->getTrainTowardsStationMoveTime()) : 0));
    purse->performPurchaseActionWithPrice(cost, kPremiumGems, "TRAIN_GETNEXTORDERS_SHORTCUT", false);
    PLDeltaManager::sharedDeltaManager(true)->addObject(train_, kObjectTrain);
    if (view_) view_->signalTrainArrival(0);
    // The time left was taken before the arrival was moved, so this logs how many seconds the gems
    // saved.
    statistics()->logTrainGetNow("TRAINGETNOW", cost, left);
}
