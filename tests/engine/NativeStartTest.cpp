// The native start: a surface made anew, and a process that ends under the game.
#include "TestWorld.h"

#include "engine/Application.h"
#include "engine/NativeStart.h"
#include "engine/NotificationCentre.h"
#include "engine/Scheduler.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <thread>
#include <vector>

namespace {

std::atomic<int> launched;

struct NativeGame : Application {
    bool applicationDidFinishLaunching() override { return ++launched; }
    void applicationDidEnterBackground() override {}
    void applicationWillEnterForeground() override {}
    void applicationDidReceiveMemoryWarning() override {}
    void applicationIsCutOff() override { std::fputs("saved what was played", stderr); }
};

class NativeStartTest : public TestWorld {
protected:
    NativeStartTest() {
        launched = 0;
        NativeStart::setFactory([]() -> Application* { return new NativeGame; });
    }
    static bool servesOthers() {
        bool served = false;
        std::thread([&] { served = MainThread::postAndWait([] {}, 10); }).join();
        return served;
    }
    // Runs in the midst of a frame.
    void inPlay(std::function<void()> task) const {
        scene->schedule({scene, "in play", [this, task = std::move(task)](float) {
                             scene->unschedule("in play");
                             task();
                         }});
    }
};

// As when the phone is turned: the activity is made anew, with a thread of its own.
TEST_F(NativeStartTest, TheGameGoesOnWithTheNewSurfaceOnItsThread) {
    struct Finger : Object, TouchDelegate {
        int cancelled = 0;
        bool ccTouchBegan(Touch*, Event*) override { return true; }
        void ccTouchMoved(Touch*, Event*) override {}
        void ccTouchEnded(Touch*, Event*) override {}
        void ccTouchCancelled(Touch*, Event*) override { ++cancelled; }
    };
    const auto finger = makeRef<Finger>();
    std::atomic<bool> playing = false, goesOn = false;
    std::thread former([&] {
        EXPECT_TRUE(NativeStart::start(960, 640));
        Director::shared()->setDesignSize(960, 640);
        Director::shared()->touches()->add(finger, 0, true);
        press(100, 100);
        inPlay([&] { playing = true; });
        EXPECT_FALSE(NativeStart::run()) << "the game has not ended";
        goesOn = true;
    });
    while (!playing) std::this_thread::yield();
    EXPECT_TRUE(servesOthers());
    EXPECT_TRUE(NativeStart::start(640, 960));
    former.join();
    EXPECT_TRUE(goesOn);
    EXPECT_EQ(launched, 1);
    EXPECT_EQ(finger->cancelled, 1) << "a finger of the former surface is never lifted";
    EXPECT_TRUE(MainThread::isCurrent());
    EXPECT_EQ(Director::shared()->getWindowSize(), (Size{960, 640})) << "stretched";
    EXPECT_EQ(Director::shared()->frameToWindow({640, 960}), (Point{960, 0}));
    Director::shared()->touches()->remove(finger);
    scene = nullptr;

    std::thread java([] { EXPECT_TRUE(MainThread::postAndWait([] { Director::shared()->end(); }, 10)); });
    EXPECT_TRUE(NativeStart::run());
    java.join();
    NativeStart::finish();
    EXPECT_FALSE(servesOthers()) << "at once, for there is no game";
}

// An unfolded phone makes several in a row, each with its thread. Those before the last are gone by the time of their turn.
TEST_F(NativeStartTest, OfSeveralNewSurfacesTheLastIsPlayedOn) {
    std::vector<std::thread> surfaces;
    std::atomic<int> answered = 0, renewed = 0, ended = 0;
    EXPECT_TRUE(NativeStart::start(960, 640));
    NotificationCentre::observe(NotificationCentre::COME_TO_FOREGROUND, {scene, "renewed", [&](Object*) { ++renewed; }});
    inPlay([&] {
        for (const int width : {700, 800, 900}) {
            surfaces.emplace_back([&, width] {
                EXPECT_TRUE(NativeStart::start(width, 640));
                ++answered;
                if (!NativeStart::run()) return;
                ++ended;
                NativeStart::finish();
            });
            // Each waits for this frame's end, until the next one takes its place.
            while (answered + 1 < static_cast<int>(surfaces.size())) std::this_thread::yield();
        }
    });
    EXPECT_FALSE(NativeStart::run());
    Size frame;
    const auto end = [&] {
        frame = Director::shared()->getFrameSize();
        scene = nullptr;
        Director::shared()->end();
    };
    std::thread([&] { EXPECT_TRUE(MainThread::postAndWait(end, 10)); }).join();
    for (std::thread& surface : surfaces) surface.join();
    EXPECT_EQ(frame, (Size{900, 640}));
    EXPECT_EQ(renewed, 1);
    EXPECT_EQ(ended, 1);
    MainThread::adopt();
}

// A frame lasts as long as Java holds it up. Nobody makes the surface again that gave up, and the former one is gone.
TEST_F(NativeStartTest, ANewSurfaceWaitsForAFrameHoweverLongItTakes) {
    constexpr std::chrono::milliseconds PAST_THE_WARNING(10500);
    EXPECT_TRUE(NativeStart::start(960, 640));
    std::thread surface;
    inPlay([&] {
        surface = std::thread([&] {
            EXPECT_TRUE(NativeStart::start(640, 960));
            EXPECT_EQ(Director::shared()->getFrameSize(), (Size{640, 960}));
            scene = nullptr;
            Director::shared()->end();
            EXPECT_TRUE(NativeStart::run());
            NativeStart::finish();
        });
        std::this_thread::sleep_for(PAST_THE_WARNING);
    });
    EXPECT_FALSE(NativeStart::run()) << "the game goes on with the new surface";
    surface.join();
    MainThread::adopt();
}

// The player leaves while the phone is being turned: no second game begins in a process that is about to go.
TEST_F(NativeStartTest, ASurfaceThatWaitsForAGameThatEndsGetsNone) {
    EXPECT_TRUE(NativeStart::start(960, 640));
    std::thread surface;
    std::atomic<bool> answered = false;
    inPlay([&] {
        surface = std::thread([&] {
            EXPECT_FALSE(NativeStart::start(640, 960));
            answered = true;
        });
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        scene = nullptr;
        Director::shared()->end();
    });
    EXPECT_TRUE(NativeStart::run());
    EXPECT_FALSE(answered) << "it waits until everything is written";
    NativeStart::finish();
    surface.join();
    EXPECT_FALSE(NativeStart::start(640, 960)) << "nor does one that comes later";
    EXPECT_EQ(launched, 1);
}

// A script's frames do not come from this loop: they would take another time in each run.
TEST_F(NativeStartTest, TheLogKnowsAFrameThatWasSlowWhileTheGameWasPlayed) {
    Clock::unpin();
    EXPECT_TRUE(NativeStart::start(960, 640));
    int frame = 0;
    constexpr int AWAY = 600;
    const auto sleep = [](int milliseconds) { std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds)); };
    scene->schedule({scene, "play", [&](float) {
                         if (++frame < 4) sleep(50);
                         else Director::shared()->end();
                     }});
    Director::shared()->pause();                              // the process may sleep while it is put away
    MainThread::postThroughPause([&] {
        sleep(AWAY);
        Director::shared()->resume();
    });
    EXPECT_TRUE(NativeStart::run());
    scene = nullptr;
    NativeStart::finish();
    MainThread::adopt();
    const std::string log = getLog(), line = "a frame took ";
    const std::size_t told = log.find(line);
    ASSERT_NE(told, log.npos);
    EXPECT_EQ(told, log.rfind(line)) << "one is enough for a while";
    EXPECT_LT(std::stoi(log.substr(told + line.size())), AWAY);
}

// Where no screen holds the game up.
TEST_F(NativeStartTest, TheClockHoldsAGameThatNothingElseDoes) {
    EXPECT_TRUE(NativeStart::start(960, 640));
    int frame = 0;
    scene->schedule({scene, "play", [&](float) { if (++frame == 31) Director::shared()->end(); }});
    const auto begun = std::chrono::steady_clock::now();
    EXPECT_TRUE(NativeStart::run());
    EXPECT_GT(std::chrono::steady_clock::now() - begun, std::chrono::milliseconds(400));
    scene = nullptr;
    NativeStart::finish();
    MainThread::adopt();
}

// It would drain the battery for nothing, but must hear that the player is back.
TEST_F(NativeStartTest, AGameThatIsPutAwayWakesTenTimesASecond) {
    EXPECT_TRUE(NativeStart::start(960, 640));
    int wakes = 0;
    std::function<void()> wake = [&] {
        if (++wakes < 6) MainThread::postThroughPause(wake);
        else Director::shared()->end();
    };
    Director::shared()->pause();
    MainThread::postThroughPause(wake);
    const auto begun = std::chrono::steady_clock::now();
    EXPECT_TRUE(NativeStart::run());
    EXPECT_GT(std::chrono::steady_clock::now() - begun, std::chrono::milliseconds(490));
    scene = nullptr;
    NativeStart::finish();
    MainThread::adopt();
}

// Who waits for a game that ends hears so when it has ended, not when his patience has.
TEST_F(NativeStartTest, NobodyWaitsForAGameThatHasEnded) {
    EXPECT_TRUE(NativeStart::start(960, 640));
    std::atomic<bool> asks = false;
    std::thread java([&] {
        asks = true;
        EXPECT_FALSE(MainThread::postAndWait([] {}, 1000));
    });
    while (!asks) std::this_thread::yield();
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    scene = nullptr;
    NativeStart::finish();
    java.join();
}

struct TornDown {
    ~TornDown() {
        std::fputs("torn down under the game", stderr);
        std::_Exit(3);
    }
};

// As the screen's library does when the desktop's session ends.
TEST_F(NativeStartTest, AnExitUnderTheGameSavesAndTearsNothingDown) {
    const auto play = [this] {
        NativeStart::start(960, 640);
        inPlay([] {
            static const TornDown piece;
            std::exit(0);
        });
        NativeStart::run();
    };
    EXPECT_EXIT(play(), ::testing::ExitedWithCode(EXIT_FAILURE), "saved what was played$");
}

// As the Java machine does when it gives up waiting for the game.
TEST_F(NativeStartTest, AnExitOfAnotherThreadTearsNothingDown) {
    struct Game : NativeGame {
        TornDown piece;
    };
    NativeStart::setFactory([]() -> Application* { return new Game; });
    const auto play = [this] {
        static const TornDown piece;
        NativeStart::start(960, 640);
        inPlay([] { std::thread([] { std::exit(0); }).detach(); });
        NativeStart::run();
    };
    EXPECT_EXIT(play(), ::testing::ExitedWithCode(EXIT_FAILURE), "^$");
}

}
