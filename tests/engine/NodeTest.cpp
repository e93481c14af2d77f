/*
 * Checks the scene graph by what it paints, by where it puts points and by who holds whom. Painter
 * nodes append their letter to the fixture's string, and drawn() empties it, runs one frame and
 * returns it, so an order of drawing reads as a word. Hooks on a Painter change the tree while a
 * pass goes through it. The remaining tests build plain nodes and compare converted points,
 * displayed opacity, reference counts or touchability.
 */
#include "TestWorld.h"

#include "engine/Layer.h"

#include <vector>

namespace {

class Painter : public Node {
public:
    explicit Painter(std::string& log, char name) : log_(log), name_(name) {}
    // The hook comes before Node::visit(), so a visibility set in it counts for the same pass.
    void visit() override {
        if (onVisit) onVisit();
        Node::visit();
    }
    void draw() override {
        log_ += name_;
        if (onDraw) onDraw();
    }
    std::function<void()> onVisit, onDraw;

private:
    std::string& log_;
    char name_;
};

class NodeTest : public TestWorld {
protected:
    // The local reference ends here and the scene's keeps the painter alive, so the returned
    // pointer is good only as long as the painter stays a child.
    Painter* add(char name, int z = 0) {
        const auto painter = makeRef<Painter>(log, name);
        scene->addChild(painter, z);
        return painter;
    }
    std::string drawn() {
        log.clear();
        frames(1);
        return log;
    }
    std::string log;
};

void expectNear(Point a, Point b) {
    EXPECT_NEAR(a.x, b.x, 0.001f);
    EXPECT_NEAR(a.y, b.y, 0.001f);
}

}

TEST_F(NodeTest, ChildrenAreDrawnByOrderThenArrival) {
    Painter* a = add('a');
    add('b', 1);
    add('c');
    add('d', -1);
    EXPECT_EQ(drawn(), "dacb");
    // The same order value again still counts as a new arrival: a goes behind c, while b stays
    // last with its 1.
    scene->reorderChild(a, 0);
    EXPECT_EQ(drawn(), "dcab") << "behind its equals";
    a->setZOrder(5);
    EXPECT_EQ(drawn(), "dcba");
}

TEST_F(NodeTest, AChangeDuringThePassDrawsEachChildOnce) {
    Painter* a = add('a');
    Painter* b = add('b');
    Painter* c = add('c');
    a->onDraw = [&] { scene->reorderChild(a, 0); };
    EXPECT_EQ(drawn(), "abc");
    EXPECT_EQ(drawn(), "bca");
    a->onDraw = nullptr;
    b->onDraw = [&] { c->removeFromParent(); };
    EXPECT_EQ(drawn(), "ba") << "who was removed is not drawn any more";
}

TEST_F(NodeTest, AChildThatHidesItselfIsAskedAgain) {
    Painter* a = add('a');
    // visit() has to be called for hidden nodes too, or the hook could never show this one again.
    a->onVisit = [&] { a->setVisible(a->getPositionX() < 960); };
    a->setPositionX(2000);
    EXPECT_EQ(drawn(), "");
    a->setPositionX(100);
    EXPECT_EQ(drawn(), "a");
}

TEST_F(NodeTest, ALayerScalesAboutItsMiddleAMapObjectAboutItsFoot) {
    Layer* layer = Layer::create();
    scene->addChild(layer);
    EXPECT_EQ(layer->getContentSize(), (Size{960, 640}));
    // The middle (480,320) stays put, so the corner lands at 480 - 2 * 480 = -480 and 320 - 2 *
    // 320 = -320.
    layer->setScale(2);
    expectNear(layer->convertToWorldSpace({480, 320}), {480, 320});
    expectNear(layer->convertToWorldSpace({0, 0}), {-480, -320});

    const auto object = makeRef<Layer>();   // built by its constructor alone: no size
    object->setPosition({100, 50});
    scene->addChild(object);
    // Without a size the fixed point is the position itself: 100 + 10 * 1.1 = 111.
    object->setScale(1.1f);
    expectNear(object->convertToWorldSpace({0, 0}), {100, 50});
    expectNear(object->convertToWorldSpace({10, 0}), {111, 50});
}

TEST_F(NodeTest, PlacesFollowEveryChangeAbove) {
    const auto parent = makeRef<Node>(), child = makeRef<Node>();
    scene->addChild(parent);
    parent->addChild(child);
    child->setContentSize({20, 10});
    child->setAnchorPoint({0.5f, 0.5f});
    child->setPosition({50, 0});
    expectNear(child->convertToWorldSpaceAR({0, 0}), {50, 0});
    parent->setRotation(90);   // clockwise
    expectNear(child->convertToWorldSpaceAR({0, 0}), {0, -50});
    parent->setPosition({100, 100});
    parent->setScale(2);
    // The turned child lies at (0,-50) from its parent; doubled and moved that is 100 + 0 and 100
    // - 100.
    expectNear(child->convertToWorldSpaceAR({0, 0}), {100, 0});
    expectNear(child->convertToNodeSpaceAR({100, 0}), {0, 0});
    // Turning about the upright axis narrows the box to 20 * cos 60° = 10 and leaves the height.
    child->setRotationY(60);
    expectNear({child->getBoundingBox().size.width, child->getBoundingBox().size.height}, {10, 10});
    scene->addChild(child);    // moves over from the old parent
    EXPECT_EQ(parent->getChildrenCount(), 0u);
    expectNear(child->convertToWorldSpaceAR({0, 0}), {50, 0});
}

TEST_F(NodeTest, OpacityPassesOnOnlyWhenAskedTo) {
    const auto parent = makeRef<Node>(), child = makeRef<Node>();
    parent->addChild(child);
    parent->setOpacity(0);
    EXPECT_EQ(child->getDisplayedOpacity(), 1);
    parent->setCascadeOpacity(true);
    EXPECT_EQ(child->getDisplayedOpacity(), 0);
}

TEST_F(NodeTest, ADyingParentCleansUpItsChildren) {
    const auto child = makeRef<Node>();
    {
        const auto parent = makeRef<Node>();
        parent->addChild(child);
        child->schedule({child, "tick", [](float) {}});
    }
    EXPECT_EQ(child->getParent(), nullptr);
    EXPECT_EQ(child->retainCount(), 1) << "its timer still holds it";
}

TEST_F(NodeTest, ADestructorMayStillUseTheNode) {
    // Static, because a local class can't use the automatic variables around it.
    static int deaths = 0;
    struct Farm : Node {
        ~Farm() override {
            ++deaths;
            removeAllChildren();
            // The count goes up and down again inside the destructor; reaching zero there must not
            // destroy the node a second time, which deaths would show.
            cleanup();   // holds the node while it goes through the tree
        }
    };
    makeRef<Farm>()->addChild(makeRef<Node>());
    EXPECT_EQ(deaths, 1);
}

TEST_F(NodeTest, TouchesStopAtClippingAncestors) {
    class Clip : public Node {
    public:
        // It cuts off its descendants only: at y = 150 the child is out of reach, the clipping
        // node itself is not.
        bool clipsAt(Point world) const override { return world.y > 100; }
    };
    const auto clip = makeRef<Clip>();
    const auto child = makeRef<Node>();
    scene->addChild(clip);
    clip->addChild(child);
    EXPECT_TRUE(child->isTouchable({0, 50}));
    EXPECT_FALSE(child->isTouchable({0, 150}));
    EXPECT_TRUE(clip->isTouchable({0, 150}));
}
