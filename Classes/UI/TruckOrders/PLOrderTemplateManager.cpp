/*
 * Draws from weighted tables, read from data files that match the band of the player's level. The
 * two map builders copy one level's row into a new map and leave out what may not be ordered. The
 * caller draws from that map and deletes what it has used, while the tables stay as they were. A
 * draw that fails is passed on as an empty key or a count of 0.
 */
#include "PLOrderTemplateManager.h"

#include "Game.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLLevelManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "VGProduct.h"
#include "WTUtil.h"

#include <cstdlib>

namespace {

int tableLevel(int level) { return PLLevelManager::sharedPLLevelManager(true)->getTableLevel(level); }
// Rows are found by table level, not by the player's own level, so look them up through here.
const WTMap* ofLevel(const WTMap* table, int level) { return mapIn(table, std::to_string(tableLevel(level))); }

}

PLOrderTemplateManager::PLOrderTemplateManager() {
    // The files are chosen once, by the level at this moment; levels passed to the methods later
    // only select a row inside them.
    const std::string band = PLUtil::getJsonSuffixByLevel(tableLevel(game()->getUser()->getLevel()));
    kinds_ = PLUtil::readDataFile("2_4_2", "itemCountProb" + band);
    types_ = PLUtil::readDataFile("2_4_3", "itemTypeProb" + band);
    products_ = PLUtil::readDataFile("2_4_4", "productProb" + band);
}

std::string PLOrderTemplateManager::getChoppedCorrectKey(const std::string& key) { return PLUtil::getChoppedStringByString(key, "_"); }

bool PLOrderTemplateManager::isMakerKey(const std::string& key) {
    const std::string group = getChoppedCorrectKey(key);
    return group != "MINE" && group != "ANIMALS" && group != "CROPS" && group != "TREES";
}

// Gives back a key only if the map really holds it, so callers can take an empty one as nothing
// drawn.
std::string PLOrderTemplateManager::getRandomKeyFromMap(const WTMap* weights) {
    const std::string key = PLUtil::getByProbability(weights);
    return weights && weights->getValueForKey(key) ? key : "";
}

int PLOrderTemplateManager::getRandomProdTypeCountForLevel(int level) const {
    // The keys are numbers as text: a drawn "3" becomes 3, and no draw becomes 0.
    return std::atoi(getRandomKeyFromMap(ofLevel(kinds_, level)).c_str());
}

Ref<WTMap> PLOrderTemplateManager::getProdTypeConstructedProbMapForLevel(int level, bool filterUnavailable) const {
    const WTMap* entry = ofLevel(types_, level);
    if (!entry) return nullptr;
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    Ref<WTMap> weights = makeRef<WTMap>();
    for (const auto& [key, value] : *entry) {
        const WTMap* members = mapIn(entry, key);
        // An entry is either one type with its weight or a map of several types. A maker's type in
        // the first form is left out even without the filter.
        if (!members) {
            if (!isMakerKey(key)) weights->setKeyValue(key, value);
            continue;
        }
        for (const auto& [member, weight] : *members) {
            // Without a farm, the filter treats all makers as missing.
            const bool missing =
                filterUnavailable && isMakerKey(key) && (!farm || farm->getStoreItemCount(getChoppedCorrectKey(member), kObjectMaker) <= 0);
            if (!missing) weights->setKeyValue(member, weight);
        }
    }
    return weights;
}

Ref<WTMap> PLOrderTemplateManager::getProdConstructedProbMapForLevel(int level, const std::string& group) const {
    const WTMap* goods = mapIn(ofLevel(products_, level), group);
    if (!goods) return nullptr;
    Ref<WTMap> weights = makeRef<WTMap>();
    for (const auto& [key, unused] : *goods) {
        const auto* product = VGObject::get<VGProduct>(key);
        if (product && PLUtil::doVersionExistsBetween(WTUtil::getBundledVersion(), product->getMinVersion(), product->getMaxVersion()))
            weights->setDouble(key, WTMap::getDoubleValueForKey(mapIn(goods, key), "prob", 0));
    }
    return weights;
}

PLOrderTemplateManager::Line PLOrderTemplateManager::getRandomProdForLevelAndType(
    int level, const std::string& group, int kinds, const WTMap* weights) const {
    const std::string key = getRandomKeyFromMap(weights);
    // The range depends on how many kinds the order was meant to have, so a good can be asked for
    // in larger numbers when it stands alone.
    const WTMap* range = mapIn(mapIn(mapIn(mapIn(ofLevel(products_, level), group), key), "count_range"), std::to_string(kinds));
    if (!range) return {};
    const int count =
        PLUtil::getRandomNumberInRange(WTMap::getIntValueForKey(range, "min", 0), WTMap::getIntValueForKey(range, "max", 0), 123);
    return count > 0 ? Line{key, count} : Line{};
}
