/*
 * Hands out prepared orders by the player's level and a running number. getPresetOrderNumberKey
 * moves the player's order index on and returns the number, and getPresetOrderForOrderNumber then
 * builds the order of that number. Both read the level when they are called, so the second call
 * belongs right after the first.
 */
#include "PLPresetOrdersManager.h"

#include "Game.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLOrderItemModel.h"
#include "PLOrdersModel.h"
#include "PLUserState.h"
#include "PLUtil.h"

#include <limits>

// Level 1 gets none; the range runs from level 2 up to and including the configured maximum.
bool PLPresetOrdersManager::shouldGeneratePresetOrders() const {
    return playerLevel() > 1 && playerLevel() <= PLGameConstants::sharedGameConstants(true)->getPresetOrdersMaxLevel();
}

const WTMap* PLPresetOrdersManager::getPresetOrdersInfoForLevel(int level) {
    if (!presets_) presets_ = PLUtil::readDataFile("2_4_11", "presetOrders.json");
    return presets_->getValueForKey<WTMap>(std::to_string(level));
}

std::string PLPresetOrdersManager::getPresetOrderNumberKey() {
    PLUserState* player = game()->getUserStats();
    const int last = player->getOrderIndex();
    if (!shouldGeneratePresetOrders() || last < 0) return "";
    const WTMap* presets = getPresetOrdersInfoForLevel(playerLevel());
    const auto exists = [presets](int number) { return presets && presets->getValueForKey(std::to_string(number)); };
    // After order 3 comes 4 if the level has one, else 1 again; an index of 0 leads to 1. The test
    // against the maximum comes first, so that last + 1 cannot overflow.
    const int next = last < std::numeric_limits<int>::max() && exists(last + 1) ? last + 1 : 1;
    // The index is stored only for a number that exists, so a level without orders leaves the
    // player's place as it was.
    if (!exists(next)) return "";
    player->setOrderIndex(next);
    return std::to_string(next);
}

Ref<PLOrdersModel> PLPresetOrdersManager::getPresetOrderForOrderNumber(const std::string& number) {
    const WTMap* presets = getPresetOrdersInfoForLevel(playerLevel());
    return presets ? generateOrderModelFromPresetOrderMap(presets->getValueForKey<WTMap>(number)) : nullptr;
}

Ref<PLOrdersModel> PLPresetOrdersManager::generateOrderModelFromPresetOrderMap(const WTMap* preset) {
    const auto* goods = preset ? preset->getValueForKey<WTMap>("order_items") : nullptr;
    const int coins = WTMap::getIntValueForKey(preset, "coins", 0), xps = WTMap::getIntValueForKey(preset, "xp", 0);
    if (!goods || coins <= 0 || xps <= 0) return nullptr;
    const Ref<WTArray> items = makeRef<WTArray>();
    // Counts outside 1 to 32767 are skipped, because the cast to 16 bits would turn them into
    // other numbers.
    for (const auto& [key, unused] : *goods)
        if (const int count = WTMap::getIntValueForKey(goods, key, 0); count > 0 && count <= std::numeric_limits<std::int16_t>::max())
            items->addValue(makeRef<PLOrderItemModel>(key, static_cast<std::int16_t>(count)));
    if (items->count() == 0) return nullptr;
    const std::string client = WTMap::getStringValueForKey(preset, "client", "");
    const Ref<PLOrdersModel> order = makeRef<PLOrdersModel>();
    order->setCoins(coins);
    order->setXPs(xps);
    order->setOrderItems(items);
    order->setClientMetaId(client);
    order->setOrderName(client.empty() ? " " : client);       // a saved order needs a name
    return order;
}
