// Steps the running actions and timelines of all nodes, in the order they were started.
#pragma once

#include "engine/Object.h"

#include <cstddef>
#include <memory>

class Action;
class Node;
class TimelinePlayer;

class ActionManager {
public:
    ActionManager();
    ~ActionManager();

    void run(Action* action, Node* node);
    void stop(Action* action);
    void stopByTag(const Node* node, int tag);
    void stopAll(const Node* node);
    Action* getByTag(const Node* node, int tag) const;
    std::size_t count(const Node* node) const;
    void pause(const Node* node);
    void resume(const Node* node);

    // Timeline players take part in the same pass.
    void addTimeline(TimelinePlayer* player);
    void removeTimeline(TimelinePlayer* player);

    void update(float dt);
    void clear();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
