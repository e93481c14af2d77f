/*
 * Answers what a level needs, pays and unlocks from a JSON table of which it keeps the rows near
 * the levels asked for. populateLevelUpInfo fills two maps: levels_ holds a row with its
 * categories merged, unlocks_ what the row has over the one before. Rows once held are not
 * replaced, so another read just fills gaps. The const lookups do not read the table; whoever
 * needs a distant level first calls updateJsonFromServerFromLevel. Order values and item counts
 * fall back to lastRow_ above the table's end.
 */
#include "PLLevelManager.h"

#include "Game.h"
#include "PLAnimalManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLFarmManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLLevelUpCellInfo.h"
#include "PLPetManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGProduct.h"
#include "WTFileUtil.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTUtil.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>

namespace {

Ref<PLLevelManager> theLevelManager;
// Stands for a count that is not there, which must not be mistaken for a stored 0. In gained() it
// lies below 1, so a missing item counts as not had before.
constexpr int ABSENT = -1000;
constexpr std::string_view CATEGORIES[] = {"siloItems", "storeItems", "obstacles", "Treeoutputs", "makeroutputs", "Animalfeed"};

bool isCategory(std::string_view key) { return std::ranges::find(CATEGORIES, key) != std::end(CATEGORIES); }
int intIn(const WTMap* map, std::string_view key, int fallback) {
    return map && map->getValueForKey(key) ? WTMap::getIntValueForKey(map, key, fallback) : fallback;
}

// Everything of a level in one map, whatever its category.
Ref<WTMap> flattened(const WTMap* level) {
    Ref<WTMap> info = makeRef<WTMap>();
    for (const auto& [key, value] : *level) {
        if (!isCategory(key)) {
            info->setInt(key, intIn(level, key, 0));
            continue;
        }
        const auto* items = dynamic_cast<const WTMap*>(value.get());
        if (!items) continue;
        for (const auto& [item, unused] : *items)
            if (const int count = intIn(items, item, ABSENT); !item.empty() && count != ABSENT) info->setInt(item, count);
    }
    return info;
}

// Per category what a level has more than the one before: "N2" for two of something new, "1" for one more.
Ref<WTMap> gained(const WTMap* level, const WTMap* before) {
    Ref<WTMap> unlocks = makeRef<WTMap>();
    const float version = WTUtil::getBundledVersion();
    for (const auto& [key, value] : *level) {
        if (!isCategory(key)) {
            unlocks->setInt(key, intIn(level, key, 0));
            continue;
        }
        const auto* items = dynamic_cast<const WTMap*>(value.get());
        if (!items || items->count() == 0) continue;
        const WTMap* earlier = mapIn(before, key);
        const Ref<WTMap> gains = makeRef<WTMap>();
        for (const auto& [item, unused] : *items) {
            const auto* product = VGObject::get<VGProduct>(item);
            // Goods outside the catalogue or not meant for this app version are left out of the
            // unlocks, and so are not given either.
            if (!product || !PLUtil::doVersionExistsBetween(version, product->getMinVersion(), product->getMaxVersion())) continue;
            // Had 2 and now 5 gives "3"; had none and now 2 gives "N2"; an equal or smaller count
            // gives no entry. Where the level before lacks the whole category, the full count is
            // written without the mark.
            const int count = intIn(items, item, ABSENT), had = earlier ? intIn(earlier, item, ABSENT) : 0;
            const bool isNew = earlier && had < 1;
            const int gain = earlier && !isNew ? count - had : count;
            if (gain > 0) gains->setString(item, (isNew ? "N" : "") + std::to_string(gain));
        }
        unlocks->set(key, gains);
    }
    return unlocks;
}

}

PLLevelManager* PLLevelManager::sharedPLLevelManager(bool create) {
    if (!theLevelManager && create) theLevelManager = makeRef<PLLevelManager>();
    return theLevelManager;
}

void PLLevelManager::releaseShared() { theLevelManager = nullptr; }

PLLevelManager::PLLevelManager() : levels_(makeRef<WTMap>()), unlocks_(makeRef<WTMap>()) {
    updateJsonFromServerFromLevel(game()->getUser()->getLevel());
}

PLLevelManager::~PLLevelManager() = default;

void PLLevelManager::updateJsonFromServerFromLevel(int level) {
    VGObject* file = VGObject::getObjectForKey("2_4_1");
    // Without this catalogue object the folder is unknown; the rows read earlier stay in use.
    if (!file) return;
    const std::string path = WTFileUtil::getBundledPathWithFile(PLUtil::getResourceFolderPath(file, 2) + "level.json");
    populateLevelUpInfo(WTFileUtil::getStringFromFile(path), level);
}

void PLLevelManager::populateLevelUpInfo(const std::string& json, int level) {
    const Ref<WTMap> table = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json));
    // A text that cannot be parsed leaves the former rows untouched.
    if (!table) return;
    const auto at = [&table](std::int64_t number) { return mapIn(table, std::to_string(number)); };
    for (const auto& [key, row] : *table) last_ = std::max(last_, std::atoi(key.c_str()));
    if (at(last_)) lastRow_ = flattened(at(last_));
    // For level 5 the rows 4, 5 and 6 are kept, but unlocks just for 5 and 6, each compared with
    // the row below it. A level whose predecessor is missing from the table gets no unlocks.
    for (const int step : {-1, 0, 1}) {
        const std::int64_t number = std::int64_t{level} + step;
        const std::string key = std::to_string(number);
        if (!at(number)) continue;
        if (!levels_->getValueForKey(key))
            if (const Ref<WTMap> info = flattened(at(number)); info->count() > 0) levels_->set(key, info);
        if (number >= level && at(number - 1) && !unlocks_->getValueForKey(key)) unlocks_->set(key, gained(at(number), at(number - 1)));
    }
}

WTMap* PLLevelManager::getLevelUpInfoForLevel(int level) {
    // Above its last level a table that is known has nothing more to say, and the HUD asks there with each point.
    if (last_ > 0 && level > last_) return nullptr;
    const std::string key = std::to_string(level);
    // Reads around the player's level, not around the one asked for: at level 5 this can bring 6
    // but not 9, which stays null unless it was read before.
    if (!levels_->getValueForKey(key)) updateJsonFromServerFromLevel(game()->getUser()->getLevel());
    return mapIn(levels_, key);
}

// A player at 43 with a table that ends at 40 is treated as 40. Before a table has been read the
// level passes unchanged.
int PLLevelManager::getTableLevel(int level) const { return last_ > 0 ? std::min(level, last_) : level; }

int PLLevelManager::value(int level, std::string_view key) { return intIn(getLevelUpInfoForLevel(level), key, 0); }
// Above the table's end the last row answers, where value() would give 0. With no table read,
// lastRow_ is null and the result is 0.
int PLLevelManager::orderValue(int level, std::string_view key) { return level > last_ ? intIn(lastRow_, key, 0) : value(level, key); }
int PLLevelManager::getMaxImpossibleOrdersCountForLevel(int level) { return std::max(0, orderValue(level, "max_impossible_orders")); }

// The constants cap what a table may pay.
int PLLevelManager::getRewardCoinsForLevel(int level) {
    // A table value of 50 with a constant of 20 pays 20, and a negative one pays nothing. The
    // controller asks here again when it takes a reward back, so it claims the same capped sum.
    const int coins = value(level, "coins");
    return coins <= 0 ? 0 : std::min(coins, PLGameConstants::sharedGameConstants(true)->getCoinsValueForLevel(level));
}

int PLLevelManager::getRewardBucksForLevel(int level) {
    const int gems = value(level, "bucks");
    return gems <= 0 ? 0 : std::min(gems, PLGameConstants::sharedGameConstants(true)->getGemsValueForLevel(level));
}

// What a level brings

WTMap* PLLevelManager::getStoreItemsInfoForLevel(int level, const std::string& category) const {
    // Null when the level's unlocks have not been read or it lacks the category; an empty map when
    // it has the category but gains nothing.
    return mapIn(mapIn(unlocks_, std::to_string(level)), category);
}

int PLLevelManager::getStoreItemCountForItemAndLevel(const std::string& item, int level, const std::string&) const {
    const WTMap* info = level > last_ ? lastRow_.get() : mapIn(levels_, std::to_string(level));
    // -1 says that the level is known but does not name the item, 0 that the level itself is not
    // held. The category plays no part, as the rows are merged.
    return info ? intIn(info, item, -1) : 0;
}

bool PLLevelManager::isItemNewForLevel(const std::string& item, int level, int fromLevel) const {
    const WTMap* now = mapIn(levels_, std::to_string(level));
    // Equal levels mean a comparison with the level just below; otherwise a jump is compared as a
    // whole, from 5 to 7 without looking at 6. Both rows must be held, or the answer is false.
    const WTMap* before = mapIn(levels_, std::to_string(fromLevel == level ? level - 1 : fromLevel));
    if (!now || !before || now->count() == 0 || before->count() == 0) return false;
    return intIn(now, item, 0) > 0 && intIn(before, item, 0) < 1;
}

int PLLevelManager::getStoreItemUsedCountForItemAndLevel(const std::string& item, pl_kObjectType kind) const {
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    switch (kind) {
    case kObjectCrop: return farm->getPatchesCount();
    case kObjectMaker: case kObjectHabitat: case kObjectTree: case kObjectPetHouse: return farm->getStoreItemCount(item, kind);
    case kObjectAnimal: return game()->getAnimalManager() ? game()->getAnimalManager()->getAnimalsCountByKey(item) : 0;
    case kObjectPet: return game()->getPetManager() ? game()->getPetManager()->getAnimalsCountByKey(item) : 0;
    case kObjectBarn: return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(item);
    default: return 0;
    }
}

PLLevelUpCellInfo* PLLevelManager::getInfoObjFromCountMap(const std::string& countText, const std::string& item) const {
    VGObject* object = item.empty() || countText.empty() ? nullptr : VGObject::getObjectForKey(item);
    if (!object) return nullptr;
    const std::size_t mark = countText.find('N');
    const int count = std::atoi(countText.c_str() + (mark == std::string::npos ? 0 : mark + 1));
    return new PLLevelUpCellInfo(count, object->getName(), PLUtil::getThumnailImagePath(item), mark != std::string::npos, item);
}

WTMap* PLLevelManager::getUnlockedDtoItemsForLevelR(int level) const {
    const WTMap* unlocks = mapIn(unlocks_, std::to_string(level));
    if (!unlocks || unlocks->count() == 0) return nullptr;
    Ref<WTMap> cells = makeRef<WTMap>();
    for (const std::string_view category : {"storeItems", "makeroutputs", "Treeoutputs", "Animalfeed", "siloItems", "obstacles"}) {
        const WTMap* items = mapIn(unlocks, category);
        if (!items) continue;
        for (const auto& [item, unused] : *items) {
            // What the farm makes itself, of which nothing is given
            const bool unlocked = category == "makeroutputs" || category == "Treeoutputs";
            // The table's number is set aside: "N0" yields a cell that is marked new and has count
            // 0.
            const std::string count = unlocked ? "N0" : WTMap::getStringValueForKey(items, item, "");
            const Ref<PLLevelUpCellInfo> cell = Ref<PLLevelUpCellInfo>::adopt(getInfoObjFromCountMap(count, item));
            if (!cell) continue;
            cell->setForSale(category == "storeItems");
            cells->set(item, cell);
        }
    }
    // The reference passes to the caller, who must release it.
    return cells.detach();
}

void PLLevelManager::updateBubbleCountOnShopForLevel(int level) {
    const WTMap* items = getStoreItemsInfoForLevel(level, "storeItems");
    if (!items || items->count() == 0) return;
    PLLevelController* controller = PLLevelController::sharedPLLevelController(true);
    int total = 0;
    for (const auto& [item, unused] : *items) {
        const Ref<PLLevelUpCellInfo> cell =
            Ref<PLLevelUpCellInfo>::adopt(getInfoObjFromCountMap(WTMap::getStringValueForKey(items, item, ""), item));
        const auto* product = VGObject::get<PLVGProduct>(item);
        if (!cell || !product || cell->getCount() <= 0) continue;
        // Counts pile up over several levels until the tabs are reset, so calling this twice for
        // one level counts its goods twice. A type without a tab gets the item's own entry alone.
        controller->addNewItems(item, cell->getCount());
        const std::string tab = PLLevelController::getStringKeyForType(static_cast<pl_kObjectType>(product->getType()));
        if (!tab.empty()) total += controller->addNewItems(tab, cell->getCount());
    }
    controller->setNewItems("shopButton", total);
}
