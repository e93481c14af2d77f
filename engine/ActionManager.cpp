/*
 * Keeps the running actions and timeline players in one list and steps them all in a single pass
 * per update. Two tables lead from a node or a player to its entries in that list, so list and
 * tables must change together. An entry holds either an action with its node or a timeline, and
 * the tables for nodes know nothing of timelines. Actions may call back into the manager while
 * they are stepped, so entries are taken off the tables before their actions stop.
 */
#include "engine/ActionManager.h"

#include "engine/Action.h"
#include "engine/Log.h"
#include "engine/Node.h"
#include "engine/PassList.h"
#include "engine/Timeline.h"

#include <unordered_map>

namespace {

// A running action of a node, or a timeline.
struct RunningAction : PassEntry {
    Ref<Action> action;
    Node* node = nullptr;                  // borrowed: a dying node stops its actions
    TimelinePlayer* timeline = nullptr;    // borrowed: a dying player removes itself
    bool paused = false;
};

}

struct ActionManager::Impl {
    PassList<RunningAction> entries;
    std::unordered_map<const Node*, std::vector<RunningAction*>> byNode;
    std::unordered_map<const TimelinePlayer*, RunningAction*> timelines;

    RunningAction* find(const Node* node, auto matches) const {
        const auto found = byNode.find(node);
        if (found == byNode.end()) return nullptr;
        for (RunningAction* entry : found->second) if (matches(entry->action.get())) return entry;
        return nullptr;
    }

    // Only for entries of actions that are still in byNode: the result of the lookup is used
    // unchecked.
    void remove(RunningAction* entry) {
        const auto found = byNode.find(entry->node);
        std::erase(found->second, entry);
        if (found->second.empty()) byNode.erase(found);
        entry->action->stop();
        entries.remove(entry);
    }

    void step(RunningAction& entry, float dt) {
        if (entry.timeline) {
            const Node* root = entry.timeline->getRoot();
            // Timelines have no paused flag; they wait while their root is not running.
            if (root && root->isRunning()) entry.timeline->update(dt);
            return;
        }
        if (entry.paused) return;
        // Keeps the node alive through the step, whose call-backs may let go of it.
        const Ref<Node> node(entry.node);
        // An action stopped by its own call-back also answers 0 or more, but its entry is already
        // gone from byNode and must not be removed twice.
        if (entry.action->step(dt) >= 0 && !entry.removed) remove(&entry);
    }
};

ActionManager::ActionManager() : impl_(std::make_unique<Impl>()) {}

ActionManager::~ActionManager() = default;

void ActionManager::run(Action* action, Node* node) {
    if (!Log::check(action && node, "an action needs a node to run on")) return;
    // An action object has a single node and clock, so it can run only once at a time; starting it
    // again breaks off the earlier run.
    if (action->getNode()) stop(action);
    auto entry = std::make_unique<RunningAction>();
    entry->action = action;
    entry->node = node;
    // On a node that is not running the action is started but not stepped until resume().
    entry->paused = !node->isRunning();
    impl_->byNode[node].push_back(impl_->entries.add(std::move(entry)));
    action->start(node);
}

void ActionManager::stop(Action* action) {
    if (!action) return;
    // Finds only actions given to run(). One that never started, or is a part of a sequence, has
    // no entry and stays as it is.
    if (RunningAction* entry = impl_->find(action->getNode(), [&](const Action* other) { return other == action; })) impl_->remove(entry);
}

void ActionManager::stopByTag(const Node* node, int tag) { stop(getByTag(node, tag)); }

void ActionManager::stopAll(const Node* node) {
    // Off the table first: letting go of actions may bring their targets here again.
    const auto entries = impl_->byNode.extract(node);
    if (!entries) return;
    for (RunningAction* entry : entries.mapped()) entry->action->stop();
    for (RunningAction* entry : entries.mapped()) impl_->entries.remove(entry);
}

Action* ActionManager::getByTag(const Node* node, int tag) const {
    const RunningAction* entry = impl_->find(node, [&](const Action* action) { return action->getTag() == tag; });
    return entry ? entry->action.get() : nullptr;
}

std::size_t ActionManager::count(const Node* node) const {
    const auto found = impl_->byNode.find(node);
    return found == impl_->byNode.end() ? 0 : found->second.size();
}

// Sets flags and keeps no count, so one resume() undoes several calls. Actions added later are not
// affected.
void ActionManager::pause(const Node* node) {
    const auto found = impl_->byNode.find(node);
    if (found != impl_->byNode.end()) for (RunningAction* entry : found->second) entry->paused = true;
}

void ActionManager::resume(const Node* node) {
    const auto found = impl_->byNode.find(node);
    if (found != impl_->byNode.end()) for (RunningAction* entry : found->second) entry->paused = false;
}

void ActionManager::addTimeline(TimelinePlayer* player) {
    if (impl_->timelines.contains(player)) return;
    auto entry = std::make_unique<RunningAction>();
    entry->timeline = player;
    impl_->timelines[player] = impl_->entries.add(std::move(entry));
}

void ActionManager::removeTimeline(TimelinePlayer* player) {
    if (const auto entry = impl_->timelines.extract(player)) impl_->entries.remove(entry.mapped());
}

void ActionManager::update(float dt) {
    impl_->entries.pass([&](RunningAction& entry) { impl_->step(entry, dt); });
}

// Each round takes one node off the table, and starting over from begin() also catches actions
// that were added meanwhile. Timelines stay.
void ActionManager::clear() {
    while (!impl_->byNode.empty()) stopAll(impl_->byNode.begin()->first);
}
