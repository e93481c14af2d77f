// Actions that change how a node looks.
#include "engine/Action.h"

#include "engine/Log.h"
#include "engine/Node.h"
#include "engine/Sprite.h"
#include "engine/SpriteFrame.h"

#include <algorithm>
#include <cmath>

namespace {

// Stands for the opacity the node has when the fade starts; clone() passes it on, so a copy reads
// its own.
constexpr int CURRENT = -1;

class Fade : public Action {
public:
    Fade(float seconds, int from, int to) : Action(seconds), first_(from), to_(std::clamp(to, 0, 255)) {}
    Action* clone() const override { return createObject<Fade>(duration_, first_, to_); }
    void start(Node* node) override {
        Action::start(node);
        from_ = first_ == CURRENT ? node->getOpacity() : first_;
    }
    void update(float t) override {
        // Rounded to the nearest step: from 0 to 255, t of 0.5 gives 127.5 and so 128. Fading out
        // from 200, t of 0.25 gives 150.
        node_->setOpacity(from_ + static_cast<int>(std::lround(static_cast<float>(to_ - from_) * t)));
    }

private:
    int first_, to_, from_ = 0;
};

class Show : public Action {
public:
    Show() : Action(0) {}
    Action* clone() const override { return createObject<Show>(); }
    void update(float) override { node_->setVisible(true); }
};

class Animate : public Action {
public:
    Animate(const std::vector<Ref<SpriteFrame>>& frames, float secondsEach)
        : Action(static_cast<float>(frames.size()) * secondsEach), frames_(frames), secondsEach_(secondsEach) {}
    Action* clone() const override { return createObject<Animate>(frames_, secondsEach_); }
    void start(Node* node) override {
        Action::start(node);
        sprite_ = dynamic_cast<Sprite*>(node);
        // One past the last index, so that no frame counts as shown and the first update sets one,
        // also on each new lap of a repeat.
        shown_ = frames_.size();
        if (Log::check(sprite_, "frame animation on a node that is no sprite")) update(0);     // else it would be missing for a frame
    }
    void update(float t) override {
        // On a node that is no sprite the action runs out its time without effect. The test for no
        // frames must come first, as size() - 1 below would wrap around.
        if (!sprite_ || frames_.empty()) return;
        // With 4 frames, t of 0.5 gives index 2; t of 1 would give 4 and is held at 3.
        const auto frame = std::min(static_cast<std::size_t>(std::max(t, 0.0f) * static_cast<float>(frames_.size())), frames_.size() - 1);
        if (frame == shown_) return;
        shown_ = frame;
        sprite_->setSpriteFrame(frames_[frame]);
    }

private:
    std::vector<Ref<SpriteFrame>> frames_;
    float secondsEach_;
    Sprite* sprite_ = nullptr;   // the node, borrowed
    std::size_t shown_ = 0;
};

}

Action* Act::fadeIn(float seconds) { return createObject<Fade>(seconds, 0, 255); }
Action* Act::fadeOut(float seconds) { return createObject<Fade>(seconds, CURRENT, 0); }
Action* Act::show() { return createObject<Show>(); }

Action* Act::animate(const std::vector<Ref<SpriteFrame>>& frames, float secondsEach) {
    std::vector<Ref<SpriteFrame>> found = frames;
    // Missing frames are dropped before the duration is worked out: 5 frames of 0.1 seconds with
    // one null play for 0.4.
    std::erase(found, nullptr);
    return createObject<Animate>(found, std::max(secondsEach, 0.0f));
}
