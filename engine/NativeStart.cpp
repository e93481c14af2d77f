#include "engine/NativeStart.h"

#include "engine/Application.h"
#include "engine/Audio.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/NotificationCentre.h"
#include "engine/Object.h"
#include "engine/Window.h"

#include <algorithm>
#include <chrono>
#include <clocale>
#include <memory>
#include <thread>

// Tests and benchmarks link the engine without a game.
extern Application* createApplication() __attribute__((weak));

namespace {

NativeStart::Factory& factory() {
    static NativeStart::Factory chosen = nullptr;
    return chosen;
}

std::unique_ptr<Application>& application() {
    static std::unique_ptr<Application> running;
    return running;
}

void reloadContext() {
    if (Window::shared()) Window::shared()->renewContext();
    NotificationCentre::post(NotificationCentre::COME_TO_FOREGROUND);
}

}

void NativeStart::setFactory(Factory chosen) { factory() = chosen; }

bool NativeStart::start(int width, int height) {
    // The Java machine takes the process to the user's locale, where a saved 0.5 would become "0,5".
    std::setlocale(LC_NUMERIC, "C");
    MainThread::adopt();                                 // a new surface, as after a change of the language, has a thread of its own
    if (application()) {
        reloadContext();
        return true;
    }
    const AutoreleasePool pool;
    Director::shared()->setFrameSize(static_cast<float>(width), static_cast<float>(height));
    if (!factory() && createApplication) factory() = createApplication;
    if (!factory()) {
        Log::warn("nothing to start: this library holds no application");
        return false;
    }
    application().reset(factory()());
    return application()->applicationDidFinishLaunching();
}

void NativeStart::run() {
    using Time = std::chrono::steady_clock;
    Director* director = Director::shared();
    double last = Clock::monotonic();
    while (!director->isEnding()) {
        const auto begun = Time::now();
        const double now = Clock::monotonic();
        director->step(static_cast<float>(std::max(0.0, now - last)));
        last = now;
        std::this_thread::sleep_until(begun + std::chrono::duration<double>(director->getFrameInterval()));
    }
}

void NativeStart::finish() {
    application().reset();
    Audio::end();
    Director::destroy();
    Window::close();
}
