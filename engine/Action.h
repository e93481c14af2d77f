// Changes of a node over time. Act's functions make them; Node::runAction starts them, with the first step
// in the next actions pass. Start values are read when the action starts.
#pragma once

#include "engine/Geometry.h"
#include "engine/Handler.h"
#include "engine/Object.h"

#include <initializer_list>
#include <memory>
#include <vector>

class Node;
class SpriteFrame;

class Action : public Object {
public:
    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    float getDuration() const { return duration_; }
    // For scale, move and rotate "by" actions; null for those that have no way back.
    virtual Action* reverse() const { return nullptr; }

    virtual void start(Node* node) { node_ = node; elapsed_ = 0; ++runs_; }
    // Breaks off; a step in progress, whose call-back asked for this, does nothing more.
    virtual void stop() { node_ = nullptr; ++runs_; }
    // Moves on by dt; answers the time left over once done, or a negative number while it runs.
    virtual float step(float dt);
    // t from 0 to 1.
    virtual void update(float t) = 0;
    virtual Action* clone() const = 0;
    Node* getNode() const { return node_; }

protected:
    explicit Action(float duration) : duration_(duration < 0 ? 0 : duration) {}
    Node* node_ = nullptr;   // borrowed: the node owns its running actions
    float duration_ = 0;
    double elapsed_ = 0;
    unsigned runs_ = 0;      // changes with each start and stop

private:
    int tag_ = -1;
};

namespace Act {
Action* moveTo(float seconds, Point to);
Action* moveBy(float seconds, Point by);
Action* scaleTo(float seconds, float scale);
Action* scaleTo(float seconds, float x, float y);
Action* scaleBy(float seconds, float factor);
Action* rotateTo(float seconds, float degrees);
Action* rotateBy(float seconds, float degrees);
Action* fadeIn(float seconds);
Action* fadeOut(float seconds);
Action* bezierTo(float seconds, Point control1, Point control2, Point end);  // all absolute
Action* delay(float seconds);
Action* show();
Action* call(const Callback& callback);                       // retains the target until done
Action* call(const NodeCallback& callback, void* data);
Action* sequence(std::initializer_list<Action*> actions);
Action* sequence(const std::vector<Action*>& actions);
Action* spawn(std::initializer_list<Action*> actions);
Action* repeatForever(Action* action);
Action* repeat(Action* action, unsigned times);
Action* animate(const std::vector<Ref<SpriteFrame>>& frames, float secondsEach);
Action* easeIn(Action* action, float rate);    // t becomes t^rate
Action* easeOut(Action* action, float rate);   // t becomes t^(1/rate)
Action* easeBounceOut(Action* action);
}
