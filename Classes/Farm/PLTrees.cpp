/*
 * Takes a fruit tree through growing, harvest and withering, and keeps its two counts in the saved
 * record. The state is not stored: getState works it out from the counts and the growing progress.
 * collectFruits puts the fruit away, restarts the growth and raises the harvest count, which in
 * the end withers the tree. removeWitheredTree then closes its record.
 */
#include "PLTrees.h"

#include "Game.h"
#include "ObstacleOperation.h"
#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLQuestManager.h"
#include "PLUtil.h"
#include "PLVGTreeProduct.h"
#include "WTMap.h"

#include <algorithm>

bool PLTrees::populate(const WTMap* map) {
    if (!PLHarvestable::populate(map)) return false;
    constexpr int MOST = 1'000'000'000;               // both go on from there
    // Negative saved counts become 0, and the upper limit leaves room for further harvests without
    // an overflow.
    harvestCount_ = std::clamp(WTMap::getIntValueForKey(map, "harvest_count", 0), 0, MOST);
    reviveCount_ = std::clamp(WTMap::getIntValueForKey(map, "revive_count", 0), 0, MOST);
    return true;
}

WTMap* PLTrees::getMapR() const {
    WTMap* map = PLHarvestable::getMapR();
    map->setInt("harvest_count", harvestCount_);
    map->setInt("revive_count", reviveCount_);
    return map;
}

std::string PLTrees::getAsJSON() const { return PLHarvestable::getAsJSON() + ",\"harvest_count\":" + std::to_string(harvestCount_) + "}"; }

PLVGTreeProduct* PLTrees::getMetaModel() const { return dynamic_cast<PLVGTreeProduct*>(getVGObject()); }

int PLTrees::getState() const {
    const PLVGTreeProduct* tree = getMetaModel();
    // Withering goes before growth. With a frequency of 3 the third harvest withers the tree; a
    // revive count of 1 brings the difference down to 2, and it lives again. A tree without a
    // catalogue entry does not wither.
    if (tree && harvestCount_ - reviveCount_ >= tree->getHarvestFrequency()) return WITHERED;
    return getPercentComplete() < 100 ? GROWING : READY;
}

float PLTrees::getPercentComplete() const {
    return PLHarvestable::getPercentComplete(getMetaModel() ? getMetaModel()->getGrowingTime() : 0);
}
std::int64_t PLTrees::getRemainingTime() const {
    return PLUtil::getRemainingTime(getHarvestTime(), getMetaModel() ? getMetaModel()->getGrowingTime() : 0);
}

bool PLTrees::collectFruits(Point point) {
    const PLVGTreeProduct* product = getMetaModel();
    PLAnalyticsManager* analytics = PLAnalyticsManager::sharedPLAnalyticsManager();
    // Storage is asked before anything on the tree changes, so after a refusal the fruit still
    // hangs there and the count is the same.
    if (!product || !PLCentralStorageWrapper::sharedStorageWrapper(true)->checkAndAddItem(
                        product->getOutputString(), product->getOutputCount(), point, true)) {
        analytics->logHarvestOrFeedEvent("TREEHARVEST", "tree_id", "tree_num");
        return false;
    }
    farm()->checkAndGenerateTool(point);
    setHarvestTime(now());
    if (PLQuestManager* quests = game()->getQuestManager())
        quests->performQuestAction(kQuestFruitCollected, product->getOutputString(), product->getOutputCount());
    PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(product->getGrowingXP(), point);
    ++harvestCount_;
    // Comes after the new harvest time and count are set, so that the tree is handed over in its
    // new state.
    PLDeltaManager::sharedDeltaManager(true)->addObject(this, kObjectTree);
    // Needs the raised count: the harvest that reaches the frequency is the one that logs the
    // death.
    if (getState() == WITHERED) analytics->logTreeDieAndChop("TREEDIE", getStoreKey());
    analytics->updateCountforHarvestOrFeedLog(1, getStoreKey());
    return true;
}

void PLTrees::removeWitheredTree(Point point) {
    const PLVGTreeProduct* product = getMetaModel();
    // Without an operation there is no experience, but the record goes all the same.
    if (product && product->getWitheredOperation())
        PLLevelController::sharedPLLevelController(true)->giveCompletionXp(product->getWitheredOperation()->getKey(), point);
    PLDeltaManager::sharedDeltaManager(true)->removeObject(this, kObjectTree);
}
