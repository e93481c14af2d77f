/*
 * Counts the tools that a player holds for an obstacle and ends the obstacle; both go through the
 * catalogue item to the operation whose key they use.
 */
#include "PLObstacle.h"

#include "ObstacleOperation.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLLevelController.h"
#include "PLVGObstacleItem.h"

PLVGObstacleItem* PLObstacle::getMetaModel() const { return dynamic_cast<PLVGObstacleItem*>(getVGObject()); }

int PLObstacle::getOperationCount() const {
    const PLVGObstacleItem* item = getMetaModel();
    return item && item->getOperations()
               ? PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(item->getOperations()->getKey())
               : 0;
}

void PLObstacle::removeObstacle(Point point) {
    const PLVGObstacleItem* item = getMetaModel();
    // An obstacle without a catalogue item or operation brings no experience, but its record is
    // still removed below.
    if (item && item->getOperations())
        PLLevelController::sharedPLLevelController(true)->giveCompletionXp(item->getOperations()->getKey(), point);
    PLDeltaManager::sharedDeltaManager(true)->removeObject(this, kObjectObstacle);
}
