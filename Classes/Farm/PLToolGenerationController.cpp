/*
 * Runs down a count in the player's record and, when it is used up, draws an item key by weighted
 * chance. checkAndGenerateTool first draws a category and then a key within it. For tools,
 * generateObstacleTool makes the weights from the obstacles on the farm and the tools in storage.
 */
#include "PLToolGenerationController.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLMoleMineManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "WTMap.h"
#include "engine/Random.h"

#include <algorithm>

static const PLGameConstants* constants() { return PLGameConstants::sharedGameConstants(true); }

std::string PLToolGenerationController::checkAndGenerateTool() {
    PLUser* user = game()->getUser();
    const int count = user->getToolGenerationCount();
    // A count of 3 becomes 2, then 1, and the third call draws.
    if (count > 1) {
        user->updateToolGenerationCount(count - 1);
        return {};
    }
    // Renewed before the draw, so a new countdown begins even if nothing comes of it. A count
    // below 1 ends here without a draw.
    setNewToolGenerationCount();
    if (count < 1) return {};
    const std::string category = getRandomKeyFromProbablityMap(constants()->getTGProbabilityMap());
    if (category == "tool_items") return generateObstacleTool();
    if (category == "expansion_items") return getRandomKeyFromProbablityMap(constants()->getTGExpansionProbabilityMap());
    if (category == "upgrade_items") return getRandomKeyFromProbablityMap(constants()->getTGUpgradeProbabilityMap());
    return {};
}

void PLToolGenerationController::setNewToolGenerationCount() {
    PLUser* user = game()->getUser();
    // A negative range would turn into a huge number in the cast.
    const auto range = static_cast<std::uint32_t>(std::max(0, constants()->getTGZRange()));
    user->updateToolGenerationCount(
        static_cast<int>(Random::below(range)) + constants()->getTGSubCount() + user->getLevel() * constants()->getTGLevelMultiplier());
}

std::string PLToolGenerationController::getRandomKeyFromProbablityMap(const WTMap* weights) { return PLUtil::getByProbability(weights); }

std::string PLToolGenerationController::generateObstacleTool() {
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    const PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    const std::string dynamite = constants()->getTGDynamiteKey(), axe = constants()->getTGAxeKey();
    if (!farm) return {};
    // At least 1 on both sides keeps the sum above zero and leaves each tool a chance, even when
    // storage covers the need. 5 rocks and 2 dynamite give 3; with wood at 1 the weights are 75
    // for dynamite and 25 for the axe.
    int rocks = std::max(1, farm->getRocksCount() - storage->getCountForKey(dynamite));
    const int wood = std::max(1, farm->getCactiCount() + farm->getDeadTreesCount() - storage->getCountForKey(axe));
    if (PLMoleMineManager* mine = game()->getMoleMineManager(); mine && game()->getUser()->getLevel() >= mine->getMoleMineUnlockLevel())
        ++rocks;
    const Ref<WTMap> weights = makeRef<WTMap>();
    weights->setDouble(axe, 100.0 * wood / (rocks + wood));
    weights->setDouble(dynamite, 100.0 * rocks / (rocks + wood));
    return getRandomKeyFromProbablityMap(weights);
}
