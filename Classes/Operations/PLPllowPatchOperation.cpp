/*
 * Sows or cuts the fields that a dragged seed or sickle meets. The first fitting field takes the
 * operation out of the window, and handleTouchEnd logs and closes the window only if that
 * happened.
 */
#include "PLPllowPatchOperation.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLGameState.h"
#include "PLTutorialManager.h"
#include "PLUIPllowPatch.h"

static constexpr int DETACHED_Z = 8;

void PLPllowPatchOperation::handleCollision(Touch* touch) {
    const Ref<PLUIPllowPatch> patch = dynamic_cast<PLUIPllowPatch*>(underFinger_.get());
    // Both sides must agree: the sickle passes only planted fields, a seed only those that are
    // not.
    if (!patch || (patch->getCurrentstate() == kPatchPlanted) != (type_ == kPllowHarvest)) return;
    if (!detached_) detach(touch, DETACHED_Z);
    lastResult_ = patch->handleCollisionOnObject(type_, this, getKey());
    if (lastResult_ != kResultDone) return;
    if (game()->getTutorialManager()->isTutorialActive()) patch->setTutorialMode(false);
    updateItemCount();
}

void PLPllowPatchOperation::handleTouchEnd(Touch*) {
    if (!detached_) return;
    PLAnalyticsManager::sharedPLAnalyticsManager()->logHarvestOrFeedEvent(
        type_ == kPllowHarvest ? "CROPHARVEST" : "CROPPLANT", "crop_id", "crop_num");
    removeDetached();
}
