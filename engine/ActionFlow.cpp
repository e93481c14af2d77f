// Actions that order others in time, and those that call back.
#include "engine/Action.h"

#include "engine/Curves.h"
#include "engine/Hold.h"
#include "engine/Log.h"
#include "engine/Node.h"

#include <algorithm>
#include <limits>

namespace {

class Delay : public Action {
public:
    explicit Delay(float seconds) : Action(seconds) {}
    Action* clone() const override { return createObject<Delay>(duration_); }
    // A wait is the same both ways, so a sequence with pauses in it can still be reversed.
    Action* reverse() const override { return clone(); }
    void update(float) override {}
};

// Has no duration, so its first step calls update(1) and hands the whole dt on to what follows. It
// has no reverse(), and neither has a sequence that holds one.
class Call : public Action {
public:
    explicit Call(const Callback& callback) : Action(0), target_(callback.target), callback_(callback) {}
    Action* clone() const override { return createObject<Call>(callback_); }
    void update(float) override {
        // The call may remove the node or stop this action, so node and target are held until it
        // returns.
        const Hold node(node_), target(target_);
        if (callback_) callback_.call();
    }

private:
    Ref<Object> target_;
    Callback callback_;
};

class CallWithNode : public Action {
public:
    CallWithNode(const NodeCallback& callback, void* data) : Action(0), target_(callback.target), callback_(callback), data_(data) {}
    // The copy passes on the same data pointer; nothing here owns or frees it.
    Action* clone() const override { return createObject<CallWithNode>(callback_, data_); }
    void update(float) override {
        const Hold node(node_), target(target_);
        if (callback_) callback_.call(node_, data_);
    }

private:
    Ref<Object> target_;
    NodeCallback callback_;
    void* data_;
};

// Actions made of others. They pass time on by step(); an ease around them drives them by update(), which
// turns into steps here. What eases back and forth has no meaning for them and waits.
class Group : public Action {
public:
    Group(std::vector<Ref<Action>> parts, float seconds) : Action(seconds), parts_(std::move(parts)) {}
    void stop() override {
        // Changes runs_ before the parts stop, so that a step() still in progress notices and
        // leaves the other parts alone.
        Action::stop();
        for (Action* part : parts_) part->stop();
    }
    void update(float t) override {
        // In groups elapsed_ is the time already handed out by update(); their step() does not
        // touch it. With a duration of 2, t of 0.25 and then 0.5 gives two steps of 0.5 each.
        // Should t fall back to 0.4, passed is -0.2 and nothing moves until the curve is beyond
        // 0.5 again.
        const double time = t * duration_, passed = time - elapsed_;
        if (passed < 0) return;
        // Set before the step, as a call-back in there may start the group anew, which puts this
        // back to 0.
        elapsed_ = time;
        // The last step is generous, or rounding could leave the last part unfinished.
        step(static_cast<float>(passed) + (t >= 1 ? 1.0f : 0.0f));
    }

protected:
    std::vector<Ref<Action>> clones() const {
        std::vector<Ref<Action>> result;
        for (const Action* part : parts_) result.emplace_back(part->clone());
        return result;
    }
    std::vector<Ref<Action>> parts_;
};

class Sequence : public Group {
public:
    explicit Sequence(std::vector<Ref<Action>> parts) : Group(std::move(parts), 0) {
        for (const Action* part : parts_) duration_ += part->getDuration();
    }
    Action* clone() const override { return createObject<Sequence>(clones()); }
    // Reverses each part and their order; a single part without a way back leaves the whole
    // without one.
    Action* reverse() const override {
        std::vector<Ref<Action>> back;
        for (auto part = parts_.rbegin(); part != parts_.rend(); ++part) {
            back.emplace_back((*part)->reverse());
            if (!back.back()) return nullptr;
        }
        return createObject<Sequence>(std::move(back));
    }
    void start(Node* node) override {
        Action::start(node);
        current_ = 0;
        // Only the first part starts here. The others start when their turn comes, so that they
        // read the values the parts before them left on the node.
        if (!parts_.empty()) parts_.front()->start(node);
    }
    float step(float dt) override {
        const unsigned run = runs_;
        while (current_ < parts_.size()) {
            // Time left over goes to the next part within the same call: a delay of 1 and a call,
            // stepped by 1.5, pass 0.5 to the call, and 0.5 is returned as the rest. An empty
            // sequence returns dt at once.
            const float left = parts_[current_]->step(dt);
            // A call-back stopped or restarted this sequence, so current_ and node_ may no longer
            // belong to this run.
            if (run != runs_) return 0;
            if (left < 0) return left;
            dt = left;
            if (++current_ < parts_.size()) parts_[current_]->start(node_);
        }
        return dt;
    }

private:
    std::size_t current_ = 0;
};

class Spawn : public Group {
public:
    // done_ takes its size from the member, which the base has filled by then; the parameter is
    // already moved out.
    explicit Spawn(std::vector<Ref<Action>> parts) : Group(std::move(parts), 0), done_(parts_.size()) {
        for (const Action* part : parts_) duration_ = std::max(duration_, part->getDuration());
    }
    Action* clone() const override { return createObject<Spawn>(clones()); }
    void start(Node* node) override {
        Action::start(node);
        std::fill(done_.begin(), done_.end(), false);
        for (Action* part : parts_) part->start(node);
    }
    float step(float dt) override {
        const unsigned run = runs_;
        // The slowest part decides: parts of 1 and 2 seconds, stepped by 2.5, leave 1.5 and 0.5,
        // so 0.5 is returned. A part still running makes this negative, which keeps the whole
        // going.
        float least = dt;
        for (std::size_t i = 0; i < parts_.size(); ++i) {
            // Stepping a finished part again would, for example, repeat its call in each frame.
            if (done_[i]) continue;
            const float left = parts_[i]->step(dt);
            if (run != runs_) return 0;
            done_[i] = left >= 0;
            least = std::min(least, left);
        }
        return least;
    }

private:
    std::vector<bool> done_;
};

class Repeat : public Group {
public:
    Repeat(Ref<Action> action, unsigned times)
        : Group({action}, times == FOREVER ? std::numeric_limits<float>::infinity() : action->getDuration() * static_cast<float>(times)),
          times_(times) {}
    Action* clone() const override { return createObject<Repeat>(Ref<Action>(parts_.front()->clone()), times_); }
    void start(Node* node) override {
        Action::start(node);
        lap_ = 0;
        parts_.front()->start(node);
    }
    // With laps of 0.4 and a dt of 1, two laps end, leaving 0.6 and then 0.2, and the third begins
    // with that 0.2. Zero times returns dt without a step.
    float step(float dt) override {
        const unsigned run = runs_;
        while (lap_ < times_) {
            const float left = parts_.front()->step(dt);
            if (run != runs_) return 0;
            if (left < 0) return left;
            // An endless repeat does not count its laps, so lap_ stays 0 and cannot overflow.
            if (times_ != FOREVER && ++lap_ == times_) return left;
            parts_.front()->start(node_);
            // A lap that took no time would never end the loop: one a frame.
            if (left >= dt) return -1;
            dt = left;
        }
        return dt;
    }

private:
    unsigned times_, lap_ = 0;
};

// The inherited step() keeps the time here; the inner action gets only update(), with t bent by
// the curve. There is no reverse(), so a sequence with an eased part has none either.
class Ease : public Action {
public:
    using Curve = float (*)(float t, float rate);
    Ease(Ref<Action> action, Curve curve, float rate) : Action(action->getDuration()), action_(action), curve_(curve), rate_(rate) {}
    Action* clone() const override { return createObject<Ease>(Ref<Action>(action_->clone()), curve_, rate_); }
    void start(Node* node) override {
        Action::start(node);
        action_->start(node);
    }
    void stop() override {
        Action::stop();
        action_->stop();
    }
    // The end is passed on as exactly 1, whatever the curve yields, because inner actions land on
    // their aim and groups finish at that value.
    void update(float t) override { action_->update(t >= 1 ? 1 : curve_(t, rate_)); }

private:
    Ref<Action> action_;
    Curve curve_;
    float rate_;
};

float bounce(float t, float) { return Curves::bounceOut(t); }

// Without an action the caller still gets one that can run, a delay of 0. A rate of 0 or less
// becomes 1.
Action* ease(Action* action, Ease::Curve curve, float rate) {
    if (!Log::check(action, "ease of no action")) return Act::delay(0);
    return createObject<Ease>(Ref<Action>(action), curve, rate > 0 ? rate : 1);
}

std::vector<Ref<Action>> present(const std::vector<Action*>& actions) {
    std::vector<Ref<Action>> result;
    for (Action* action : actions) if (Log::check(action, "null in a list of actions")) result.emplace_back(action);
    return result;
}

}

Action* Act::delay(float seconds) { return createObject<Delay>(seconds); }
Action* Act::call(const Callback& callback) { return createObject<Call>(callback); }
Action* Act::call(const NodeCallback& callback, void* data) { return createObject<CallWithNode>(callback, data); }
Action* Act::sequence(std::initializer_list<Action*> actions) { return sequence(std::vector<Action*>(actions)); }
Action* Act::sequence(const std::vector<Action*>& actions) { return createObject<Sequence>(present(actions)); }
Action* Act::spawn(std::initializer_list<Action*> actions) { return createObject<Spawn>(present(actions)); }
Action* Act::repeatForever(Action* action) { return repeat(action, FOREVER); }

Action* Act::repeat(Action* action, unsigned times) {
    if (!Log::check(action, "repeat of no action")) return delay(0);
    return createObject<Repeat>(Ref<Action>(action), times);
}

Action* Act::easeIn(Action* action, float rate) { return ease(action, Curves::power, rate); }
// A rate of 2 gives the exponent 0.5, which turns a t of 0.25 into 0.5. The test here keeps a rate
// of 0 out of the division.
Action* Act::easeOut(Action* action, float rate) { return ease(action, Curves::power, rate > 0 ? 1 / rate : 1); }
Action* Act::easeBounceOut(Action* action) { return ease(action, bounce, 1); }
