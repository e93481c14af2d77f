/*
 * Keeps the orders on the board and the one load of the truck, and hands each change to the delta
 * manager for saving. Orders come in from the saved game or from a template controller and go
 * through place, which gives them a position, a client and an entry in orders_. Shipping takes the
 * goods, records the reward for the truck, sends it off and puts a new order in the same position.
 * The reward is paid only when the truck is emptied. Steps that belong together run under a
 * PLSavePause, and the sign is told to refresh after changes.
 */
#include "PLOrdersManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLGameState.h"
#include "PLLevelManager.h"
#include "PLMainController.h"
#include "PLOrderItemMenuCell.h"
#include "PLOrderItemModel.h"
#include "PLOrderTemplateController.h"
#include "PLOrderTruck.h"
#include "PLOrdersBoard.h"
#include "PLOrdersPopup.h"
#include "PLPopUpManager.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLVGOrderClient.h"
#include "SoundManager.h"
#include "WTConversion.h"

#include <algorithm>
#include <cstdint>

namespace {

constexpr const char* TRUCK_ID = "1";
// Refreshes asked for within this half second replace each other, so a run of changes redraws the
// sign once.
constexpr float SOON = 0.5f;

int level() { return game()->getUser()->getLevel(); }
// Neither cast is checked, so put nothing but PLOrdersModel into orders_ and nothing but
// PLOrderItemModel into an order's items.
const PLOrderItemModel* itemOf(const Ref<WTObject>& line) { return static_cast<const PLOrderItemModel*>(line.get()); }
const PLOrdersModel* orderOf(const Ref<WTObject>& entry) { return static_cast<const PLOrdersModel*>(entry.get()); }

}

PLOrdersManager::PLOrdersManager() : orders_(makeRef<WTMap>()) {}
PLOrdersManager::~PLOrdersManager() = default;

// The saved game

bool PLOrdersManager::loadArrayFromServer(WTArray* orders, bool topUp) {
    // Without a list the present board stays as it is.
    if (!orders) return false;
    orders_ = makeRef<WTMap>();
    for (const auto& entry : *orders) {
        const Ref<PLOrdersModel> order = makeRef<PLOrdersModel>();
        if (!order->populate(dynamic_cast<const WTMap*>(entry.get()))) continue;
        // Earlier versions let the same client wait several times.
        if (giveToWhoIsFree(order)) PLDeltaManager::sharedDeltaManager(true)->addObject(order, kObjectOrderBoard);
        // Entered only after the check for its client: that check compares with the orders read so
        // far, and the order would otherwise find itself. Of two orders with one client, the
        // earlier keeps it.
        orders_->setKeyValue(order->getTemplateNumber(), order);
    }
    if (topUp) addOrderToMapIfAvailable(Ref<WTMap>::adopt(getFilledPosMapR()));
    return true;
}

bool PLOrdersManager::populateTruckOrder(WTMap* truck) {
    // Made new even if reading fails, so an old load does not survive.
    truck_ = makeRef<PLOrdersTruckModel>();
    return truck_->populate(truck);
}

// Serves both ends of a trip: shipping writes the reward, and emptying the truck writes zeros into
// the same record.
void PLOrdersManager::postDeliveredOrderToServer(int coins, int xps, const std::string& clientId) {
    if (!truck_) truck_ = makeRef<PLOrdersTruckModel>();
    truck_->setCoins(coins);
    truck_->setXPs(xps);
    truck_->setClientId(clientId);
    PLDeltaManager::sharedDeltaManager(true)->addObject(truck_, kObjectTruck);
}

// The board

PLOrdersModel* PLOrdersManager::getOrder(const std::string& key) const { return orders_->getValueForKey<PLOrdersModel>(key); }

// The caller owns the result and has to adopt it. Null means that there are no orders.
WTMap* PLOrdersManager::getFilledPosMapR() const {
    if (orders_->count() == 0) return nullptr;
    auto* filled = new WTMap();
    for (const auto& [key, order] : *orders_) filled->setInt(key, orderOf(order)->getPosition());
    return filled;
}

// Orders without a client are left out, so the map can be empty though the board is not. Null,
// which the caller must expect, means no orders at all.
WTMap* PLOrdersManager::getFilledPosClientsMapR() const {
    if (orders_->count() == 0) return nullptr;
    auto* clients = new WTMap();
    for (const auto& [key, order] : *orders_)
        if (const std::string& client = orderOf(order)->getClientMetaId(); !client.empty()) clients->setString(client, client);
    return clients;
}

// Marks the position it returns as taken, so repeated calls with one map give different ones: with
// "1" and "3" filled and a max of 4 they give 2, then 4, then 0 for none. Positions are looked up
// as text among keys that are template numbers, so the two have to agree.
int PLOrdersManager::getAvailablePosition(WTMap* filled, int max) {
    for (int position = 1; position <= max; ++position) {
        const std::string key = std::to_string(position);
        if (filled->getValueForKey(key)) continue;
        filled->setInt(key, position);
        return position;
    }
    return 0;
}

// Nobody waits twice: an order of somebody who has one on the board becomes another's. True if it did.
bool PLOrdersManager::giveToWhoIsFree(PLOrdersModel* order) const {
    // The order itself must not be on the board yet, or it would meet its own client here.
    const Ref<WTMap> waiting = Ref<WTMap>::adopt(getFilledPosClientsMapR());
    if (!waiting || !waiting->getValueForKey(order->getClientMetaId())) return false;
    // If all clients are waiting, this falls back to the first one, and a repeat remains.
    const PLVGOrderClient* client = PLOrderTemplateController::getRamdomClientFromArray(this, PLOrderTemplateController::getClients());
    if (!client) return false;
    // Just the client changes. Coins and experience keep the multipliers of the client they were
    // worked out with.
    order->setClientMetaId(client->getKey());
    order->setOrderName(client->getName());
    return true;
}

void PLOrdersManager::place(PLOrdersModel* order, int position) {
    // The position is set before the template number is used, and the client is settled before the
    // order enters orders_, where giveToWhoIsFree would take it for another one.
    order->setPosition(position);
    order->setClientId(order->getTemplateNumber());
    giveToWhoIsFree(order);
    makeLog(order, "ORDERADDNEW");
    PLDeltaManager::sharedDeltaManager(true)->addObject(order, kObjectOrderBoard);
    orders_->setKeyValue(order->getTemplateNumber(), order);
}

// A neighbour's farm shows no orders, and the player's own wait at home.
void PLOrdersManager::addOrderToMapIfAvailable(WTMap* filledPositions) {
    if (isVisiting()) return;
    const bool empty = orders_->count() == 0;
    const int max = PLLevelManager::sharedPLLevelManager(true)->getOrdersCountForLevel(level());
    // A board with 4 of 6 orders wants 2 more. An empty one starts with 2 at most, and during the
    // tutorial with 1; a tutorial board that has an order gets none.
    int wanted = std::min(max - static_cast<int>(orders_->count()), empty ? 2 : max);
    if (game()->getTutorialManager()->isTutorialActive()) wanted = empty ? std::min(wanted, 1) : 0;
    if (wanted < 1) return;
    // Shared with the caller, whose map also receives the positions given out here.
    const Ref<WTMap> filled = filledPositions ? Ref<WTMap>(filledPositions) : makeRef<WTMap>();
    const PLSavePause pause = PLSavePause::begin("the order board is being filled");
    // One maker serves the whole batch, so the tables are read once. It looks at the board anew
    // for each order and so sees those just placed.
    const Ref<PLOrderTemplateController> maker = makeRef<PLOrderTemplateController>(this);
    for (; wanted > 0; --wanted)                      // one by one, for the next client is one who does not wait yet
        for (const Ref<PLOrdersModel>& order : maker->generateNewOrders(1))
            if (const int position = getAvailablePosition(filled, max)) place(order, position);
    updateOrdersBoard();
}

int PLOrdersManager::getCountOfImpossibleOrders() const {
    return static_cast<int>(std::ranges::count_if(*orders_, [](const auto& entry) { return orderOf(entry.second)->isOrderImpossible(); }));
}

int PLOrdersManager::getShownCoins(const PLOrdersModel* order) {
    return PLEventManagerDoubleCoinsEvent::getShownCoins(order->getCoins(), PLEventManagerDoubleCoinsEvent::forTruckOrders());
}

// Each line is compared with the storage by itself. An order without lines counts as completed.
bool PLOrdersManager::getIsOrderCompleted(const PLOrdersModel* order) const {
    const PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    return std::ranges::all_of(*order->getOrderItems(),
        [storage](const auto& line) { return storage->getCountForKey(itemOf(line)->getMetaId()) >= itemOf(line)->getCount(); });
}

// The caller owns the array, as with the other methods ending in R.
WTArray* PLOrdersManager::getOrdersJsonR() const {
    auto* orders = new WTArray();
    for (const auto& [key, order] : *orders_) orders->addValue(Ref<WTMap>::adopt(orderOf(order)->getLogMapR()));
    return orders;
}

// What the player does with an order

// Goods, reward and the next order change together: a game that is closed in between knows all of it or nothing.
void PLOrdersManager::shipOrder(PLOrdersPopup* popup, PLOrderItemMenuCell* page, bool lastCropConfirmed) {
    const Ref<PLOrdersModel> order = getOrder(popup->getSelectedKey());
    PLOrderTruck* truck = PLOrderTruck::sharedInstance();
    // The truck holds one reward: a second one would push out the first.
    if (!order || order->getIsOrderDeleted() || !truck || !truck->getIsTruckAvailable() || (truck_ && truck_->isRewardWaiting())) return;
    // The player must get what the page promised: if it shows 40 but the order is now worth 20,
    // the page is refreshed and nothing is shipped.
    if (popup->getShownCoins() != getShownCoins(order)) return popup->refreshViews(popup->getCurrentPage()); // an event ended, or began
    const PLSavePause pause = PLSavePause::begin("an order is being shipped");
    const Ref<WTMap> requirement = makeRef<WTMap>();
    for (const auto& line : *order->getOrderItems()) requirement->setInt(itemOf(line)->getMetaId(), itemOf(line)->getCount());
    farm()->setWindowShown(true);                     // what is missing is offered
    PLResourceChecker checker(popup);
    // Nothing has been taken up to here, so leaving now changes neither goods nor order.
    if (!checker.checkResourcesAvailablity(requirement, PLResourceChecker::DEFAULT_MESSAGE, lastCropConfirmed)) {
        SoundManager::sharedSoundManager()->playOrderItemsMissingEffect();
        return;
    }
    Point drop = truck->getShopPosition();
    // The truck waits while the goods fly to it, half a second more for each line. Three lines
    // make 0.3 + 1.5 = 1.8, and the delay below is (1.8 + 0.2) * 0.75 = 1.5 seconds.
    float seconds = 0.3f;
    for (const auto& line : *order->getOrderItems()) {
        PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(itemOf(line)->getMetaId(), itemOf(line)->getCount(), drop);
        drop.y += 50;
        seconds += 0.5f;
    }
    // Ask for the multiplier once per shipment, because the call also credits the event points.
    // Widening comes before the product: 1,500,000,000 coins doubled would not fit an int.
    const std::int64_t coins = static_cast<std::int64_t>(order->getCoins()) * getCoinsMultiplierAndUpdateEventPointsForEvent();
    // Recorded before the truck leaves, as its way back shows sacks and coins by this record.
    postDeliveredOrderToServer(WTConversion::saturated(coins), order->getXPs(), TRUCK_ID);
    truck->deliverOrder((seconds + 0.2f) * 0.75f);
    updateOrdersBoard();
    PLTutorialManager* tutorial = game()->getTutorialManager();
    // Has to be done before the next order is made. While this step is open in an active tutorial,
    // generateNewOrders would hand out the lesson's order again.
    if (!tutorial->isDone(kStepShipOrder)) tutorial->setDone(kStepShipOrder);
    deletePrevAndGenerateNew(popup->getSelectedKey(), page, true);
    game()->getPopUpManager()->closePopUp(popup);
    SoundManager::sharedSoundManager()->playOrderFilledEffect();
    game()->getQuestManager()->performQuestAction(kQuestTruckOrderShipped, kQuestAnyItem, 1);
    if (!tutorial->isDone(kStepOrderShipped)) PLAnalyticsManager::sharedPLAnalyticsManager()->logForTutorials("V145_ORDERBOARD3");
}

// Returns the key of the order now in that place, or the old key if there was nothing to replace
// or no new order could be made. The page may be null.
std::string PLOrdersManager::deletePrevAndGenerateNew(const std::string& key, PLOrderItemMenuCell* page, bool fulfilled) {
    updateOrdersBoard();
    const Ref<PLOrdersModel> old = getOrder(key);
    if (!old) return key;
    const PLSavePause pause = PLSavePause::begin("an order is being replaced");
    makeLog(old, fulfilled ? "ORDERFULFILL" : "ORDERDELETE");
    // Taken out before the new one is made, so the old order no longer blocks its client or counts
    // among the impossible ones.
    orders_->deleteValueForKey(key);
    const std::vector<Ref<PLOrdersModel>> made = makeRef<PLOrderTemplateController>(this)->generateNewOrders(1);
    if (made.empty()) {
        // Nothing takes over its saved entry: worth nothing, it is left out at the next load.
        old->setCoins(0);
        PLDeltaManager::sharedDeltaManager(true)->addObject(old, kObjectOrderBoard);
        return key;
    }
    const Ref<PLOrdersModel> order = made.front();
    order->setIsNewOrder(fulfilled);
    if (!fulfilled) {
        PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
        // A deleted order is replaced by one that is published later: at time 1000 with a wait of
        // 600 it is due at 1600. A shipped order's successor can be seen at once.
        order->setPublishTime(now() + levels->getOrderDeleteTimeForLevel(level()));
        order->setSpeedUpCost(levels->getOrderSpeedupCostForLevel(level()));
    }
    place(order, old->getPosition());
    if (page) {
        page->setCoinsCount(order->getCoins());
        page->setXPsCount(order->getXPs());
    }
    return order->getTemplateNumber();
}

// Ends the wait by publishing the order now. The price stored in the order is not charged here.
void PLOrdersManager::speedupOrder(PLOrdersModel* order) {
    order->setPublishTime(now());
    PLDeltaManager::sharedDeltaManager(true)->addObject(order, kObjectOrderBoard);
    updateOrdersBoard();
}

// An event pays more for each order, and counts it.
int PLOrdersManager::getCoinsMultiplierAndUpdateEventPointsForEvent() {
    // Not a plain query: with an event running, each call pays its points. For display use
    // getShownCoins.
    PLEventManagerDoubleCoinsEvent* event = PLEventManagerDoubleCoinsEvent::forTruckOrders();
    if (!event) return 1;
    playEventPointBrazierEffectForEventPoints(event->payAction("TRUCKORDER_EVENT_POINTS"));
    return event->getIncrementFactor();
}

void PLOrdersManager::playEventPointBrazierEffectForEventPoints(int points) {
    const PLOrderTruck* truck = PLOrderTruck::sharedInstance();
    if (truck)
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(
            truck->getShopPosition(), points, kBezierEventPoints, "truck_event.png", 0.7f);
}

void PLOrdersManager::makeLog(const PLOrdersModel* order, const std::string& event) {
    if (order->getOrderItems()->count() == 0) return;
    // Holds the map until the log call is over, since the list of items passed to it is taken from
    // inside.
    const Ref<WTMap> log = Ref<WTMap>::adopt(order->getLogMapR());
    PLAnalyticsManager::sharedPLAnalyticsManager()->logForOders(event, order->getTemplateNumber(), order->getClientId(), order->getCoins(),
        order->getXPs(), log->getValueForKey<WTArray>("order_items"));
}

// The sign on the farm

void PLOrdersManager::updateOrdersBoard() { if (board_) board_->scheduleRefresh(SOON); }
PLOrdersBoard* PLOrdersManager::getPLOrdersBoard() const { return board_; }

void PLOrdersManager::setPLOrdersBoard(PLOrdersBoard* board) {
    // Null is allowed and turns the refreshes off; a new sign is scheduled for its first look
    // right away.
    board_ = board;
    updateOrdersBoard();
}
