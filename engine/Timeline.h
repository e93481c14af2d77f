// Plays the named sequences of a layout file. It hangs on the file's root as user object; the root it only
// borrows, the nodes below that it moves it keeps. The clock runs while the root is in the scene.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class LayoutFile;
class Node;

class TimelineDelegate {
public:
    virtual ~TimelineDelegate() = default;
    // At the earliest one frame after run(); before the chained sequence begins, which is left out when
    // the delegate started another.
    virtual void completedAnimationSequenceNamed(const char* name) = 0;
};

class TimelinePlayer : public Object {
public:
    explicit TimelinePlayer(Node* root);
    ~TimelinePlayer() override;

    // First values apply at once. An unknown name is logged and runs as an empty half second; "" does nothing.
    void run(std::string_view name, float tween = 0);
    void stop();
    void setDelegate(TimelineDelegate* delegate) { delegate_ = delegate; }   // cleared by the owner before it goes
    TimelineDelegate* getDelegate() const { return delegate_; }
    std::string getRunningName() const;
    bool hasSequence(std::string_view name) const;

    Node* getRoot() const { return root_; }
    void rootGone();                             // the root dies before the player
    void update(float dt);                       // by the action manager

private:
    friend class LayoutBuilder;
    // The nodes by their id in the file; `outer` is the size that the root's own place refers to.
    void load(std::shared_ptr<const LayoutFile> file, const std::vector<Node*>& nodes, Size outer);
    struct Data;
    std::unique_ptr<Data> data_;
    Node* root_;
    TimelineDelegate* delegate_ = nullptr;
};
