/*
 * Lets the tool act on the selected obstacle when the finger meets it, unless its removal is under
 * way, and updates the item count only when the result is done.
 */
#include "PLObstacleOperation.h"

#include "Game.h"
#include "PLMainController.h"
#include "PLUIObstacle.h"

static constexpr int BEING_REMOVED = 2;

void PLObstacleOperation::handleCollision(Touch* touch) {
    const Ref<PLUIObstacle> obstacle = dynamic_cast<PLUIObstacle*>(underFinger_.get());
    if (!obstacle || obstacle->getCurrentState() == BEING_REMOVED || farm()->getSelectedObject() != obstacle.get()) return;
    detach(touch, 0);
    lastResult_ = obstacle->handleCollisionOnObject(this);
    if (lastResult_ == kResultDone) updateItemCount();
}
