#include "engine/Director.h"

#include "engine/ActionManager.h"
#include "engine/Application.h"
#include "engine/Box.h"
#include "engine/Clock.h"
#include "engine/GlyphCache.h"
#include "engine/KeyDispatcher.h"
#include "engine/LayoutFile.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/MessageBox.h"
#include "engine/NotificationCentre.h"
#include "engine/Renderer.h"
#include "engine/Scene.h"
#include "engine/Scheduler.h"
#include "engine/SpriteFrameCache.h"
#include "engine/TapMemory.h"
#include "engine/TextureCache.h"
#include "engine/TouchDispatcher.h"
#include "engine/Window.h"

#include <string>
#include <utility>
#include <vector>

struct Director::Impl {
    Scheduler scheduler;
    TapMemory taps;
    TouchDispatcher touches{taps};
    KeyDispatcher keys;
    ActionManager actions;
    Renderer renderer;

    Size frame{960, 640}, design;        // design (0,0): none set
    double frameInterval = 1.0 / 60;
    float frameTime = 0;

    Ref<Scene> running, next;
    std::vector<Ref<Scene>> left;        // scenes left in this frame
    bool switching = false;              // `next` is to run after this frame's selectors

    Ref<Box> box;

    bool paused = false, ending = false, restarted = true;

    bool displayStats = false;
    double statsTime = 0;
    unsigned statsFrames = 0;

    void dropBox();
    void switchScene();
    void letGoOfLeftScenes();
    void draw();
    void frameOnce(float dt, bool drawing);
    void logStats(float dt);
};

namespace {

Director* theDirector = nullptr;

}

Director::Director() : impl_(std::make_unique<Impl>()) {}

Director::~Director() = default;

Director* Director::shared() {
    if (!theDirector) theDirector = new Director;
    return theDirector;
}

bool Director::exists() { return theDirector; }

void Director::destroy() {
    if (!theDirector) return;
    theDirector->leaveScenes();                          // while everything still stands: destructors and onExit use the services
    NotificationCentre::clear();
    delete std::exchange(theDirector, nullptr);
}

Scheduler* Director::scheduler() { return &impl_->scheduler; }
TouchDispatcher* Director::touches() { return &impl_->touches; }
TapMemory* Director::taps() { return &impl_->taps; }
KeyDispatcher* Director::keys() { return &impl_->keys; }
ActionManager* Director::actions() { return &impl_->actions; }
Renderer* Director::renderer() { return &impl_->renderer; }

// Sizes

void Director::setFrameSize(float width, float height) {
    if (Log::check(width > 0 && height > 0, "a frame needs a size")) impl_->frame = {width, height};
}

Size Director::getFrameSize() const { return impl_->frame; }

Size Director::getWindowSize() const { return impl_->design.width > 0 ? impl_->design : impl_->frame; }

void Director::setDesignSize(float width, float height) {
    if (Log::check(width > 0 && height > 0, "a design needs a size")) impl_->design = {width, height};
}

Point Director::frameToWindow(Point pixels) const {
    const Size window = getWindowSize(), frame = impl_->frame;
    return {pixels.x * window.width / frame.width, window.height - pixels.y * window.height / frame.height};
}

Point Director::windowToFrame(Point point) const {
    const Size window = getWindowSize(), frame = impl_->frame;
    return {point.x * frame.width / window.width, (window.height - point.y) * frame.height / window.height};
}

void Director::setFrameInterval(double seconds) { if (seconds > 0) impl_->frameInterval = seconds; }

double Director::getFrameInterval() const { return impl_->frameInterval; }

void Director::setDisplayStats(bool display) { impl_->displayStats = display; }

void Director::purgeCachedData() {
    LayoutFile::clearCache();
    GlyphCache::clear();                              // labels in sight draw theirs anew
    SpriteFrameCache::removeUnused();
    TextureCache::removeUnused();
}

// Scenes

void Director::replaceScene(Scene* scene) {
    if (!Log::check(scene, "a scene replaced by nothing")) return;
    impl_->next = scene;
    impl_->switching = true;
}

Scene* Director::getRunningScene() const { return impl_->running; }

void Director::leaveScenes() {
    impl_->dropBox();
    if (const Ref<Scene> scene = std::move(impl_->running)) {
        scene->onExit();
        scene->cleanup();
    }
    impl_->next = nullptr;
    impl_->switching = false;
    impl_->left.clear();
    impl_->scheduler.clear();
    impl_->actions.clear();
}

void Director::Impl::switchScene() {
    if (!std::exchange(switching, false)) return;
    const Ref<Scene> scene = std::move(next);
    if (scene == running) return;
    if (running) {
        running->onExit();
        left.push_back(std::move(running));
    }
    running = scene;
    scene->onEnter();
}

// A scene that others hold is merely paused. One that only its own timers hold would never die by itself.
void Director::Impl::letGoOfLeftScenes() {
    while (!left.empty()) {
        const Ref<Scene> scene = std::move(left.back());
        left.pop_back();
        const auto timers = static_cast<int>(scheduler.count(scene));
        if (timers > 0 && scene->retainCount() == 1 + timers) scene->cleanup();
    }
}

// The box

// Fingers that were down are cancelled on both sides of a change: what began before it presses nothing after it.
void Director::setBox(Box* box) {
    const Ref<Box> next(box);
    impl_->dropBox();
    resetClock();
    if (next) {
        impl_->touches.confineTo(next);
        impl_->box = next;
        next->onEnter();
        impl_->taps.opensByItself();
    } else if (Application::shared()) Application::shared()->applicationWasHeld();
}

Box* Director::getBox() const { return impl_->box; }

void Director::Impl::dropBox() {
    if (!box) return;
    touches.confineTo(nullptr);
    const Ref<Box> former = std::move(box);
    former->onExit();
    former->cleanup();
}

// Frames

void Director::pause() { impl_->paused = true; }

void Director::resume() {
    if (!impl_->paused) return;
    impl_->paused = false;
    resetClock();
}

bool Director::isPaused() const { return impl_->paused; }

void Director::end() { impl_->ending = true; }

bool Director::isEnding() const { return impl_->ending; }

void Director::resetClock() { impl_->restarted = true; }

void Director::step(float dt) { impl_->frameOnce(dt, true); }

void Director::stepWithoutDrawing(float dt) { impl_->frameOnce(dt, false); }

void Director::draw() { impl_->draw(); }

float Director::getFrameTime() const { return impl_->frameTime; }

void Director::Impl::frameOnce(float dt, bool drawing) {
    Clock::advance(dt);
    if (Window* window = Window::shared()) window->pollEvents();
    if (paused) {
        MainThread::runWaiting();
        AutoreleasePool::drain();
        return;
    }
    if (std::exchange(restarted, false) || dt < 0) dt = 0;
    frameTime = dt;
    touches.dispatchPending();
    if (box) MainThread::runWaiting();
    else {
        // Any call may pause the game; what follows in the frame waits then too.
        if (!paused) MainThread::runPosted();
        if (!paused) actions.update(dt);
        if (!paused) scheduler.update(dt);
        switchScene();
    }
    if (drawing) draw();
    MessageBox::update();
    AutoreleasePool::drain();
    letGoOfLeftScenes();
    if (displayStats) logStats(dt);
}

void Director::Impl::draw() {
    renderer.begin(frame, theDirector->getWindowSize());
    if (running) {
        const Ref<Scene> scene = running;
        scene->visit();
    }
    if (box) box->visit();
    renderer.end();
    if (Window* window = Window::shared()) window->swap();
}

void Director::Impl::logStats(float dt) {
    statsTime += dt;
    ++statsFrames;
    if (statsTime < 1) return;
    Log::info(std::to_string(static_cast<int>(statsFrames / statsTime + 0.5)) + " frames a second, " +
              std::to_string(renderer.drawCalls()) + " draw calls");
    statsTime = 0;
    statsFrames = 0;
}
