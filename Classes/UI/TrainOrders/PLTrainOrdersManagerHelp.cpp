// Friends' help: the player's questions, what others filled for him, and what he filled for them.
#include "Game.h"
#include "PLTrainOrdersManager.h"

#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLSavePause.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersHelpHandler.h"
#include "PLTrainOrdersHelpManager.h"
#include "PLTrainOrdersHelpModel.h"
#include "PLTrainOrdersPopUp.h"
#include "PLTrainStation.h"
#include "PLUITrain.h"
#include "PLUser.h"
#include "WTArray.h"
#include "WTString.h"

#include <utility>

namespace {

// All that takeHelpBack() books carries this reason.
constexpr const char* REVERT = "TRAINORDERS_HELP_REVERT";

// Puts the order among the changes of the player's own farm, so it is not for a neighbour's
// orders.
void record(const PLTrainOrderModel* order) { PLDeltaManager::sharedDeltaManager(true)->addObject(order, kObjectTrainOrder); }

}

// Made at the first call, so callers need not check for null.
PLTrainOrdersHelpManager* PLTrainOrdersManager::getHelpManager() {
    if (!helps_) helps_ = makeRef<PLTrainOrdersHelpManager>();
    return helps_;
}

// The player's questions

bool PLTrainOrdersManager::makeHelpRequestForOrderId(const std::string& id) {
    // Only an open order on the player's own train can be asked for, and only while the train has
    // questions left.
    PLTrainOrderModel* order = getTrainOrderForId(id);
    if (isVisiting() || !order || order->getOrderState() != kTrainOrderOpen || train_->getHelpUsedOrderCount() >= getMaxHelpOrdersLimit())
        return false;
    const PLSavePause pause = PLSavePause::begin("friends are being asked for help");
    // The count belongs to the train and starts at zero with the next one. It is saved with the
    // order's state under one pause, so that no question is asked without being counted.
    train_->setHelpUsedOrderCount(train_->getHelpUsedOrderCount() + 1);
    order->setOrderState(kTrainOrderHelpAsked);
    record(order);
    PLDeltaManager::sharedDeltaManager(true)->addObject(train_, kObjectTrain);
    return getHelpManager()->askForHelpForOrderModel(order);
}

WTArray* PLTrainOrdersManager::getHelpRequiredOrdersR() const {
    Ref<WTArray> ids = makeRef<WTArray>();
    for (const PLTrainOrderModel* order : getOrders())
        if (order->getOrderState() == kTrainOrderHelpAsked) ids->addValue(makeRef<WTString>(order->getOrderId()));
    // The caller owns the list; no open question gives null instead of an empty one.
    return ids->count() > 0 ? ids.detach() : nullptr;
}

void PLTrainOrdersManager::updateOrdersSetExpired(bool recorded) {
    // Touches only orders with an open question. Without recording it serves a neighbour's train,
    // whose orders do not belong in the player's saved changes.
    for (PLTrainOrderModel* order : getOrders()) {
        if (order->getOrderState() != kTrainOrderHelpAsked) continue;
        order->setOrderState(kTrainOrderExpired);
        if (recorded) record(order);
    }
}

// The ids and the session must be those of the old train, gathered by the caller beforehand, since
// a new train may be made right here.
bool PLTrainOrdersManager::sendCancelAllhelpRequestToServer(bool, int session, bool markExpired, bool regenerate, WTArray* orderIds) {
    if (regenerate) {
        // A train that nobody saw comes at once, the others keep to their schedule.
        const std::int64_t next =
            train_ && wasSeen() && isStayOver() ? train_->getTrainArrivedAt() + getTrainOnStationInterval() + getTrainArrivalInterval() : 0;
        // A train that came at 1000, stays 600 and has an interval of 300 is followed at 1900: at
        // 1700 the delay is 200, at 5000 it is 0.
        generateNewTrainOrders(std::max<std::int64_t>(0, next - now()), true, false, false);
    }
    if (markExpired) updateOrdersSetExpired(true);
    // With requests under way the move is settled later, in cancelAllRequestsCallBack(); without
    // any no answer will come, so it is settled at once.
    if (getHelpManager()->cancelAllHelpsOnOrders(orderIds, session) > 0) return true;
    moveType_ = kTrainMoveSettled;
    return false;
}

void PLTrainOrdersManager::cancelAllRequestsCallBack(bool ofThisFarm) {
    // Reading and resetting in one step lets only the first answer load the train. By then the
    // player may be on another farm, where his own train must not appear.
    if (std::exchange(moveType_, kTrainMoveSettled) == kTrainMoveStayOver && ofThisFarm && !isVisiting()) loadUITrain();
}

// What friends filled

void PLTrainOrdersManager::handleServerUpdates(WTArray* updates) {
    // Compared at the end, so the view is told only if this call brought something new.
    const std::size_t before = helpedOrders_->count();
    for (std::size_t i = 0; updates && i < updates->count(); ++i) {
        const auto* update = updates->getValueAtIndex<WTMap>(i);
        const std::string id = WTMap::getStringValueForKey(update, "cid", "");
        const int session = WTMap::getIntValueForKey(update, "session_num", 0);
        PLTrainOrdersHelpModel* help = getHelpManager()->getTrainHelpModelByOrderId(id);
        PLTrainOrderModel* order = getTrainOrderForId(id);
        // Left out are unknown orders, those already answered, and news of another train, whose
        // ids are the same. A session of 0 means that the update names none, and it is accepted.
        if (!help || !order || help->getHelpStatus() != kHelpAsked || (session > 0 && session != order->getTrainSessionNum())) continue;
        help->populate(update);
        // The update was read in but the question is still open, so nobody has filled the order
        // yet.
        if (help->getHelpStatus() == kHelpAsked) continue;
        order->setHelperFbUid(help->getHelperFbId());
        order->setHelpingUserId(help->getHelperID());
        order->setHelpingUserName(help->getHelperName());
        order->setOrderState(kTrainOrderFilledByFriend);
        record(order);
        // The map serves as a set: the same id again does not raise the count.
        helpedOrders_->setString(id, id);
    }
    if (view_ && helpedOrders_->count() != before) view_->updateUiOnServerUpdates(0);
}

// What the player filled for a neighbour

// The player is still, or again, on that farm and sees the same train.
PLTrainOrderModel* PLTrainOrdersManager::getShownOrder(const PLTrainOrdersHelpHandler* request) const {
    // Null if the player has gone elsewhere or the train there has changed. The session must be
    // compared, because the next train uses the same ids.
    if (!isVisiting() || farmOwner()->getUserId() != request->getNeighbourId()) return nullptr;
    PLTrainOrderModel* order = getTrainOrderForId(request->getOrder()->getOrderId());
    return order && order->getTrainSessionNum() == request->getOrder()->getTrainSessionNum() ? order : nullptr;
}

// Takes the answers to both kinds of request. A question to friends that went through is only
// logged; the answer to help for a neighbour either confirms the pay already given or takes it
// back.
void PLTrainOrdersManager::updateOrderOnServerCallDone(const PLTrainOrdersHelpHandler* request, const WTMap* reply, int code) {
    PLTrainOrderModel* order = request->getOrder();
    PLAnalyticsManager* statistics = PLAnalyticsManager::sharedPLAnalyticsManager();
    if (!order) return;
    if (code == kHelpDone && request->getKind() == kHelpRequestAsk)
        return statistics->logTrainAskHelpOrder("TRAINASKHELP", order->getMetaId(), order->getItemCount());
    if (request->getKind() != kHelpRequestNeighbour) return;
    const WTMap* answered = reply ? reply->getValueForKey<WTMap>("action_data") : nullptr;
    // The server's copy of the action is preferred; without it the data that was sent is used.
    const WTMap* action = answered ? answered : request->getActionData();
    PLTrainOrderModel* shown = getShownOrder(request);
    if (code == kHelpDone) {
        if (shown) {
            const Ref<WTMap> before = makeRef<WTMap>();
            for (const char* key : {"user_level", "user_xps"}) before->setInt(key, WTMap::getIntValueForKey(action, key, 0));
            // Level and experience from before the pay are kept for the animation, which starts
            // only now that the help is confirmed.
            helpRewards_->set(order->getOrderId(), before);
            if (view_) view_->playRewardanimationAfterHelpDone(0);
        }
        // Posted even if the player has left the farm, for the points are his in any case.
        postTrainPointsToServer();
        return statistics->logTrainHelpOrder("TRAINHELP", order->getMetaId(), order->getItemCount(), request->getNeighbourId());
    }
    // This must come before the check for a shown order: the pay goes back wherever the player is
    // now.
    takeHelpBack(request, action);
    if (!shown) return;
    if (const auto* info = reply ? reply->getValueForKey<WTMap>("helped_info") : nullptr) {
        const int session = WTMap::getIntValueForKey(info, "session_num", 0);
        // The same train, or none named, takes over the state that the server reports. Another
        // number means that this train is gone, and its open questions expire on the screen.
        if (session == 0 || session == shown->getTrainSessionNum()) shown->populateModel(info);
        else updateOrdersSetExpired(false);
    } else {
        shown->setOrderState(kTrainOrderExpired);     // whoever filled it, it was not the player
    }
    if (PLTrainStation* station = PLTrainStation::onMap()) station->displayNotificationIcon(true);
    // What the popup shows or had asked no longer fits the order.
    if (ordersPopUp_) ordersPopUp_->closeWithAllAbove();
}

// Somebody was faster, or the train has left. Goods, gems and pay go back where they came from; goods that were bought for
// the order become gems again.
void PLTrainOrdersManager::takeHelpBack(const PLTrainOrdersHelpHandler* request, const WTMap* action) {
    // The counterpart of fillNeighboursOrder(), with the same amounts from the same order. One
    // pause holds all steps together, so the game is not saved with only some of them undone.
    const PLTrainOrderModel* order = request->getOrder();
    const PLSavePause pause = PLSavePause::begin("help that was refused is being taken back");
    const int gems = WTMap::getIntValueForKey(action, "gem_used", 0);
    if (gems > 0) farm()->updateAndLogCurrency(gems, kOperationAdd, kPremiumGems, REVERT);
    // If 4 of 10 pieces were bought, the gems come back together with 6 pieces; without gems all
    // 10 return.
    PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(
        order->getMetaId(), order->getItemCount() - (gems > 0 ? request->getBoughtCount() : 0));
    // The player may have gained more meanwhile: only what this order brought goes.
    PLLevelController::sharedPLLevelController(true)->takeExperienceBack(order->getRewardXps(), REVERT);
    farm()->updateAndLogCurrency(order->getRewardTrainPoints(), kOperationSubtract, kPremiumTrainPoints, REVERT);
    farm()->updateAndLogCurrency(order->getRewardCoins(), kOperationSubtract, kPremiumCoins, REVERT);
    hud()->updatePlayerHud(0);
}
