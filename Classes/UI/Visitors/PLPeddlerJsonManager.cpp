/*
 * Finds the band of levels that the player is in and works out from it the coin limit and the
 * excluded goods of an offer. The table is read on construction, with the built-in one taking over
 * when the file yields no entries.
 */
#include "PLPeddlerJsonManager.h"

#include "Game.h"
#include "PLLevelManager.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTJsonUtil.h"

#include <cstdlib>

// Level 33 lies in two bands, but both give 2500 coins: 300 + 100 * 22 in the first, the plain
// base in the second.
static constexpr const char* BUILT_IN = R"({
    "1_7": {"base_coins": 100, "increment_coins": 0},
    "8_9": {"base_coins": 100, "increment_coins": 50},
    "10_11": {"base_coins": 200, "increment_coins": 50, "excluded_items": ["3_2_1", "3_2_2", "3_2_3"]},
    "12_33": {"base_coins": 300, "increment_coins": 100, "excluded_items": ["3_2_1", "3_2_2", "3_2_3"]},
    "33_76": {"base_coins": 2500, "increment_coins": 0, "excluded_items": ["3_2_1", "3_2_2", "3_2_3"]}})";

void PLPeddlerJsonManager::updateLevelInfoData() {
    levels_ = PLUtil::readDataFile("2_4_10", "peddlerLevelInfo.json");
    if (levels_->count() == 0) populateLevelInfoMap(BUILT_IN);
}

void PLPeddlerJsonManager::populateLevelInfoMap(const std::string& json) {
    levels_ = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json));
}

static int tableLevelOf(int level) { return PLLevelManager::sharedPLLevelManager(true)->getTableLevel(level); }

WTMap* PLPeddlerJsonManager::getLevelInfoForLevel(int) {
    const int level = tableLevelOf(playerLevel());
    for (const auto& [key, band] : *levels_) {
        const std::size_t mark = key.find('_');
        // A key without an underscore covers a single level: "5" gives first and last 5.
        const int first = std::atoi(key.c_str()), last = mark == std::string::npos ? first : std::atoi(key.c_str() + mark + 1);
        if (level < first || level > last) continue;
        firstLevel_ = first;
        return dynamic_cast<WTMap*>(band.get());
    }
    return nullptr;
}

// At level 9 the built-in table gives 100 + 50 * (9 - 8 + 1) = 200. The lookup must run first, as
// it sets firstLevel_ from the player's own band; the level passed in should therefore be the
// player's. Without a band the limit is 0.
int PLPeddlerJsonManager::getMaxCoinsForLevel(int level) {
    const WTMap* band = getLevelInfoForLevel(level);
    return band ? WTMap::getIntValueForKey(band, "base_coins", 100) +
                      WTMap::getIntValueForKey(band, "increment_coins", 0) * (tableLevelOf(level) - firstLevel_ + 1)
                : 0;
}

WTArray* PLPeddlerJsonManager::getExcludedItemsForLevel(int level) {
    const WTMap* band = getLevelInfoForLevel(level);
    return band ? band->getValueForKey<WTArray>("excluded_items") : nullptr;
}
