/*
 * Steps the Director frame by frame and checks what happens within a frame, between scenes, during
 * a pause and around a desktop window. A scene handed over with replaceScene takes effect in a
 * later frame, so tests step once before they look at the result. The window tests replace SDL's
 * question for the free room of a display with a function of their own. They must set the shared
 * rectangle behind it before they ask for a shape or open a window.
 */
#include "TestWorld.h"

#include "engine/Action.h"
#include "engine/Scheduler.h"
#include "engine/Window.h"

#include <SDL.h>

#include <algorithm>
#include <thread>
#include <utility>
#include <vector>

namespace {

class DirectorTest : public TestWorld {
protected:
    Director* director = Director::shared();
};

}

TEST_F(DirectorTest, AFrameHasItsOrder) {
    std::vector<std::string> log;
    struct Picture : Node {
        explicit Picture(std::vector<std::string>& l) : log(l) {}
        void draw() override { log.push_back("draw"); }
        std::vector<std::string>& log;
    };
    const auto picture = makeRef<Picture>(log);
    scene->addChild(picture);
    // Set up in another order than the expected one, so the result cannot come from the order of
    // registration.
    picture->schedule({picture, "tick", [&](float) { log.push_back("selector"); }});
    picture->runAction(Act::call({picture, "act", [&] { log.push_back("action"); }}));
    MainThread::post([&] { log.push_back("task"); });
    frames(1);
    EXPECT_EQ(log, (std::vector<std::string>{"task", "action", "selector", "draw"}));
}

TEST_F(DirectorTest, AHeldSceneIsMerelyPaused) {
    const auto node = makeRef<Node>();
    scene->addChild(node);
    int runs = 0;
    node->scheduleOnce({node, "timer", [&](float) { ++runs; }}, 10);
    seconds(3);
    director->replaceScene(Scene::create());
    seconds(5);
    EXPECT_EQ(runs, 0);
    EXPECT_FALSE(node->isRunning());
    director->replaceScene(scene);
    // The timer had run 3 of its 10 seconds before the scene was replaced, and the 5 in between do
    // not count. 3 + 6.9 stays just short of 10, and 0.2 more goes past it.
    seconds(6.9f);
    EXPECT_EQ(runs, 0);
    seconds(0.2f);
    EXPECT_EQ(runs, 1);
}

TEST_F(DirectorTest, CleanUpStopsWhatWasPutOnTheDirectorsSchedulerToo) {
    const auto node = makeRef<Node>();
    scene->addChild(node);
    int runs = 0;
    // Put on the scheduler directly, not through the node, so the clean-up has to find it by its
    // target. A timer left behind would show in the count of runs or as a second owner of the
    // node.
    director->scheduler()->schedule({node, "timer", [&](float) { ++runs; }}, 0, 0, 1);
    node->removeFromParent();
    seconds(2);
    EXPECT_EQ(runs, 0);
    EXPECT_EQ(node->retainCount(), 1);
}

TEST_F(DirectorTest, ALeftSceneDiesThoughItsOwnTimersHoldIt) {
    // Static because the destructor of a local class cannot use the ordinary variables of the
    // function around it.
    static bool gone = false;
    struct Farm : Scene {
        ~Farm() override { gone = true; }
    };
    {
        const auto farm = makeRef<Farm>();
        Scene* target = farm;
        // The scene owns the timer and the timer holds the scene, a ring that counting references
        // does not undo. Leaving the scene has to drop the timer, or the destructor would not run.
        farm->schedule({target, "tick", [](float) {}}, 1);
        director->replaceScene(farm);
        frames(1);
    }
    EXPECT_FALSE(gone);
    director->replaceScene(scene);
    frames(1);
    EXPECT_TRUE(gone);
}

TEST_F(DirectorTest, TheLastSceneOfAFrameWinsAndTheRunningOneIsKept) {
    struct Counting : Scene {
        void onEnter() override { Scene::onEnter(); ++entered; }
        int entered = 0;
    };
    const auto first = makeRef<Counting>(), second = makeRef<Counting>();
    director->replaceScene(first);
    director->replaceScene(second);
    // The request is only noted; the old scene keeps running until the next frame, when just the
    // last one asked for is entered.
    EXPECT_EQ(director->getRunningScene(), scene.get());
    frames(1);
    EXPECT_EQ(director->getRunningScene(), second.get());
    // Asking for the scene that runs already must not enter it a second time.
    director->replaceScene(second);
    frames(1);
    EXPECT_EQ(first->entered, 0);
    EXPECT_EQ(second->entered, 1);
}

TEST_F(DirectorTest, WhilePausedOnlyWaitingTasksAreServed) {
    int posted = 0, waiting = 0, ticks = 0;
    scene->schedule({scene, "tick", [&](float dt) {
                         ++ticks;
                         EXPECT_EQ(dt, ticks == 1 ? 0 : FRAME) << "no time passes in the first frame after a pause";
                     }});
    director->pause();
    MainThread::post([&] { ++posted; });
    std::atomic<bool> done = false;
    // The wait blocks this thread until the main thread serves it, so paused frames have to run
    // such tasks. An ordinary post stays in the queue until the game resumes.
    std::thread java([&] {
        EXPECT_TRUE(MainThread::postAndWait([&] { ++waiting; }, 10));
        done = true;
    });
    while (!done) frames(1);
    java.join();
    EXPECT_EQ(waiting, 1);
    EXPECT_EQ(posted + ticks, 0);
    director->resume();
    frames(2);
    EXPECT_EQ(posted, 1);
    EXPECT_EQ(ticks, 2);
}

TEST_F(DirectorTest, AMessageBoxCostsNoTime) {
    // No frame can pass a negative time, so a 0 at the end proves that a tick came and brought
    // none.
    float last = -1;
    scene->schedule({scene, "tick", [&](float dt) { last = dt; }});
    MessageBox::show("text", "title");
    frames(1);
    EXPECT_EQ(MessageBox::takeRecorded(), (std::vector<std::pair<std::string, std::string>>{{"text", "title"}}));
    frames(1);
    EXPECT_EQ(last, 0);
}

TEST_F(DirectorTest, TheDesignIsStretchedToTheFrame) {
    // The width is doubled and the height is kept, each on its own. Frames count y from the top
    // and the design from the bottom, so y 0 becomes 640, while x 1920 becomes 960.
    director->setFrameSize(1920, 640);
    director->setDesignSize(960, 640);
    EXPECT_EQ(director->getWindowSize(), (Size{960, 640}));
    EXPECT_EQ(director->frameToWindow({1920, 0}), (Point{960, 640}));
    EXPECT_EQ(director->windowToFrame({480, 0}), (Point{960, 640}));
}

TEST_F(DirectorTest, ThePinnedClockMovesWithTheFrames) {
    // Only the difference is compared, as the start of a monotonic clock means nothing.
    const double before = Clock::monotonic();
    seconds(60);
    EXPECT_EQ(Clock::now(), START + 60);
    EXPECT_NEAR(Clock::monotonic() - before, 60, 0.01);
}

static SDL_Rect desktopsRoom;         // without its panels
// Having SDL's own name, it is linked in place of the library's function. The comma sets the
// rectangle and then returns 0, which SDL reads as success.
extern "C" int SDL_GetDisplayUsableBounds(int, SDL_Rect* rect) { return *rect = desktopsRoom, 0; }

TEST(WindowTest, HasTheShapeOfTheScreen) {
    // The shapes keep about the area of 1280 x 800, which is 1024000, and take the proportions of
    // the room less 40 for a title. 1920 / 1000 is 1.92, and 1402 x 730 is 1023460 at the same
    // 1.92. Rooms too wide or too tall are held at about 2.22 and at 4 : 3.
    for (const auto& [room, shaped] : {
             std::pair(std::pair(1920, 1040), std::pair(1402, 730)),      // 1920 x 1000 below a title
             {{960, 508}, {1449, 707}},                                   // reduced when it opens
             {{3440, 1440}, {1508, 679}},                                 // no wider than the longest phone
             {{1080, 1920}, {1168, 876}}}) {                              // nor upright
        desktopsRoom = {0, 0, room.first, room.second};
        EXPECT_EQ(Window::shapeForScreen(1280, 800), shaped) << room.first << " x " << room.second;
    }
}

TEST_F(DirectorTest, ADesktopsWindowStandsWhereThereIsRoom) {
    struct Case { SDL_Rect room; bool asked; Size frame; SDL_Point corner; };
    // The corner centres the frame in the room less 40 in height. In the second case x is 1920 +
    // (1900 - 1280) / 2 = 2230 and y is (1240 - 40 - 800) / 2 = 200.
    for (const auto& [room, asked, frame, corner] : {
             Case{{0, 30, 640, 480}, true, {640, 400}, {0, 50}},          // reduced, and 40 are left for the title
             {{1920, 0, 1900, 1240}, false, {1280, 800}, {2230, 200}},    // beside another screen
             {{0, 0, 3840, 2440}, false, {2560, 1600}, {640, 400}},       // nobody asked for a size: two thirds of the screen
             {{0, 0, 3840, 2440}, true, {1280, 800}, {1280, 800}}}) {
        SCOPED_TRACE(::testing::Message() << room.w << " x " << room.h << (asked ? ", asked for" : ""));
        desktopsRoom = room;
        // Called for its effect, not its result: it lets the later opening choose the size. The
        // last two cases have the same room and differ only in this call.
        if (!asked) Window::shapeForScreen(1280, 800);
        ASSERT_TRUE(Window::open(1280, 800, false));
        // The layout stays the same however much the frame is reduced or enlarged.
        EXPECT_EQ(Window::shared()->getLayoutSize(), (Size{1280, 800}));
        EXPECT_EQ(director->getFrameSize(), frame);
        SDL_Point place{};
        SDL_GetWindowPosition(SDL_GL_GetCurrentWindow(), &place.x, &place.y);
        EXPECT_EQ(std::pair(place.x, place.y), std::pair(corner.x, corner.y));
        SDL_Point least{};
        SDL_GetWindowMinimumSize(SDL_GL_GetCurrentWindow(), &least.x, &least.y);
        EXPECT_EQ(least.x, std::min(frame.width, 1280.0f) / 2) << "an enlarged one can be made as small";
        EXPECT_TRUE(SDL_IsScreenSaverEnabled()) << "a phone that lies there would never go dark";
        // Starts at -1 so that a failed query cannot pass for a depth of 0.
        int depth = -1;
        SDL_GL_GetAttribute(SDL_GL_DEPTH_SIZE, &depth);
        EXPECT_EQ(depth, 0) << "nothing is drawn by depth";
        Window::close();
    }
}

TEST_F(DirectorTest, AWindowAppearsWithItsFirstPictureAndStaysAwayWhenItIsPutAway) {
    desktopsRoom = {0, 0, 1920, 1080};
    ASSERT_TRUE(Window::open(1280, 800, false));
    const auto isShown = [] { return (SDL_GetWindowFlags(SDL_GL_GetCurrentWindow()) & SDL_WINDOW_SHOWN) != 0; };
    EXPECT_FALSE(isShown()) << "it has no name yet";
    frames(1);
    EXPECT_TRUE(isShown());
    // A frame shows the window the first time only. If each one did, a window put away by hand
    // would come back at once.
    SDL_HideWindow(SDL_GL_GetCurrentWindow());
    frames(1);
    EXPECT_FALSE(isShown());
    Window::close();
}
