/*
 * Keeps the help records of a train's orders and turns the player's actions into queued server
 * requests. An action checks or replaces the record found by the order's id, builds a data map and
 * passes both to send. Helping a neighbour or taking back a question needs an existing record, so
 * the records have to be loaded first. Answers arrive in askHelpSuccessCallback, which hands them
 * to the orders manager and then to the base class.
 */
#include "PLTrainOrdersHelpManager.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLNeighborActionManager.h"
#include "PLResourceChecker.h"
#include "PLResourceNeededInfo.h"
#include "PLText.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersHelpHandler.h"
#include "PLTrainOrdersHelpModel.h"
#include "PLTrainOrdersManager.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTString.h"
#include "engine/Director.h"

#include <algorithm>

namespace {

// The middle of what the player sees now.
Point middleOfMap() {
    const PLMainController* controller = PLMainController::getMainController();
    const Size window = Director::shared()->getWindowSize();
    // Given in the map layer's own coordinates; without a controller or layer it is the origin.
    return controller && controller->getMainLayer() ? controller->getMainLayer()->convertToNodeSpace({window.width / 2, window.height / 2})
                                                    : Point{};
}

void countHelp(const std::string& neighbour, int orders) {
    // Counts only on a visit, so cancelling on the player's own farm adds nothing.
    if (isVisiting()) game()->getNeighborActionManager()->updateHelpActionMap(neighbour, orders, PLNeighborActionManager::TRAIN);
}

Ref<WTMap> cancellation(int session, WTArray* ids, bool expired) {
    const Ref<WTMap> data = makeRef<WTMap>();
    data->setInt("session_num", session);
    data->set("train_order_cid", ids);
    data->setInt("is_help_expired", expired);
    return data;
}

}

// The records

bool PLTrainOrdersHelpManager::loadFromServer(WTArray* maps) {
    updateFromServer(maps);
    for (std::size_t i = 0; maps && i < maps->count(); ++i) {
        const Ref<PLTrainOrdersHelpModel> help = makeRef<PLTrainOrdersHelpModel>();
        // An entry that can't be read is skipped and the rest still load. The result is true even
        // for a null array.
        if (help->populate(maps->getValueAtIndex<WTMap>(i))) addObject(help);
    }
    return true;
}

void PLTrainOrdersHelpManager::populateModelsFromTrainOrders(const WTMap* ordersByCar) {
    // The records are rebuilt from nothing, so a null map leaves none.
    releaseHelpItems();
    if (!ordersByCar) return;
    for (const auto& [good, car] : *ordersByCar)
        for (const auto& entry : *static_cast<const WTArray*>(car.get())) {
            const auto* order = static_cast<const PLTrainOrderModel*>(entry.get());
            // Only questions still open get a record; filled, expired and never asked orders
            // don't.
            if (order->getOrderState() == kTrainOrderHelpAsked) addObject(makeRef<PLTrainOrdersHelpModel>(order, kHelpAsked));
        }
}

PLTrainOrdersHelpModel* PLTrainOrdersHelpManager::getTrainHelpModelByOrderId(const std::string& id) const {
    return static_cast<PLTrainOrdersHelpModel*>(getHelpFor(id));
}

// The requests

void PLTrainOrdersHelpManager::send(PLTrainOrdersHelpHandler* request, const WTMap* data) {
    // Stored with the request because a message about its answer appears at this place.
    request->setPosition(middleOfMap());
    request->prepareDeltaToPostWR(data, true);
    updateHandlerQueue(request);
}

void PLTrainOrdersHelpManager::sendOwed(const WTMap* help) {
    // The request is restored from its entry, body included, so it goes into the queue without
    // prepareDeltaToPostWR.
    const Ref<PLTrainOrdersHelpHandler> request = makeRef<PLTrainOrdersHelpHandler>(help);
    request->setPosition(middleOfMap());
    updateHandlerQueue(request);
}

bool PLTrainOrdersHelpManager::askForHelpForOrderModel(PLTrainOrderModel* order) {
    if (!order) return false;
    // The old record goes first, so that asking again doesn't leave two for one order.
    removeObject(getHelpFor(order->getOrderId()));
    const Ref<PLTrainOrdersHelpModel> help = makeRef<PLTrainOrdersHelpModel>(order, kHelpAsked);
    addObject(help);
    send(makeRef<PLTrainOrdersHelpHandler>(kHelpRequestAsk, order), Ref<WTMap>::adopt(help->getHelpRequestDataR()));
    return true;
}

void PLTrainOrdersHelpManager::helpNeighborOrder(PLTrainOrderModel* order, int gemsUsed, int levelBefore, int xpBefore) {
    // Leaves without a request on the player's own farm, or when no record exists for the order.
    if (!isVisiting() || !getHelpFor(order->getOrderId())) return;
    removeObject(getHelpFor(order->getOrderId()));
    const Ref<PLTrainOrdersHelpModel> help = makeRef<PLTrainOrdersHelpModel>(order, kHelpGiven);
    addObject(help);
    const Ref<WTMap> action = makeRef<WTMap>(), data = Ref<WTMap>::adopt(help->getHelpNeighbourDataR());
    action->setBool("is_help", true);
    action->setLong("user_xps", xpBefore);
    action->setInt("user_level", levelBefore);
    action->setInt("gem_used", gemsUsed);
    data->set("action_data", action);
    const Ref<PLTrainOrdersHelpHandler> request = makeRef<PLTrainOrdersHelpHandler>(kHelpRequestNeighbour, order);
    request->setActionData(action);
    // The price of a single piece, since the checker is asked for 1.
    const int price =
        Ref<PLResourceNeededInfo>::adopt(PLResourceChecker(nullptr).getResourceNeededInfoR(order->getMetaId(), 1))->getPrice();
    // Works out how many pieces the gems paid for, at most the whole order. At 4 gems each, 12
    // gems for an order of 10 give 3, and 50 gems give 12, cut to 10. A price of 0 gives 0 and
    // avoids the division.
    request->setBoughtCount(price > 0 ? std::min(gemsUsed / price, order->getItemCount()) : 0);
    countHelp(request->getNeighbourId(), 1);
    send(request, data);
}

// Returns the number of requests sent: 1, or 0 when there was no question to take back.
int PLTrainOrdersHelpManager::removeHelpRequiredTrainOrder(PLTrainOrderModel* order, bool sendVoucher, int gemsUsed) {
    if (!order || isVisiting() || !getHelpFor(order->getOrderId())) return 0;
    const Ref<WTArray> ids = makeRef<WTArray>();
    ids->addValue(makeRef<WTString>(order->getOrderId()));
    const Ref<WTMap> action = makeRef<WTMap>(), data = cancellation(order->getTrainSessionNum(), ids, false);
    action->setBool("is_help", false);
    action->setInt("gem_used", gemsUsed);
    data->set("action_data", action);
    removeObject(getHelpFor(order->getOrderId()));
    // This record isn't added to the list; it only serves to build the gift data.
    const Ref<PLTrainOrdersHelpModel> help = makeRef<PLTrainOrdersHelpModel>(order, kHelpClosed);
    // With a voucher the request is a thank-you carrying the gift data; otherwise it is a
    // cancellation carrying the map built above.
    send(makeRef<PLTrainOrdersHelpHandler>(sendVoucher ? kHelpRequestThank : kHelpRequestCancel, order),
        sendVoucher ? Ref<WTMap>::adopt(help->getSendGiftDataR()) : data);
    return 1;
}

int PLTrainOrdersHelpManager::cancelAllHelpsOnOrders(const WTArray* orderIds, int session) {
    const Ref<WTArray> asked = makeRef<WTArray>();
    // Must run before the records are released, as getHelpFor finds them by id. With ids "0", "3"
    // and "7" and a record only for "3", just "3" is collected.
    for (std::size_t i = 0; orderIds && i < orderIds->count(); ++i)
        if (getHelpFor(orderIds->getStringValueAtIndex(i, ""))) asked->addValue(orderIds->getValueAtIndex(i));
    // All records go, even those whose ids weren't passed in and even when no request follows.
    releaseHelpItems();
    if (asked->count() == 0) return 0;
    const Ref<PLTrainOrdersHelpHandler> request = makeRef<PLTrainOrdersHelpHandler>(kHelpRequestCancelAll, nullptr);
    countHelp(request->getNeighbourId(), static_cast<int>(asked->count()));
    // The cancellation is marked as expired on a visit, and not on the player's own farm.
    send(request, cancellation(session, asked, isVisiting()));
    return 1;
}

// The trains of that time may be gone: each request brings what its answer is about.
void PLTrainOrdersHelpManager::askHelpSuccessCallback(PLAskHelpHandler* handler, WTMap* reply, pl_kHelpRequestErrorCode code, int kind) {
    WTLog::log("\n LOG: CallBack : %d,", code);
    // The codes are compared as a range, so a new one placed between these two in the enum would
    // show the same message. The message is kept to the farm it concerns.
    if (code >= kHelpAlreadyGiven && code <= kHelpFilledBefore && handler->isOfThisFarm()) {
        setErrorMessage(text("TRAIN_ORDER_ALREADY_FILLED"), handler->getPosition());
        showErrorMessage();
    }
    if (PLTrainOrdersManager* orders = game()->getTrainOrdersManager()) {
        // A request to cancel all was made without an order, so it has its own callback and never
        // reaches the one for a single order.
        if (kind == kHelpRequestCancelAll) orders->cancelAllRequestsCallBack(handler->isOfThisFarm());
        else orders->updateOrderOnServerCallDone(static_cast<PLTrainOrdersHelpHandler*>(handler), reply, code);
    }
    // The base class gets the answer even when there is no orders manager.
    PLAskHelpManager::askHelpSuccessCallback(handler, reply, code, kind);
}
