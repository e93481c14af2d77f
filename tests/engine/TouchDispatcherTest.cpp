/*
 * Checks who hears of a touch, in which order, and when a listener loses it. Listener registers
 * for single fingers with a priority and may decline, swallow or take over a touch; MapLayer hears
 * of the fingers of a phase together, after the single listeners. Both write to the log of the
 * fixture, so that one string shows the whole course: "Ab" means that A heard a touch begin, "m2"
 * that the map heard two fingers move.
 */
#include "TestWorld.h"

#include "engine/Layer.h"

namespace {

// Writes down what it hears.
class Listener : public Layer {
public:
    Listener(std::string& log, char name, int priority, bool swallow) : log_(log), name_(name), priority_(priority), swallow_(swallow) {
        setTouchEnabled(true);
    }
    void registerWithTouchDispatcher() override { Director::shared()->touches()->add(this, priority_, swallow_); }
    bool ccTouchBegan(Touch*, Event*) override {
        write('b');
        if (leaves) removeFromParent();
        return claims;
    }
    void ccTouchMoved(Touch* touch, Event*) override {
        write('m');
        if (takes) Director::shared()->touches()->takeOver(this, touch);
    }
    void ccTouchEnded(Touch*, Event*) override { write('e'); }
    void ccTouchCancelled(Touch*, Event*) override { write('c'); }
    bool claims = true, leaves = false, takes = false;   // the touch over, when it moves

private:
    void write(char phase) { (log_ += name_) += phase; }
    std::string& log_;
    char name_;
    int priority_;
    bool swallow_;
};

class MapLayer : public Layer {
public:
    explicit MapLayer(std::string& log) : log_(log) { setTouchEnabled(true); }
    void ccTouchesBegan(const std::vector<Touch*>& touches, Event*) override { write('b', touches); }
    void ccTouchesMoved(const std::vector<Touch*>& touches, Event*) override {
        write('m', touches);
        // Multiplies the changes of the distance between two fingers, so the product is the zoom
        // of the whole gesture however many events it came in.
        if (touches.size() > 1) spread *= touches[0]->getLocation().distance(touches[1]->getLocation()) / touches[0]->getPreviousLocation()
            .distance(touches[1]->getPreviousLocation());
    }
    void ccTouchesEnded(const std::vector<Touch*>& touches, Event*) override { write('e', touches); }
    void ccTouchesCancelled(const std::vector<Touch*>& touches, Event*) override { write('c', touches); }
    float spread = 1;

private:
    void write(char phase, const std::vector<Touch*>& touches) { (log_ += phase) += std::to_string(touches.size()); }
    std::string& log_;
};

class TouchDispatcherTest : public TestWorld {
protected:
    // The scene keeps the listener alive; the plain pointer holds only until it is removed.
    Listener* add(char name, int priority, bool swallow) {
        const auto listener = makeRef<Listener>(log, name, priority, swallow);
        scene->addChild(listener);
        return listener;
    }
    std::string take() { return std::exchange(log, ""); }
    std::string log;
};

}

TEST_F(TouchDispatcherTest, LowerPriorityFirstAmongEqualsTheLater) {
    add('A', -130, false);
    Listener* b = add('B', -132, false);
    add('C', -132, false);
    tap(1, 1);
    EXPECT_EQ(take(), "CbBbAbCeBeAe");
    // A new priority brings a handler among its new equals by its first registration.
    b->setTouchEnabled(true);
    // B registered after A and so comes before it at -130, which leaves the order as it was.
    // Enabling touches a second time did not count as a new registration.
    Director::shared()->touches()->setPriority(b, -130);
    tap(1, 1);
    EXPECT_EQ(take(), "CbBbAbCeBeAe");
    Director::shared()->touches()->setPriority(b, -140);
    // Back among its old equals B still comes after C, which registered later. If the latest
    // change of priority counted, B would now lead.
    Director::shared()->touches()->setPriority(b, -132);
    tap(1, 1);
    EXPECT_EQ(take(), "CbBbAbCeBeAe");
}

TEST_F(TouchDispatcherTest, SwallowedStaysSwallowedWhenTheSwallowerLeaves) {
    scene->addChild(makeRef<MapLayer>(log));
    add('P', -132, true)->leaves = true;
    drag({10, 10}, {50, 50}, 2);
    // P leaves as the touch begins and hears no more of it, yet its claim stands until the finger
    // is lifted.
    EXPECT_EQ(take(), "Pb") << "the map heard of a touch that was not meant for it";
    drag({10, 10}, {50, 50}, 2);
    EXPECT_EQ(take(), "b1m1m1e1");
}

TEST_F(TouchDispatcherTest, WhoDeclinesHearsNoMoreOfTheTouch) {
    add('A', -132, true)->claims = false;
    add('B', -130, true);
    add('C', -128, true);
    tap(1, 1);
    // Swallowing needs a claim: A declines, so the touch goes on to B, which claims it and keeps
    // it from C.
    EXPECT_EQ(take(), "AbBbBe");
}

TEST_F(TouchDispatcherTest, ATouchThatIsTakenOverIsCancelledForAllOthers) {
    scene->addChild(makeRef<MapLayer>(log));
    Listener* list = add('T', -130, false);
    add('B', -133, false);
    drag({1, 1}, {50, 50}, 1);
    EXPECT_EQ(take(), "BbTbb1BmTmm1BeTee1");
    list->takes = true;
    drag({1, 1}, {50, 50}, 2);
    // B has already heard the first move when T takes the touch over; the map has not, and hears
    // only the cancelling. Taking it over again at the second move cancels nothing more.
    EXPECT_EQ(take(), "BbTbb1BmTmBcc1TmTe");
    drag({1, 1}, {50, 50}, 1);
    EXPECT_EQ(take(), "BbTbb1BmTmBcc1Te") << "only this finger was taken over";
}

TEST_F(TouchDispatcherTest, FingersOfOnePhaseComeTogether) {
    auto map = makeRef<MapLayer>(log);
    scene->addChild(map);
    TouchDispatcher* touches = Director::shared()->touches();
    touches->inject(TouchPhase::Began, 1, 100, 100);
    touches->inject(TouchPhase::Began, 2, 200, 100);
    frames(1);
    touches->inject(TouchPhase::Moved, 1, 90, 100);
    touches->inject(TouchPhase::Moved, 2, 220, 100);
    touches->inject(TouchPhase::Moved, 1, 50, 100);
    touches->inject(TouchPhase::Moved, 2, 250, 100);
    frames(1);
    EXPECT_EQ(take(), "b2m2") << "moves of a frame are one event";
    // The fingers were 100 apart and are now 250 - 50 = 200. The places in between must not serve
    // as the previous ones, or the factor would be 200 / 130.
    EXPECT_FLOAT_EQ(map->spread, 2);
    touches->cancelAll();
    EXPECT_EQ(take(), "c2");
}

TEST_F(TouchDispatcherTest, ARestingFingerHasNoWayBehindIt) {
    class Watcher : public Layer {
    public:
        Watcher() { setTouchEnabled(true); }
        void ccTouchesBegan(const std::vector<Touch*>& touches, Event*) override { if (!first) first = touches[0]; }
        Ref<Touch> first;
    };
    const auto watcher = makeRef<Watcher>();
    scene->addChild(watcher);
    press(10, 10, 1);
    move(30, 10, 1);
    EXPECT_EQ(watcher->first->getDelta(), (Point{20, 0}));
    press(100, 100, 2);
    // The first finger did not move in this event, so its delta must be zero; otherwise its last
    // 20 would count twice. Where it started is kept.
    EXPECT_EQ(watcher->first->getDelta(), (Point{0, 0}));
    EXPECT_EQ(watcher->first->getStartLocation(), (Point{10, 10}));
}

TEST_F(TouchDispatcherTest, TheWheelIsAPinchForTheMapAloneAndForNobodyUnderAPopup) {
    const auto map = makeRef<MapLayer>(log);
    scene->addChild(map);
    add('A', -125, false);
    Listener* popUp = add('B', -132, true);
    const auto turnWheel = [&] {
        Director::shared()->touches()->pinch({480, 320}, 1.5f);
        frames(1);
        return take();
    };
    // B hears nothing of the wheel, but as a swallowing listener it keeps it from the map.
    EXPECT_EQ(turnWheel(), "");
    popUp->removeFromParent();
    EXPECT_EQ(turnWheel(), "b2m2e2");
    EXPECT_NEAR(map->spread, 1.5f, 0.001f);
}

TEST_F(TouchDispatcherTest, ALateListenerDoesNotHearOfOlderFingers) {
    press(10, 10);
    scene->addChild(makeRef<MapLayer>(log));
    add('A', -132, false);
    move(20, 20);
    lift(20, 20);
    // A finger belongs to those who heard it begin, so neither its move nor its end reaches the
    // newcomers.
    EXPECT_EQ(take(), "");
}
