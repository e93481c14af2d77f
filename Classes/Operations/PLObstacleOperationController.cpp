/*
 * Finds the tool for the selected obstacle by way of its item's operation, whose key gives the
 * thumbnail. If a link in that chain is missing, no thumbnail is added.
 */
#include "PLObstacleOperationController.h"

#include "ObstacleOperation.h"
#include "PLObject.h"
#include "PLUIObject.h"
#include "PLVGObstacleItem.h"
#include "WTMap.h"

WTMap* PLObstacleOperationController::getOperationItems() {
    populateInputOperations();
    return result_;
}

void PLObstacleOperationController::populateInputOperations() {
    const auto* item = selected_ && selected_->getobjectModel()
                           ? dynamic_cast<const PLVGObstacleItem*>(selected_->getobjectModel()->getVGObject())
                           : nullptr;
    if (item && item->getOperations()) addThumbnail(item->getOperations()->getKey());
}
