// The small world in which every suite runs: pinned time and chance, an empty folder to write to, a director
// with an empty scene of 960 x 640 points and no window. All of it is gone after the test.
#pragma once

#include "Source.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Java.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/MessageBox.h"
#include "engine/Random.h"
#include "engine/Scene.h"
#include "engine/TouchDispatcher.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <string>

class TestWorld : public ::testing::Test {
protected:
    static constexpr std::int64_t START = 1'700'000'000;   // the pinned clock's first second
    static constexpr float FRAME = 1 / 60.0f;

    TestWorld() {
        Clock::pin(static_cast<double>(START));
        Random::pin(1);
        MainThread::adopt();
        MessageBox::setRecording(true);
        std::string pattern = (std::filesystem::temp_directory_path() / "farm-test-XXXXXX").string();
        folder = std::string(mkdtemp(pattern.data())) + "/";
        log_ = pattern + ".log";
        Log::keepIn(log_);
        Files::setWritablePath(folder);
        Files::setAssetRoot(sourceFolder() + "/build/assets");
        Director::shared()->setFrameSize(960, 640);
        scene = Scene::create();
        Director::shared()->runWithScene(scene);
        frames(1);   // the first one takes no time
    }

    ~TestWorld() override {
        MainThread::runPosted();
        scene = nullptr;
        Director::destroy();
        AutoreleasePool::drain();
        Java::clearStandIns();
        MessageBox::takeRecorded();
        Random::unpin();
        Clock::unpin();
        std::filesystem::remove_all(folder);
        if (HasFailure()) Log::showKept();
        Log::keepIn("");
        std::filesystem::remove(log_);
    }

    // The test's log so far.
    std::string getLog() const { return Files::read(log_).value_or(""); }

    void frames(int count) { for (int i = 0; i < count; ++i) Director::shared()->step(FRAME); }
    void seconds(float time) { frames(static_cast<int>(std::lround(time / FRAME))); }

    void press(float x, float y, int finger = 0) { touch(TouchPhase::Began, x, y, finger); }
    void move(float x, float y, int finger = 0) { touch(TouchPhase::Moved, x, y, finger); }
    void lift(float x, float y, int finger = 0) { touch(TouchPhase::Ended, x, y, finger); }
    void tap(float x, float y) {
        press(x, y);
        lift(x, y);
    }
    void drag(Point from, Point to, int steps = 8) {
        press(from.x, from.y);
        for (int i = 1; i <= steps; ++i) {
            const Point way = (to - from) * (static_cast<float>(i) / static_cast<float>(steps));
            move(from.x + way.x, from.y + way.y);
        }
        lift(to.x, to.y);
    }

private:
    AutoreleasePool pool_;   // outlives all that follows
    std::string log_;        // shown when the test fails; a crash leaves it

protected:
    std::string folder;      // ends in "/"
    Ref<Scene> scene;

private:
    void touch(TouchPhase phase, float x, float y, int finger) {
        Director::shared()->touches()->inject(phase, finger, x, y);
        frames(1);
    }
};
