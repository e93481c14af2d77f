/*
 * Looks up a level's coin range and excluded goods in one map, and draws a random reward from that
 * range. The map comes from a data file or a JSON string, and a lookup without a map reads the
 * file first.
 */
#include "PLTrainOrderJsonManager.h"

#include "PLLevelManager.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTJsonUtil.h"

static constexpr int USUAL_MIN = 7, USUAL_MAX = 12;

void PLTrainOrderJsonManager::updateCoinsInfoData() {
    constexpr int LAST_LEVEL = 66;
    levels_ = PLUtil::readDataFile("2_4_7", "coinsInfo.json");
    if (levels_->count() > 0) return;
    // Used when the file gave no entries. The keys are level numbers as text, just as the lookup
    // builds them.
    for (int level = 1; level <= LAST_LEVEL; ++level) {
        const Ref<WTMap> range = makeRef<WTMap>();
        range->setInt("base_coins", 10);
        range->setInt("min_coins", USUAL_MIN);
        range->setInt("max_coins", USUAL_MAX);
        levels_->set(std::to_string(level), range);
    }
}

void PLTrainOrderJsonManager::populateCoinsInfoMap(const std::string& json) {
    levels_ = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json));
}

WTMap* PLTrainOrderJsonManager::getCoinsInfoForLevel(int level) {
    if (!levels_) updateCoinsInfoData();
    // The table level is the key, and it may differ from the level passed in.
    return levels_->getValueForKey<WTMap>(std::to_string(PLLevelManager::sharedPLLevelManager(true)->getTableLevel(level)));
}

WTArray* PLTrainOrderJsonManager::getExcludedItemsForLevel(int level) {
    const WTMap* info = getCoinsInfoForLevel(level);
    return info ? info->getValueForKey<WTArray>("excluded_items") : nullptr;
}

int PLTrainOrderJsonManager::drawCoins(int level) {
    const WTMap* info = getCoinsInfoForLevel(level);
    // Each bound falls back by itself: an entry with only "max_coins" of 20 gives 7 to 20.
    const auto bound = [info](const char* key, int usual) { return info ? WTMap::getIntValueForKey(info, key, usual) : usual; };
    return PLUtil::getRandomNumberInRange(bound("min_coins", USUAL_MIN), bound("max_coins", USUAL_MAX), 123);
}
