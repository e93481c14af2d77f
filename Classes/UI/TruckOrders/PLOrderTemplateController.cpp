/*
 * Builds truck orders that are not on the board yet. Each one asked for is the lesson's fixed
 * order, a prepared one or a random one, tried in that sequence, and those that give no experience
 * are dropped. A random order gets a client who is not waiting yet, then for each kind a type, a
 * good of that type's group and a count; rewards are summed on the way and scaled by the client.
 * The board is read but not changed, so a caller who wants different clients must place each order
 * before asking for the next.
 */
#include "PLOrderTemplateController.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLLevelManager.h"
#include "PLOrderItemModel.h"
#include "PLOrdersManager.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGOrderClient.h"
#include "PLVGStorageOperationProduct.h"
#include "VGCategory.h"
#include "WTMapI.h"

#include <algorithm>
#include <limits>
#include <map>

// May give back fewer orders than asked for. A random order that found no goods has rewards of 0
// from generateNewOrder and is sorted out here by its missing experience. The lesson's order can
// only be the first of a batch.
std::vector<Ref<PLOrdersModel>> PLOrderTemplateController::generateNewOrders(int count) {
    std::vector<Ref<PLOrdersModel>> orders;
    PLTutorialManager* tutorial = game()->getTutorialManager();
    for (int i = 0; i < count; ++i) {
        const std::string preset = presets_.getPresetOrderNumberKey();
        Ref<PLOrdersModel> order;
        if (i == 0 && tutorial->isTutorialActive() && !tutorial->isDone(kStepShipOrder)) order = getDefaultOrderForTutorial();
        else if (!preset.empty()) order = presets_.getPresetOrderForOrderNumber(preset);
        if (!order) order = generateRandomOrder();
        if (order->getXPs() > 0) orders.push_back(order);
    }
    return orders;
}

Ref<PLOrdersModel> PLOrderTemplateController::getDefaultOrderForTutorial() {
    constexpr const char* EGG = "3_4_2";
    const Ref<WTArray> items = makeRef<WTArray>();
    items->addValue(makeRef<PLOrderItemModel>(EGG, std::int16_t{1}));
    Ref<PLOrdersModel> order = makeRef<PLOrdersModel>();
    order->setOrderItems(items);
    order->setCoins(3);
    order->setXPs(2);
    order->setPublishTime(now());
    order->setClientId("1");
    order->setOrderName(text("FIRST_ORDER_CLIENT_NAME"));
    return order;
}

Ref<PLOrdersModel> PLOrderTemplateController::generateRandomOrder() {
    const int level = game()->getUser()->getLevel();
    // Once the board holds as many impossible orders as the level allows, goods of missing makers
    // are left out of the draw. With a limit of 2 and two such orders waiting, the next one is
    // filtered.
    const bool filter =
        board_->getCountOfImpossibleOrders() >= PLLevelManager::sharedPLLevelManager(true)->getMaxImpossibleOrdersCountForLevel(level);
    const Ref<WTMap> types = chances_.getProdTypeConstructedProbMapForLevel(level, filter);
    return generateNewOrder(getClients(), chances_.getRandomProdTypeCountForLevel(level), types, level);
}

std::vector<PLVGOrderClient*> PLOrderTemplateController::getClients() {
    std::vector<PLVGOrderClient*> clients;
    const auto* category = dynamic_cast<const VGCategory*>(VGObject::getCategory(2, 7));
    const Ref<WTArray> all = Ref<WTArray>::adopt(category && category->getItems() ? category->getItems()->getAllValuesN() : nullptr);
    for (std::size_t i = 0; all && i < all->count(); ++i)
        if (auto* client = all->getValueAtIndex<PLVGOrderClient>(i)) clients.push_back(client);
    // Makes front() in getRamdomClientFromArray the client with the lowest id, however the
    // category lists them.
    std::ranges::sort(clients, {}, &PLVGOrderClient::getID);
    return clients;
}

PLVGOrderClient* PLOrderTemplateController::getRamdomClientFromArray(
    const PLOrdersManager* board, const std::vector<PLVGOrderClient*>& clients) {
    const Ref<WTMap> taken = Ref<WTMap>::adopt(board->getFilledPosClientsMapR());
    // Free clients all get the weight 1, so none of them is preferred.
    const Ref<WTMap> free = makeRef<WTMap>();
    for (const PLVGOrderClient* client : clients)
        if (taken && !taken->getValueForKey(client->getKey())) free->setDouble(client->getKey(), 1);
    // Reached when all clients are waiting, and also for an empty board, where the map of taken
    // clients is null and nobody was entered as free.
    if (free->count() == 0) return clients.empty() ? nullptr : clients.front();
    return VGObject::get<PLVGOrderClient>(PLUtil::getByProbability(free));
}

Ref<PLOrdersModel> PLOrderTemplateController::generateNewOrder(
    const std::vector<PLVGOrderClient*>& clients, int kinds, WTMap* typeWeights, int level) {
    const PLVGOrderClient* client = getRamdomClientFromArray(board_, clients);
    const float coinFactor = client ? static_cast<float>(client->getCoinMultiplier()) : 1,
                xpFactor = client ? static_cast<float>(client->getXpMultiplier()) : 1;
    float coins = 0, xps = 0;
    const Ref<WTArray> items = makeRef<WTArray>();
    std::map<std::string, Ref<WTMap>> goods;          // of each group, those not in the order yet
    for (int i = 0; typeWeights && i < kinds; ++i) {
        const std::string type = PLOrderTemplateManager::getRandomKeyFromMap(typeWeights),
                          group = PLOrderTemplateManager::getChoppedCorrectKey(type);
        if (type.empty()) break;
        // A type is drawn at most once for an order.
        typeWeights->deleteValueForKey(type);
        // Different types can belong to one group. They then share this map, from which each
        // chosen good is deleted below, so an order does not ask for the same good on two lines.
        Ref<WTMap>& weights = goods[group];
        if (!weights) weights = chances_.getProdConstructedProbMapForLevel(level, group);
        const auto [key, count] = chances_.getRandomProdForLevelAndType(level, group, kinds, weights);
        const auto* product = VGObject::get<PLVGStorageOperationProduct>(key);
        // An item keeps its count in 16 bits, so more than 32767 is refused. A kind skipped here
        // is not drawn again; the order just gets one line fewer.
        if (!product || count > std::numeric_limits<std::int16_t>::max()) continue;
        weights->deleteValueForKey(key);
        coins += static_cast<float>(product->getOrderRewardCoins()) * static_cast<float>(count);
        xps += static_cast<float>(product->getOrderRewardXps()) * static_cast<float>(count);
        items->addValue(makeRef<PLOrderItemModel>(key, static_cast<std::int16_t>(count)));
    }
    // Rounds to the nearest whole number, but an order with goods pays at least 1: 14.4 becomes
    // 14, 14.5 becomes 15 and 0.2 becomes 1. Without goods the result is 0, which
    // generateNewOrders relies on. The upper bound keeps the cast within an int.
    const auto rounded = [least = items->count() > 0 ? 1 : 0](float sum) {
        return std::max(least, static_cast<int>(std::clamp(static_cast<double>(sum) + 0.5, 0.0, 1e9)));
    };
    Ref<PLOrdersModel> order = makeRef<PLOrdersModel>();
    order->setCoins(rounded(coins * coinFactor));
    order->setXPs(rounded(xps * xpFactor));
    order->setOrderItems(items);
    order->setPublishTime(now());
    order->setOrderName(client ? client->getName() : " ");
    order->setClientMetaId(client ? client->getKey() : "");
    return order;
}
