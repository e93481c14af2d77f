#include "engine/NativeStart.h"

#include "engine/Application.h"
#include "engine/Audio.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/FramePacer.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/NotificationCentre.h"
#include "engine/Object.h"
#include "engine/TouchDispatcher.h"
#include "engine/Window.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <clocale>
#include <condition_variable>
#include <cstdlib>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

// Tests and benchmarks link the engine without a game.
extern Application* createApplication() __attribute__((weak));

namespace {

using Time = std::chrono::steady_clock;

NativeStart::Factory& factory() {
    static NativeStart::Factory chosen = nullptr;
    return chosen;
}

// Surfaces may come on several threads at once.
std::atomic<NativeStart::Opener>& opener() {
    static std::atomic<NativeStart::Opener> chosen = nullptr;
    return chosen;
}

// Only finish() ends it: an exit() on another thread must not tear the game down, and save it, in the midst of a frame.
std::unique_ptr<Application>& application() {
    static auto& running = *new std::unique_ptr<Application>;
    return running;
}

// Who has the game in hand: a thread that starts it, or that of the loop until nothing is left to do.
struct Turn {
    std::mutex mutex;
    std::condition_variable free;
    std::atomic<bool> taken = false;
    std::atomic<bool> wanted = false;                    // by a new surface: the loop ends for it
    int surfaces = 0;                                    // so far
    bool over = false;                                   // the game has ended: the next one wants a process of its own
};

// Lives to the end of the process, which may come from any thread.
Turn& turn() {
    static Turn& instance = *new Turn;
    return instance;
}

void endTurn(bool over = false) {
    const std::lock_guard lock(turn().mutex);
    if (turn().wanted) Window::letGo();                  // what one thread draws on is not made anew by another
    turn().over = over;
    turn().taken = false;
    turn().free.notify_all();
}

enum class Surface { Current, Replaced, Refused };

// Two threads never play at once: the one with the former surface finishes its frame first, or the whole game. That frame may
// be held up by Java for as long as it likes; who gave up waiting would leave the game on a surface that is gone. An unfolded
// phone makes several surfaces in a row: of those that wait only the newest is still there.
Surface takeTurn() {
    constexpr std::chrono::seconds PATIENCE(10);
    std::unique_lock lock(turn().mutex);
    const int surface = ++turn().surfaces;
    const auto isReplaced = [surface] { return surface != turn().surfaces; };
    const auto isDecided = [&] { return !turn().taken || isReplaced(); };
    turn().wanted = true;
    turn().free.notify_all();
    if (!turn().free.wait_for(lock, PATIENCE, isDecided)) {
        Log::warn("a new surface waits: the game does not let go of the former one");
        turn().free.wait(lock, isDecided);
    }
    if (isReplaced()) return Surface::Replaced;
    turn().wanted = false;
    if (turn().over) return Surface::Refused;
    MainThread::adopt();
    turn().taken = true;
    return Surface::Current;
}

// False when a later surface has the game already.
bool keepTurn() {
    const std::lock_guard lock(turn().mutex);
    if (!MainThread::isCurrent()) return false;
    turn().taken = true;
    return true;
}

// A library may end the process from within a frame: that of the screen calls exit() when the desktop's session is over.
// The objects of a thread go before all statics. So the main thread's guard writes what was played and leaves, before the
// game is torn down under its own feet.
struct ExitGuard {
    bool armed = false;
    ~ExitGuard() {
        if (!armed) return;
        std::thread([] {                                 // a disk may hang too
            std::this_thread::sleep_for(std::chrono::seconds(5));
            std::_Exit(EXIT_FAILURE);
        }).detach();
        Log::warn("the process is ended from outside, and the game with it");
        if (application()) application()->applicationIsCutOff();
        std::_Exit(EXIT_FAILURE);
    }
};

thread_local ExitGuard exitGuard;

// Where another thread calls exit(), nothing of the game can be touched: its last save counts. What came into being later
// goes earlier, so the loop asks once more than the start.
void guardExit() {
    std::atexit([] {
        if (turn().taken) std::_Exit(EXIT_FAILURE);
    });
    exitGuard.armed = true;
}

// Leaves the loop to a new surface; false when none waits any more.
bool passOn() {
    const std::lock_guard lock(turn().mutex);
    if (!turn().wanted) return false;
    Window::letGo();
    exitGuard.armed = false;
    turn().taken = false;
    turn().free.notify_all();
    return true;
}

bool takeSurface() {
    // A finger that was down on the former surface is never lifted on this one.
    Director::shared()->touches()->cancelAll();
    Window* window = Window::shared();
    if (window && !window->renewSurface()) return false;
    NotificationCentre::post(NotificationCentre::COME_TO_FOREGROUND);
    // Something else may be in front of the game still: behind that it rests, but is seen. When the player leaves from there, SDL
    // says nothing and destroys the surface, which must not be in use then.
    if (Director::shared()->isPaused()) {
        Director::shared()->draw();
        Window::letGo();
    }
    return true;
}

bool startHere(int width, int height) {
    // The Java machine takes the process to the user's locale, where a saved 0.5 would become "0,5".
    std::setlocale(LC_NUMERIC, "C");
    Director::shared()->setFrameSize(static_cast<float>(width), static_cast<float>(height));
    const AutoreleasePool pool;
    if (application()) return takeSurface();
    if (const NativeStart::Opener open = opener(); open && !open(width, height)) return false;
    if (!factory() && createApplication) factory() = createApplication;
    if (!factory()) {
        Log::warn("nothing to start: this library holds no application");
        return false;
    }
    application().reset(factory()());
    return application()->applicationDidFinishLaunching();
}

// When the next frame begins.
Time::time_point getNext(FramePacer& pacer) {
    const auto toSeconds = [](Time::time_point time) { return std::chrono::duration<double>(time.time_since_epoch()).count(); };
    Window::Swap swap;
    if (const Window* window = Window::shared()) swap = window->getSwap();
    else swap.began = swap.ended = Time::now();
    const double next = pacer.next(Director::shared()->getFrameInterval(), swap.rate, toSeconds(swap.began), toSeconds(swap.ended));
    return Time::time_point(std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(next)));
}

}

void NativeStart::setFactory(Factory chosen) { factory() = chosen; }
void NativeStart::setOpener(Opener chosen) { opener() = chosen; }

bool NativeStart::start(int width, int height) {
    const bool inPlay = turn().taken && MainThread::isCurrent();      // Java was called from within a frame
    if (inPlay) return startHere(width, height);
    const Surface surface = takeTurn();
    if (surface != Surface::Current) return surface == Surface::Replaced;
    guardExit();
    const bool started = startHere(width, height);
    if (!started) MainThread::close();                   // nobody will serve who waits
    exitGuard.armed = false;
    endTurn();
    return started;
}

bool NativeStart::run() {
    constexpr std::chrono::milliseconds SLOW(30);
    constexpr std::chrono::seconds SILENCE(10);
    constexpr std::chrono::milliseconds REST(100);       // a game that is put away only listens for the player's return
    std::optional<Time::time_point> told;                // of a slow frame
    if (!keepTurn()) {
        Window::letGo();
        return false;
    }
    guardExit();
    Director* director = Director::shared();
    double last = Clock::monotonic();
    FramePacer pacer;
    while (!director->isEnding()) {
        if (turn().wanted && passOn()) return false;
        const auto begun = Time::now();
        const double now = Clock::monotonic();
        const bool away = director->isPaused();
        director->step(static_cast<float>(std::max(0.0, now - last)));
        last = now;
        // The player felt it as a jerk: the log has beside it what was being done. While the game is away it sleeps.
        const Time::duration taken = Time::now() - begun;
        if (taken > SLOW && !away && !director->isPaused() && (!told || begun - *told >= SILENCE)) {
            told = begun;
            Log::info("a frame took " + std::to_string(std::chrono::duration_cast<std::chrono::milliseconds>(taken).count()) + " ms");
        }
        if (director->isPaused()) pacer = {};
        std::this_thread::sleep_until(director->isPaused() ? begun + REST : getNext(pacer));
    }
    return true;
}

void NativeStart::finish() {
    application().reset();
    Audio::end();
    Director::destroy();
    Window::close();
    MainThread::close();
    exitGuard.armed = false;
    endTurn(true);
}
