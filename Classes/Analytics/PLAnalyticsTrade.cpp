// What the player trades, as the hub reports it: truck and train, the stall, the newspaper and who comes to the farm.
#include "PLAnalyticsManager.h"

#include "Game.h"
#include "PLAnalyticsEvent.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLGameState.h"
#include "PLTrainOrdersManager.h"
#include "WTArray.h"
#include "WTMap.h"

using Report = PLAnalyticsEvent;

// The truck

void PLAnalyticsManager::logForOders(const std::string& event, const std::string&, const std::string&, int coins, int xps, WTArray* items) {
    // The double coins event matters only when an order is fulfilled; for other event names this
    // stays null and the plain form is sent. The template and order ids are accepted but not sent.
    const auto* running = event == "ORDERFULFILL" ? PLEventManagerDoubleCoinsEvent::forTruckOrders() : nullptr;
    Report log(event);
    log.with("coins_reward", coins);
    // While the event runs, its points take the place of experience and items. A fulfilled order
    // with 40 coins and 7 xps then reports coins_reward 40 and the event's points, but not the 7.
    if (running) log.during(running).with("event_points_reward", running->getEventPointsPerAction());
    else log.with("xp_reward", xps).with("items_needed", items);
    log.send();
}

void PLAnalyticsManager::logTruckOrderGetNew(const std::string& event, int gems) {
    Report log(event);
    log.with("gems_paid", gems);
    // Looked up whatever the event's name is, unlike in logForOders. The time left is added only
    // while an event runs.
    if (const auto* running = PLEventManagerDoubleCoinsEvent::forTruckOrders())
        log.during(running).with("event_time_left", static_cast<std::int64_t>(running->getEventRemainingTime()));
    log.send();
}

// The train

void PLAnalyticsManager::logTrainOrdersAddNew(const std::string& event) {
    // The orders manager writes into a scratch map, and only its train_orders entry moves on to
    // the report. That key must therefore match the one populateOrderLogs uses.
    const Ref<WTMap> orders = makeRef<WTMap>();
    game()->getTrainOrdersManager()->populateOrderLogs(orders);
    Report(event).with("train_orders", orders->getValueForKey("train_orders")).send();
}

void PLAnalyticsManager::logTrainFullFillOrder(const std::string& event, int coins, int xps, const std::string& itemKey, int count) {
    Report(event).with("xp_reward", xps).with("coins_reward", coins).with("product_id", itemKey).with("product_num", count).send();
}

void PLAnalyticsManager::logTrainAskHelpOrder(const std::string& event, const std::string& itemKey, int count) {
    Report(event).with("product_id", itemKey).with("product_num", count).send();
}

void PLAnalyticsManager::logTrainHelpOrder(
    const std::string& event, const std::string& itemKey, int count, const std::string& neighbourId) {
    // The helped neighbour goes under player2_id, whereas the stall and newspaper events use
    // neighbor_id.
    Report(event).with("product_id", itemKey).with("product_num", count).with("player2_id", neighbourId).send();
}

void PLAnalyticsManager::logTrainOrdersCompleteShipment(const std::string& event, int points, int xps) {
    // The points of this shipment are sent as points_reward, separately from what withTrainPoints
    // adds.
    Report(event).with("xp_reward", xps).with("points_reward", points).withTrainPoints().send();
}

void PLAnalyticsManager::logTrainCastOff(const std::string& event, int ordersLeft, std::int64_t timeLeft) {
    Report(event).with("remaining_order", ordersLeft).with("time_left", timeLeft).send();
}

void PLAnalyticsManager::logTrainGetNow(const std::string& event, int gems, std::int64_t timeLeft) {
    Report(event).with("gems_paid", gems).with("time_left", timeLeft).send();
}

void PLAnalyticsManager::logTrainLeaderBoard(const std::string& event) { Report(event).withTrainPoints().send(); }

void PLAnalyticsManager::logTrainRepairStats(const std::string& event, int type, int gems, std::int64_t timeLeft, int coins) {
    // The type decides which arguments are read; the others are ignored. Coins are the whole price
    // in the first two cases and the missing part in the short cut cases. Type 3 with 4 gems and
    // 200 coins sends gems_cost 4 and coins_shortage 200. Offers use gems_cost and completed
    // payments gems_paid, so a new type should keep to that split.
    switch (type) {
    case kTrainRepairOpened: return Report(event).with("coins_price", coins).send();
    case kTrainRepairPaid: return Report(event).with("coins_paid", coins).send();
    case kTrainRepairShortCutOffered: return Report(event).with("gems_cost", gems).with("coins_shortage", coins).send();
    case kTrainRepairShortCutUsed: return Report(event).with("gems_paid", gems).with("coins_shortage", coins).send();
    case kTrainRepairSpeedUpOffered: return Report(event).with("gems_cost", gems).with("time_left", timeLeft).send();
    case kTrainRepairSpeedUpUsed: return Report(event).with("gems_paid", gems).with("time_left", timeLeft).send();
    // kTrainRepairNone and unknown numbers send nothing at all.
    default: return;
    }
}

// Stall and newspaper

void PLAnalyticsManager::logRoadSideAddOrCollect(const std::string& event, const std::string& itemKey, int count, int coins) {
    // Adding and collecting share this form, so the event's name alone tells them apart. The coins
    // are the price, while logRoadSideBuy reports them as paid.
    Report(event).with("product_id", itemKey).with("product_num", count).with("coins_price", coins).send();
}

void PLAnalyticsManager::logRoadSideBuy(
    const std::string& event, const std::string& neighbourId, const std::string& itemKey, int count, int coins) {
    Report(event).with("product_id", itemKey).with("coins_paid", coins).with("neighbor_id", neighbourId).with("product_num", count).send();
}

void PLAnalyticsManager::logSaleDeletedOrSpeedUp(const std::string& event, const std::string& itemKey, int count, int coins, int gems) {
    // Both coins and gems are passed on for either use, whichever of them the event is about.
    Report(event).with("product_id", itemKey).with("product_num", count).with("coins_price", coins).with("gems_paid", gems).send();
}

void PLAnalyticsManager::logNewSlotAdded(const std::string& event, int slot, int value, const std::string& paidWith) {
    // The text decides what the value means: with exactly "friends", 3 is sent as friends 3; with
    // other text it is sent as gems_paid 3.
    Report(event).with("slot_num", slot).with(paidWith == "friends" ? "friends" : "gems_paid", value).send();
}

void PLAnalyticsManager::logNewsPaperClick(
    const std::string& event, const std::string& sellerId, const std::string& itemKey, int count, int coins) {
    // A click reports coins_price under the same key as the stall's offer, not coins_paid as a
    // purchase does.
    Report(event).with("product_id", itemKey).with("coins_price", coins).with("neighbor_id", sellerId).with("product_num", count).send();
}

void PLAnalyticsManager::logItemSaleEvent(const std::string& event, const std::string& itemKey, int count, int gems) {
    // Uses item_id and item_quantity where the other trades here use product_id and product_num;
    // the keys are not interchangeable.
    Report(event).with("item_quantity", count).with("gems_cost", gems).with("item_id", itemKey).send();
}

// Visitors and the peddler

void PLAnalyticsManager::logNpcEvents(
    const std::string& event, const std::string& visitorKey, const std::string& itemKey, int count, int price, kGPremiumItemType type) {
    Report log(event);
    log.with("npc_id", visitorKey).with("product_id", itemKey);
    // While a visitors' event runs, its own values replace count and price.
    if (const auto* running = PLEventManagerDoubleCoinsEvent::forVisitors()) log.during(running);
    else {
        log.with("product_num", count);
        // Only gems and coins have a key for the price. With another type the count is still sent,
        // but the price is left out.
        if (type == kPremiumGems || type == kPremiumCoins) log.with(type == kPremiumGems ? "gems_cost" : "coins_price", price);
    }
    log.send();
}

void PLAnalyticsManager::logPeddlerBuyEvent(const std::string& event, const std::string& itemKey, int count, int coins) {
    Report(event).with("product_id", itemKey).with("product_num", count).with("coins_price", coins).send();
}

void PLAnalyticsManager::logPeddlerAskEvent(const std::string& event, const std::string& itemKey, int gems) {
    // Asking the peddler is priced in gems and has no count, while buying from him is reported in
    // coins.
    Report(event).with("product_id", itemKey).with("gems_cost", gems).send();
}
