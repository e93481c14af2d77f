/*
 * Plays the named sequences of a layout and checks the values they give to its nodes and the ends
 * they report. Each test first calls load(), which writes a small layout, reads it back and takes
 * the player from the root's user object; then it runs sequences and lets frames or seconds pass.
 * The fixture is itself the delegate: it collects the reported names in ended and passes them to
 * answer, with which a test can step in at the end of a sequence.
 */
#include "TestWorld.h"

#include "engine/LayoutReader.h"
#include "engine/Node.h"
#include "engine/Timeline.h"

namespace {

class TimelineTest : public TestWorld, public TimelineDelegate {
protected:
    // A root with the child "a" at (10,20), in the scene, and this test as delegate.
    void load(const std::string& sequences) {
        Files::setAssetRoot(folder);
        Files::write(folder + "t.ccbi",
            R"({"type":"node","size":[200,100],"children":[{"type":"node","id":"a","tag":1,"pos":[10,20]}],"sequences":{)" + sequences +
                "}}");
        root = LayoutReader().read("t.ccbi");
        ASSERT_TRUE(root);
        scene->addChild(root);
        player = dynamic_cast<TimelinePlayer*>(root->getUserObject());
        ASSERT_TRUE(player);
        player->setDelegate(this);
    }
    Node* a() { return root->getChildByTag(1); }
    void completedAnimationSequenceNamed(const char* name) override {
        ++depth;
        // An end reported from inside the answer to another would make this 2, so run() must not
        // report before it returns.
        EXPECT_EQ(depth, 1);
        ended.push_back(name);
        if (answer) answer(name);
        --depth;
    }

    Ref<Node> root;
    TimelinePlayer* player = nullptr;
    std::vector<std::string> ended;
    std::function<void(std::string)> answer;
    int depth = 0;
};

using Names = std::vector<std::string>;

}

TEST_F(TimelineTest, AnEndAnsweredWithTheSameSequenceCallsOnceAFrame) {
    load(R"("Stop":{"len":0})");
    answer = [this](const std::string& name) { player->run(name); };
    player->run("Stop");
    // Even a sequence of no length ends in a later frame, not within run(). Otherwise this answer
    // would call itself without end.
    EXPECT_TRUE(ended.empty());
    frames(1);
    EXPECT_EQ(ended.size(), 1u);
    frames(4);
    EXPECT_EQ(ended.size(), 5u);
}

TEST_F(TimelineTest, TheDelegateComesBeforeTheChainedSequence) {
    load(R"("A":{"len":0.1,"next":"C"},"B":{"len":0.1},"C":{"len":0.1})");
    answer = [this](const std::string& name) { if (name == "A") player->run("B"); };
    player->run("A");
    seconds(0.5f);
    // The answer to the end of A starts B, and that takes the place of the chained C.
    EXPECT_EQ(ended, (Names{"A", "B"}));
    ended.clear();
    answer = nullptr;
    player->run("A");
    seconds(0.5f);
    EXPECT_EQ(ended, (Names{"A", "C"}));
    EXPECT_EQ(player->getRunningName(), "");
}

TEST_F(TimelineTest, ALoopReportsEachLapAndKeepsItsBeat) {
    load(R"("walk":{"len":0.25,"next":"walk","auto":true})");
    EXPECT_EQ(player->getRunningName(), "walk");
    seconds(10.1f);
    // 10.1 / 0.25 = 40.4, so 40 laps are complete. The time by which a frame overshoots a lap must
    // count for the next, or the laps would fall behind.
    EXPECT_EQ(ended.size(), 40u);
}

TEST_F(TimelineTest, UnknownNamesStillEndAndEmptyOnesDoNothing) {
    load(R"("A":{"len":1})");
    player->run("A");
    player->run("");
    EXPECT_EQ(player->getRunningName(), "A");
    player->run("nowhere");
    seconds(0.4f);
    EXPECT_TRUE(ended.empty());
    seconds(0.2f);
    // An unknown name replaces the running sequence and ends between 0.4 and 0.6 seconds later, so
    // whoever waits for its end is not left waiting.
    EXPECT_EQ(ended, (Names{"nowhere"}));
}

TEST_F(TimelineTest, ValuesFollowTheirKeysAndGoBackAfterwards) {
    load(
        R"("go":{"len":1,"keys":{"a.pos":[[0,[0,0]],[0.5,[100,"50%"]],[1,[100,0]]],"a.visible":[[0,true],[0.5,false]],"a.opacity":[[0,0,"in:2"],[1,200]]}},
            "rest":{"len":1,"keys":{"a.rot":[[0,0],[1,90,"step"]]}})");
    player->run("go");
    EXPECT_EQ(a()->getPosition(), (Point{}));
    EXPECT_EQ(a()->getOpacity(), 0);
    seconds(0.25f);
    EXPECT_NEAR(a()->getPositionX(), 50, 0.1);
    // Percentages refer to the parent: 50% of its height 100 is 50, and halfway to that key this
    // makes 25.
    EXPECT_NEAR(a()->getPositionY(), 25, 0.1);
    EXPECT_TRUE(a()->isVisible());
    seconds(0.25f);
    // Eased with the power 2, half the time gives 0.5 * 0.5 = 0.25 of the way to 200.
    EXPECT_NEAR(a()->getOpacity(), 50, 1);
    frames(1);
    EXPECT_FALSE(a()->isVisible());
    player->run("rest");
    // "rest" has no keys for these values, so they return at once to what the layout says.
    EXPECT_EQ(a()->getPosition(), (Point{10, 20}));
    EXPECT_TRUE(a()->isVisible());
    EXPECT_EQ(a()->getOpacity(), 255);
    seconds(0.9f);
    // A step holds the old value up to its key; a straight line would be at 81 by now.
    EXPECT_EQ(a()->getRotation(), 0);
    seconds(0.2f);
    EXPECT_EQ(a()->getRotation(), 90);
}

TEST_F(TimelineTest, ATweenLeadsIntoTheFirstValues) {
    load(R"("go":{"len":0.5,"keys":{"a.pos":[[0,[110,20]]]}})");
    player->run("go", 1);
    EXPECT_EQ(a()->getPositionX(), 10);
    seconds(0.5f);
    // The tween takes one second from where the node stands to the first key: 10 + (110 - 10) / 2
    // = 60. Only then do the 0.5 seconds of the sequence begin, so the end comes at 1.5.
    EXPECT_NEAR(a()->getPositionX(), 60, 0.1);
    seconds(0.75f);
    EXPECT_EQ(a()->getPositionX(), 110);
    EXPECT_TRUE(ended.empty());
    seconds(0.3f);
    EXPECT_EQ(ended, (Names{"go"}));
}

TEST_F(TimelineTest, TheClockRunsInTheSceneOnly) {
    load(R"("A":{"len":0.5})");
    player->run("A");
    // With false the sequence is kept and merely pauses; the plain removal further down drops it
    // for good.
    root->removeFromParent(false);
    seconds(2);
    EXPECT_TRUE(ended.empty());
    scene->addChild(root);
    seconds(0.6f);
    EXPECT_EQ(ended.size(), 1u);
    player->run("A");
    root->removeFromParent();
    scene->addChild(root);
    seconds(1);
    EXPECT_EQ(ended.size(), 1u);
}

TEST_F(TimelineTest, TheEndMayRemoveTheRootAndANodeMayLeaveEarly) {
    load(R"("A":{"len":0.1,"next":"A","keys":{"a.pos":[[0,[0,0]],[0.1,[9,9]]]}})");
    a()->removeFromParent();
    answer = [this](const std::string&) {
        // The root goes while its player is still reporting, and the chained lap must not start
        // after that.
        root->removeFromParent();
        root = nullptr;
    };
    player->run("A");
    seconds(1);
    EXPECT_EQ(ended.size(), 1u);
}
