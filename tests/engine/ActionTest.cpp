/*
 * Runs actions on a node that hangs in a running scene, moves the clock by known amounts and
 * compares what the node then shows with numbers worked out by hand. Callbacks add letters to a
 * shared log, so a single string shows which of them ran, how often and in what order. An action
 * advances only while its node is inside the scene, which is why the fixture adds its node before
 * a test begins. Several tests let a callback stop, restart or remove the very thing that is
 * calling it.
 */
#include "TestWorld.h"

#include "engine/Action.h"
#include "engine/Node.h"

namespace {

class ActionTest : public TestWorld {
protected:
    ActionTest() { scene->addChild(node); }
    Callback note(char letter) { return {node, "note", [this, letter] { log += letter; }}; }
    const Ref<Node> node = makeRef<Node>();
    std::string log;
};

}

TEST_F(ActionTest, EaseRates) {
    // A quarter of the way in, easeIn gives 0.25 to the power of the rate and easeOut 0.25 to the
    // power of 1 / rate. With a rate of 2 that is 0.0625 going in, so 6.25 of 100, and 0.5 going
    // out, so 50.
    const struct { const char* name; Action* (*ease)(Action*, float); float rate, expected; } CASES[] = {
        {"in 0.5", Act::easeIn, 0.5f, 50}, {"out 0.5", Act::easeOut, 0.5f, 6.25f}, {"in 2", Act::easeIn, 2, 6.25f},
        {"out 2", Act::easeOut, 2, 50}};
    for (const auto& [name, ease, rate, expected] : CASES) {
        // The move is relative, so without this the second case would end at 200.
        node->setPosition({0, 0});
        node->runAction(ease(Act::moveBy(1, {100, 0}), rate));
        seconds(0.25f);
        EXPECT_NEAR(node->getPositionX(), expected, 0.01f) << name;
        seconds(0.75f);
        EXPECT_EQ(node->getPositionX(), 100) << name;
        EXPECT_EQ(node->numberOfRunningActions(), 0u) << name;
    }
}

TEST_F(ActionTest, TimeLeftOverPassesToTheNextStep) {
    node->runAction(Act::sequence({Act::moveTo(0.5f, {10, 0}), Act::call(note('a')), Act::moveBy(1, {100, 0}), Act::call(note('b'))}));
    EXPECT_EQ(log, "");
    // One single step of a whole second: 0.5 finishes the first move at 10, the callback takes no
    // time, and the other 0.5 covers half of 100, which makes 60.
    Director::shared()->step(1);
    EXPECT_EQ(log, "a");
    EXPECT_NEAR(node->getPositionX(), 60, 0.01f);
    Director::shared()->step(0.5f);
    EXPECT_EQ(log, "ab");
}

TEST_F(ActionTest, RunningNeverCallsBackAtOnce) {
    node->runAction(Act::call(note('a')));
    EXPECT_EQ(log, "");
    frames(1);
    EXPECT_EQ(log, "a");
}

TEST_F(ActionTest, ALapWithoutLengthRunsOnceAFrame) {
    // A callback has no length, so a lap uses up none of the frame's time. If laps went on until
    // that time was spent, the first frame would not end.
    node->runAction(Act::repeatForever(Act::call(note('a'))));
    frames(3);
    EXPECT_EQ(log, "aaa");
    node->stopAllActions();
    log.clear();
    node->runAction(Act::repeat(Act::sequence({Act::delay(0.1f), Act::call(note('b'))}), 3));
    seconds(1);
    EXPECT_EQ(log, "bbb");
}

TEST_F(ActionTest, ACallBackMayStopItsOwnSequenceOrStartItAnew) {
    const Ref<Action> steps = Act::sequence({Act::call({node, "stop", [&] { node->stopAllActions(); log += 's'; }}), Act::call(note('x'))});
    node->runAction(steps);
    frames(2);
    EXPECT_EQ(log, "s") << "a stopped sequence goes no further";

    log.clear();
    Ref<Action> again;
    // The callback refers to the variable, which is why it is declared first, and captures it by
    // reference so that the sequence holds no Ref to itself. The action is started anew while its
    // own last step is running, until the log has three letters.
    again = Act::sequence({Act::call(note('a')), Act::call({node, "again", [&] { if (log.size() < 3) node->runAction(again); }})});
    node->runAction(again);
    frames(5);
    EXPECT_EQ(log, "aaa");
    EXPECT_EQ(node->numberOfRunningActions(), 0u);
}

TEST_F(ActionTest, ACallBackMayRemoveItsNode) {
    bool removed = false;
    {
        const auto other = makeRef<Node>();
        scene->addChild(other);
        Node* borrowed = other;
        // With no target and only a raw pointer inside, the callback adds no owner to the node.
        // Once the block ends, removal from the scene may therefore destroy it while its sequence
        // still has a move to go.
        other->runAction(Act::sequence({Act::call({nullptr, "remove",
                                            [&removed, borrowed] {
                                                borrowed->removeFromParent();
                                                removed = true;
                                            }}),
            Act::moveBy(1, {1, 1})}));
    }
    frames(2);
    EXPECT_TRUE(removed);
    EXPECT_EQ(scene->getChildrenCount(), 1u);
}

TEST_F(ActionTest, RotateTakesTheShorterWayAndKeepsFullTurns) {
    const struct {
        float from, to, half, end;
    } CASES[] = {{0, 270, -45, 270}, {350, 10, 360, 10}, {0, 1645, 822.5f, 205}, {720 + 90, 0, 45, 0}};
    for (const auto& [from, to, half, end] : CASES) {
        node->setRotation(from);
        node->runAction(Act::rotateTo(1, to));
        seconds(0.5f);
        EXPECT_NEAR(node->getRotation(), half, 0.01f) << from << " to " << to;
        seconds(0.5f);
        EXPECT_NEAR(node->getRotation(), end, 0.01f) << from << " to " << to;
    }
}

TEST_F(ActionTest, WaitsWhileItsNodeIsOutsideTheScene) {
    const auto other = makeRef<Node>();
    other->runAction(Act::moveTo(1, {100, 0}));
    seconds(2);
    EXPECT_EQ(other->getPositionX(), 0);
    scene->addChild(other);
    seconds(0.5f);
    // Passing false keeps the action, which halts at 50 and needs just the other half second once
    // the node is back.
    other->removeFromParent(false);
    seconds(2);
    EXPECT_NEAR(other->getPositionX(), 50, 0.01f);
    scene->addChild(other);
    seconds(0.5f);
    EXPECT_EQ(other->getPositionX(), 100);
}

TEST_F(ActionTest, EasedSequencesReachTheirEnd) {
    // The callback sits at the very end and has no length, so it runs only if the eased time gets
    // all the way to 1.
    node->runAction(Act::easeOut(Act::sequence({Act::moveTo(0.3f, {10, 0}), Act::moveTo(0.7f, {30, 0}), Act::call(note('a'))}), 2));
    seconds(1);
    EXPECT_EQ(node->getPositionX(), 30);
    EXPECT_EQ(log, "a");
}

TEST_F(ActionTest, SpawnEndsWithItsLongestPart) {
    node->runAction(
        Act::sequence({Act::spawn({Act::moveTo(0.2f, {10, 0}), Act::scaleTo(0.5f, 2), Act::fadeOut(0.1f)}), Act::call(note('a'))}));
    // The two shorter parts are over and keep their end values, but the sequence waits for the 0.5
    // of the scaling before it goes on to its callback.
    seconds(0.4f);
    EXPECT_EQ(node->getPosition(), (Point{10, 0}));
    EXPECT_EQ(node->getOpacity(), 0);
    EXPECT_EQ(log, "");
    seconds(0.1f);
    EXPECT_EQ(node->getScale(), 2);
    EXPECT_EQ(log, "a");
}

TEST_F(ActionTest, FoundAndStoppedByTag) {
    Action* fade = Act::fadeOut(1);
    fade->setTag(7);
    node->runAction(fade);
    node->runAction(Act::moveTo(1, {10, 0}));
    EXPECT_EQ(node->getActionByTag(7), fade);
    node->stopActionByTag(7);
    EXPECT_EQ(node->getActionByTag(7), nullptr);
    EXPECT_EQ(node->numberOfRunningActions(), 1u);
}
