// Boxes over the game: what it gets while one is open, and what it gets of it.
#include "TestWorld.h"

#include "engine/Application.h"
#include "engine/Box.h"
#include "engine/KeyDispatcher.h"
#include "engine/Layer.h"
#include "engine/Menu.h"
#include "engine/Window.h"

#include <thread>

namespace {

// Its one button lies in the lower left corner.
class TestBox : public Box {
public:
    // With anchor and menu both at the origin the button covers 0 to 100 each way. A touch at 50,
    // 50 therefore answers the box, and one at 500, 500 misses it.
    explicit TestBox(std::string text) : shown(std::move(text)) {
        MenuItem* button = MenuItem::create(Size{100, 100}, BIND(this, pressed));
        button->setAnchorPoint({});
        Menu* menu = Menu::create({button});
        menu->setPosition({});
        addChild(menu);
    }
    void pressed() { answer(Answer::GoOn); }
    const std::string shown;
};

struct TestGame : Application {
    bool applicationDidFinishLaunching() override { return true; }
    void applicationDidEnterBackground() override { Director::shared()->pause(); }
    void applicationWillEnterForeground() override { Director::shared()->resume(); }
    void applicationDidReceiveMemoryWarning() override {}
    // Counted so that tests can tell one hold from several: a row of boxes that follow each other
    // adds one, not one for each box.
    void applicationWasHeld() override { ++held; }
    Box* createMessage(const std::string& text, const std::string&) override { return createObject<TestBox>(text); }
    Box* createLeaveQuestion() override { return createObject<TestBox>("leave?"); }
    int held = 0;
};

// Writes a letter for each kind of touch event and for the back key, so that the string shows both
// what reached the game and what was kept from it.
struct Farm : Layer {
    Farm() {
        setTouchEnabled(true);
        setKeypadEnabled(true);
    }
    void ccTouchesBegan(const std::vector<Touch*>&, Event*) override { heard += 'b'; }
    void ccTouchesMoved(const std::vector<Touch*>&, Event*) override { heard += 'm'; }
    void ccTouchesEnded(const std::vector<Touch*>&, Event*) override { heard += 'e'; }
    void ccTouchesCancelled(const std::vector<Touch*>&, Event*) override { heard += 'c'; }
    void keyBackClicked() override { heard += 'k'; }
    std::string heard;
};

class BoxTest : public TestWorld {
protected:
    // Recording is switched off because these tests need real boxes, not a list of messages. The
    // last frame lets the scene start running before a test acts on it.
    BoxTest() {
        MessageBox::setRecording(false);
        Java::standIn("com/orv/wintrel/core/HostBridge", "onBackKey", [](const Java::Arguments&) { return false; });
        scene->addChild(farm);
        scene->schedule({scene, "tick", [this](float dt) { time += dt; }});
        frames(1);
    }
    // Gives the text of the open box, or an empty string when none is open.
    static std::string open() {
        const auto* box = dynamic_cast<const TestBox*>(Director::shared()->getBox());
        return box ? box->shown : "";
    }
    static void back() { Director::shared()->keys()->back(); }
    // A message becomes a box in the next frame. The time is set back after that frame, so a test
    // counts only what passes while the box is open or later.
    void say(const std::string& text) {
        MessageBox::show(text, "title");
        frames(1);
        time = 0;
    }

    TestGame game;
    const Ref<Farm> farm = makeRef<Farm>();
    float time = 0;
};

TEST_F(BoxTest, HoldsTheGameUpUntilItIsAnswered) {
    press(500, 500);
    say("hello");
    EXPECT_EQ(open(), "hello");
    EXPECT_EQ(farm->heard, "bc") << "the finger that was down";
    move(510, 500);
    lift(510, 500);
    seconds(1);
    press(500, 500);                                     // beside the button, and still down when the box closes
    press(50, 50, 1);
    lift(50, 50, 1);
    EXPECT_EQ(open(), "");
    EXPECT_EQ(game.held, 1);
    EXPECT_EQ(time, 0);
    // This finger went down while the box was open. Its move and lift belong to no touch the layer
    // has seen begin, so neither may reach it, even though the box is gone.
    move(520, 500);
    lift(520, 500);
    EXPECT_EQ(farm->heard, "bc");
    EXPECT_NEAR(time, FRAME, 0.001f) << "the first frame takes no time";
    seconds(1);
    tap(500, 500);
    EXPECT_EQ(farm->heard, "bcbe");
}

TEST_F(BoxTest, HearsNothingBeforeAnybodyCanHaveReadIt) {
    say("hello");
    Clock::advance(1);                                   // a slow frame: no picture has shown it yet
    back();
    seconds(0.15f);
    tap(50, 50);
    back();
    frames(1);
    EXPECT_EQ(open(), "hello");
    // A tap and the back key were both ignored at 0.15 seconds. With 0.3 more the key is taken, so
    // the deaf time ends somewhere between 0.15 and 0.45 seconds, and the slow frame before does
    // not count towards it.
    seconds(0.3f);
    back();
    frames(1);
    EXPECT_EQ(open(), "");
    EXPECT_EQ(farm->heard, "");
    // With no box left the key goes to the layer again.
    back();
    EXPECT_EQ(farm->heard, "k");
}

// Java's threads wait for them; what waits for the player waits on.
TEST_F(BoxTest, LetsWaitingTasksThrough) {
    say("hello");
    bool posted = false, through = false;
    MainThread::post([&] { posted = true; });
    MainThread::postThroughPause([&] { through = true; });
    std::atomic<bool> done = false;
    // The thread blocks until the main thread has run its task, so the main thread must go on
    // making frames and may join only after the flag is set. Joining at once would leave nobody to
    // serve the task.
    std::thread java([&] {
        EXPECT_TRUE(MainThread::postAndWait([] {}, 10));
        done = true;
    });
    while (!done) frames(1);
    java.join();
    EXPECT_TRUE(through);
    EXPECT_FALSE(posted);
    seconds(1);
    back();
    frames(2);
    EXPECT_TRUE(posted);
}

TEST_F(BoxTest, MessagesQueueAndTheQuestionGoesFirst) {
    say("one");
    say("two");
    EXPECT_EQ(open(), "one");
    // The question is put before a box that is already open. That box is not lost: it comes back
    // once the question is answered.
    MessageBox::askToLeave();
    MessageBox::askToLeave();                            // asked already
    for (const char* next : {"leave?", "one", "two", ""}) {
        EXPECT_EQ(open(), next);
        // Long enough for each new box to start listening, or the key would be ignored and the
        // same box would still be open in the next round.
        seconds(0.5f);
        if (*next) back();                               // the safe answer
        frames(1);
    }
    EXPECT_EQ(game.held, 1);
    EXPECT_FALSE(Director::shared()->isEnding());
}

TEST_F(BoxTest, StaysOpenWhileTheGameIsAway) {
    say("hello");
    game.applicationDidEnterBackground();
    // This one arrives while a box is open and the game is paused. It must neither replace the
    // open box nor get lost, and shows only after the first is answered.
    MessageBox::show("meanwhile", "");
    seconds(5);
    game.applicationWillEnterForeground();
    frames(1);
    EXPECT_EQ(open(), "hello");
    seconds(0.5f);
    back();
    frames(1);
    EXPECT_EQ(open(), "meanwhile");
}

// The wish may come before there is a window, and a question takes it not back.
TEST_F(BoxTest, TheWindowClosesWhenItIsTold) {
    // False closes without asking and true asks first. The second call must not turn the settled
    // wish into a question, and the end itself comes with the next frame, not with the opening of
    // the window.
    Window::requestClose(false);
    Window::requestClose(true);
    EXPECT_TRUE(Window::open(960, 640, true));
    EXPECT_FALSE(Director::shared()->isEnding());
    frames(1);
    EXPECT_TRUE(Director::shared()->isEnding());
    Window::close();
}

TEST_F(BoxTest, WhoLeavesLeaves) {
    EXPECT_TRUE(Window::open(960, 640, true));
    MessageBox::setRecording(false);
    Window::requestClose(true);
    time = 0;
    frames(1);
    EXPECT_EQ(open(), "leave?");
    seconds(0.5f);
    // The button gives GoOn, which for this question means to leave. The back key gives the other
    // answer.
    tap(50, 50);
    frames(1);
    EXPECT_TRUE(Director::shared()->isEnding());
    EXPECT_EQ(time, 0) << "the game had no frame after the answer";
    Director::shared()->leaveScenes();
    Window::close();
}

// SDL would go on with a driver that shows nothing.
TEST(ScreenTest, OneThatDoesNotAnswerOpensNoWindowAndIsNamed) {
    // SDL takes its driver from this variable when it is set, and then the screen named below
    // would not decide.
    unsetenv("SDL_VIDEODRIVER");
    for (const auto& [kind, screen] : {std::pair("DISPLAY", ":4711"), {"WAYLAND_DISPLAY", "wayland-4711"}}) {
        // Both are removed in each round, so that just one screen is named and the error can be
        // about no other.
        unsetenv("DISPLAY");
        unsetenv("WAYLAND_DISPLAY");
        setenv(kind, screen, 1);
        testing::internal::CaptureStderr();
        EXPECT_FALSE(Window::open(960, 640, false));
        EXPECT_FALSE(Window::shared());
        EXPECT_NE(
            testing::internal::GetCapturedStderr().find(std::string("the screen \"") + screen + "\" does not answer"), std::string::npos);
    }
}

}
