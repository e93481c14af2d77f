// The tree around a node, and what runs on it: entering and leaving the scene, drawing order, actions, timers.
#include "engine/Node.h"

#include "engine/Action.h"
#include "engine/ActionManager.h"
#include "engine/Director.h"
#include "engine/Log.h"
#include "engine/Timeline.h"

#include <algorithm>

Node::~Node() {
    if (auto* timeline = dynamic_cast<TimelinePlayer*>(userObject_.get())) timeline->rootGone();
    if (const std::shared_ptr<Children> children = children_) {
        for (Node* child : *children) {
            // The farewell of an earlier child may have taken this one out or moved it; then it is
            // no longer this node's to dismiss.
            if (child->parent_ != this) continue;
            child->parent_ = nullptr;   // first, for nothing may hold a dying node any more
            child->setWorldDirty();
            if (child->running_) child->onExit();
            child->cleanup();
        }
    }
    // Timers hold their target, so a dying node has none.
    if (Director::exists()) Director::shared()->actions()->stopAll(this);
}

// Children

Node::Children& Node::ownChildren() {
    // A use count above 1 means that a pass holds the list. That pass keeps the old list, with its
    // references to the nodes, and the change goes to a copy; an edit in place would invalidate
    // its iterators.
    if (!children_) children_ = std::make_shared<Children>();
    else if (children_.use_count() > 1) children_ = std::make_shared<Children>(*children_);
    return *children_;
}

// A binary search finds the first child with this z_, then a plain search goes through the equals.
// The child must be in the list and still have the z_ it was sorted by, so callers change z_ only
// after asking.
std::size_t Node::indexOf(const Node* child) const {
    const auto first =
        std::lower_bound(children_->begin(), children_->end(), child->z_, [](const Node* node, int z) { return node->z_ < z; });
    return static_cast<std::size_t>(std::find(first, children_->end(), child) - children_->begin());
}

void Node::insertChild(Node* child) {
    Children& children = ownChildren();
    // Behind its equals: a 0 put into 0, 0, 5 lands at index 2.
    const auto place = std::upper_bound(children.begin(), children.end(), child->z_, [](int z, const Node* node) { return z < node->z_; });
    children.insert(place, child);
}

void Node::addChild(Node* child) { if (Log::check(child, "null added to a node")) addChild(child, child->z_, child->tag_); }

void Node::addChild(Node* child, int z) { if (Log::check(child, "null added to a node")) addChild(child, z, child->tag_); }

void Node::addChild(Node* child, int z, int tag) {
    if (!Log::check(child, "null added to a node")) return;
    // The walk starts with this node itself. A cycle would make the upward loops and the downward
    // recursions endless.
    for (const Node* node = this; node; node = node->parent_)
        if (!Log::check(node != child, "a node added below itself")) return;
    const Ref<Node> keep(child);
    // Without cleanup, so that actions and timers move along, merely paused if the child was
    // running. It comes before z_ changes, for the old parent finds the child by its old z_.
    if (child->parent_) child->parent_->removeChild(child, false);
    child->z_ = z;
    child->tag_ = tag;
    child->parent_ = this;
    child->setWorldDirty();
    insertChild(child);
    if (running_) child->onEnter();
}

void Node::removeFromParent(bool cleanup) { if (parent_) parent_->removeChild(this, cleanup); }

void Node::removeChild(Node* child, bool cleanup) {
    if (!child || child->parent_ != this) return;
    const Ref<Node> keep(child);
    if (child->running_) child->onExit();
    if (cleanup) child->cleanup();
    if (child->parent_ != this) return;   // its own farewell removed it already
    // Looked up only now, since onExit and cleanup may have changed the list. ownChildren may copy
    // it, but the order and thus the index stay.
    const std::size_t index = indexOf(child);
    Children& children = ownChildren();
    children.erase(children.begin() + static_cast<std::ptrdiff_t>(index));
    child->parent_ = nullptr;
    child->setWorldDirty();
}

void Node::removeChildByTag(int tag, bool cleanup) { if (Node* child = getChildByTag(tag)) removeChild(child, cleanup); }

void Node::removeAllChildren(bool cleanup) {
    if (!children_) return;
    // This hold makes the first removal copy the list; later ones shorten that copy. It also keeps
    // alive those who leave during another's farewell, and removeChild passes over them.
    const std::shared_ptr<Children> children = children_;
    // From the last, so that each leaves at the end of the list.
    for (auto child = children->rbegin(); child != children->rend(); ++child) removeChild(*child, cleanup);
}

Node* Node::getChildByTag(int tag) const {
    if (children_) for (Node* child : *children_) if (child->tag_ == tag) return child;
    return nullptr;
}

std::vector<Ref<Node>> Node::getChildren() const { return children_ ? *children_ : Children(); }

std::size_t Node::getChildrenCount() const { return children_ ? children_->size() : 0; }

void Node::reorderChild(Node* child, int z) {
    if (!child || child->parent_ != this) return;
    const std::size_t index = indexOf(child);
    // Often the child stands right already; then the list, which a pass may hold, need not be copied.
    const bool afterLower = index == 0 || (*children_)[index - 1]->z_ <= z;
    // Equals in front are fine, equals behind are not: in 0, 0, 3 the last may become 1 in place,
    // while the first, set to 0 again, moves behind the second.
    const bool beforeHigher = index + 1 == children_->size() || (*children_)[index + 1]->z_ > z;
    if (afterLower && beforeHigher) {
        child->z_ = z;
        return;
    }
    const Ref<Node> keep(child);
    Children& children = ownChildren();
    children.erase(children.begin() + static_cast<std::ptrdiff_t>(index));
    child->z_ = z;
    insertChild(child);
}

void Node::setZOrder(int z) {
    // Goes through the parent, for a bare change of z_ would leave its list unsorted and mislead
    // indexOf.
    if (parent_) parent_->reorderChild(this, z);
    else z_ = z;
}

// Actions and timers

Action* Node::runAction(Action* action) {
    Director::shared()->actions()->run(action, this);
    return action;
}

void Node::stopAction(Action* action) { if (action && action->getNode() == this) Director::shared()->actions()->stop(action); }

void Node::stopActionByTag(int tag) { Director::shared()->actions()->stopByTag(this, tag); }

void Node::stopAllActions() { Director::shared()->actions()->stopAll(this); }

Action* Node::getActionByTag(int tag) const { return Director::shared()->actions()->getByTag(this, tag); }

std::size_t Node::numberOfRunningActions() const { return Director::shared()->actions()->count(this); }

void Node::schedule(const Selector& selector, float interval, unsigned repeat, float delay) {
    Director::shared()->scheduler()->schedule(selector, interval, repeat, delay, !running_);
}

void Node::unschedule(std::string_view key) { Director::shared()->scheduler()->unschedule(this, key); }

void Node::unscheduleAllSelectors() { Director::shared()->scheduler()->unscheduleAll(this); }

// Life in the scene

void Node::onEnter() {
    // Set before the children enter, so that addChild enters at once whoever is added meanwhile.
    running_ = true;
    setNew();
    if (children_) {
        const std::shared_ptr<Children> children = children_;
        for (Node* child : *children) if (running_ && child->parent_ == this && !child->running_) child->onEnter();
    }
    if (!running_) return;   // a child took the whole branch out again
    Director::shared()->scheduler()->resumeTarget(this);
    Director::shared()->actions()->resume(this);
}

void Node::onExit() {
    Director::shared()->scheduler()->pauseTarget(this);
    Director::shared()->actions()->pause(this);
    running_ = false;
    if (!children_) return;
    const std::shared_ptr<Children> children = children_;
    for (Node* child : *children) if (child->parent_ == this && child->running_) child->onExit();
}

void Node::cleanup() {
    // Timers hold their target, so dropping them may drop the last other reference while this
    // method still runs.
    const Ref<Node> keep(this);
    stopAllActions();
    if (auto* timeline = dynamic_cast<TimelinePlayer*>(userObject_.get())) timeline->stop();
    unscheduleAllSelectors();
    if (!children_) return;
    const std::shared_ptr<Children> children = children_;
    for (Node* child : *children) if (child->parent_ == this) child->cleanup();
}

void Node::visit() {
    if (!visible_) return;
    if (!children_ || children_->empty()) return draw();
    // Children may reorder or leave meanwhile: a new order shows in the next frame, who left is not drawn.
    const std::shared_ptr<Children> children = children_;
    auto child = children->begin();
    // The list is sorted by z_, so this stops at the first child from 0 up and the second loop
    // goes on there: with -1, 0, 2 the order is -1, this node, 0, 2.
    for (; child != children->end() && (*child)->z_ < 0; ++child) if ((*child)->parent_ == this) (*child)->visit();
    draw();
    for (; child != children->end(); ++child) if ((*child)->parent_ == this) (*child)->visit();
}

bool Node::isDrawnAt(Point world) const {
    if (!visible_ || clipsAt(world)) return false;
    // Opacity 0 rules out only what the node draws itself. The children are asked in any case, for
    // it counts for them only with cascadeOpacity_.
    if (getDisplayedOpacity() > 0 && drawsAt(convertToNodeSpace(world))) return true;
    return children_ && std::ranges::any_of(*children_, [world](const Node* child) { return child->isDrawnAt(world); });
}

void Node::visitAlone() {
    alone_ = true;
    // Drops the places worked out with the ancestors. The second call drops those worked out
    // without them, which later frames would otherwise use.
    setWorldDirty();
    visit();
    alone_ = false;
    setWorldDirty();
}
