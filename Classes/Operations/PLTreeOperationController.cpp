/*
 * Turns the state of the selected tree into the entries offered for it. getOperationItems checks
 * the selection, lets one of three populate methods add what fits the state, and then returns
 * result_.
 */
#include "PLTreeOperationController.h"

#include "Game.h"
#include "ObstacleOperation.h"
#include "PLGameState.h"
#include "PLTreeRevivalManager.h"
#include "PLTrees.h"
#include "PLUIObject.h"
#include "PLVGTreeProduct.h"
#include "WTLocaleManager.h"
#include "WTMap.h"

WTMap* PLTreeOperationController::getOperationItems() {
    // With nothing selected, an object that is no tree, or a tree without a meta model, nothing is
    // added; the populate methods rely on the meta model being there.
    const auto* tree = selected_ ? dynamic_cast<const PLTrees*>(selected_->getobjectModel()) : nullptr;
    if (!tree || !tree->getMetaModel()) return result_;
    switch (tree->getState()) {
    case PLTrees::READY: populateFullyGrownItems(); break;
    case PLTrees::GROWING: populateTimer(tree); break;
    default: populateWitheredItems(tree); break;
    }
    return result_;
}

void PLTreeOperationController::populateTimer(const PLTrees* tree) {
    const PLVGTreeProduct* product = tree->getMetaModel();
    setTimer({product->getKey(), tree->getHarvestTime(), product->getGrowingTime(),
        WTLocaleManager::sharedInstance()->getValueForKey("GROW_INSTANTLY"), product->getSpeedupCost(), product->getSpeedupCurrencyType()});
}

void PLTreeOperationController::populateWitheredItems(const PLTrees* tree) {
    if (const ObstacleOperation* tool = tree->getMetaModel()->getWitheredOperation()) addThumbnail(tool->getKey());
    // A tree that already has a revival model gets no second request.
    if (!game()->getTreeRevivalManager()->getTreeRevivalModelByTreeObject(tree)) addInput("revival_request", "revival_request.png");
}
