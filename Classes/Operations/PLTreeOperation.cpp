/*
 * Applies the dragged thing to ready trees, or to a withered one if it is the selected tree. A
 * tree that does not fit is passed over without detaching, so handleTouchEnd logs and closes the
 * window only after one that did.
 */
#include "PLTreeOperation.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLMainController.h"
#include "PLTrees.h"
#include "PLUITree.h"
#include "PLVGTreeProduct.h"

static constexpr int BEING_CHOPPED = 3, OVER_FARM = 1000;

void PLTreeOperation::handleCollision(Touch* touch) {
    const Ref<PLUITree> tree = dynamic_cast<PLUITree*>(underFinger_.get());
    const auto* model = tree ? dynamic_cast<const PLTrees*>(tree->getobjectModel()) : nullptr;
    if (!isEnabled() || !model || tree->getCurrentState() == BEING_CHOPPED) return;
    const PLUIObject* selected = farm()->getSelectedObject();
    const bool witheredOne = model->getState() == PLTrees::WITHERED && selected == tree.get();
    if (model->getState() != PLTrees::READY && !witheredOne) return;
    const auto* first =
        selected && selected->getobjectModel() ? dynamic_cast<const PLVGTreeProduct*>(selected->getobjectModel()->getVGObject()) : nullptr;
    // One drag keeps to the type of the selected tree; the check falls away when either type is
    // unknown.
    if (first && model->getMetaModel() && first->getTreeType() != model->getMetaModel()->getTreeType()) return;
    detach(touch, witheredOne ? 0 : OVER_FARM);
    lastResult_ = tree->handleCollisionOnObject(getKey());
    // A plain kResultNothing leaves the operation in the finger; the remaining answers ask to take
    // it away.
    if (lastResult_ == kResultDone) updateItemCount();
    else if (lastResult_ != kResultNothing) hideOperationSprite();
}

void PLTreeOperation::handleTouchEnd(Touch*) {
    if (!detached_) return;
    PLAnalyticsManager::sharedPLAnalyticsManager()->logHarvestOrFeedEvent("TREEHARVEST", "tree_id", "tree_num");
    removeDetached();
}
