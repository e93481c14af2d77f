/*
 * Finds the timeline player in the node's user object and becomes its delegate, after letting go
 * of the player held before.
 */
#include "AnimationNode.h"

#include "engine/Node.h"

void AnimationNode::takeAnimationManager() {
    invalidateAnimationManager();
    const auto* view = dynamic_cast<const Node*>(this);
    manager_ = view ? dynamic_cast<TimelinePlayer*>(view->getUserObject()) : nullptr;
    if (manager_) manager_->setDelegate(this);
}
