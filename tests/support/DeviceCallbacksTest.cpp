// What Java calls when it closes the app, with a game and without one.
#include "TestWorld.h"

#include "AppHooks.h"
#include "engine/Application.h"

#include <jni.h>

#include <atomic>
#include <chrono>
#include <thread>

extern "C" {
JNIEXPORT void JNICALL Java_com_orv_wintrel_core_WTJCoreHelper_endGame(JNIEnv*, jclass);
JNIEXPORT void JNICALL Java_com_orv_wintrel_core_WTJCoreHelper_saveGame(JNIEnv*, jclass);
}

namespace {

// Saves first, while there is still a game to save, and then ends it.
void closeApp() {
    Java_com_orv_wintrel_core_WTJCoreHelper_saveGame(nullptr, nullptr);
    Java_com_orv_wintrel_core_WTJCoreHelper_endGame(nullptr, nullptr);
}

TEST_F(TestWorld, ClosingTheAppSavesAndEndsTheGame) {
    struct Game : Application {
        bool applicationDidFinishLaunching() override { return true; }
        void applicationDidEnterBackground() override {}
        void applicationWillEnterForeground() override {}
        void applicationDidReceiveMemoryWarning() override {}
    } game;
    std::thread::id saver;
    AppHooks::shared().saveGame = [&] { saver = std::this_thread::get_id(); };
    std::atomic<bool> closed = false;
    // Java calls from a thread of its own while this one runs frames until it is done. The save
    // belongs on the game's thread, so without frames nobody would get to it.
    std::thread java([&] {
        closeApp();
        closed = true;
    });
    while (!closed) frames(1);
    java.join();
    // The hook holds a reference to `saver`, which ends with this test.
    AppHooks::shared() = {};
    EXPECT_EQ(saver, std::this_thread::get_id());
    EXPECT_TRUE(Director::shared()->isEnding());
}

// The next game must not end with its first frame, and the app not stand still.
TEST_F(TestWorld, ClosingTheAppWithoutAGameWaitsForNobody) {
    closeApp();
    EXPECT_FALSE(Director::shared()->isEnding());
    MainThread::close();
    const auto begun = std::chrono::steady_clock::now();
    // After close() the call can't count on the game's thread to do its work, so it has to come
    // back by itself, here within four seconds.
    std::thread(closeApp).join();
    EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(4));
    EXPECT_FALSE(Director::shared()->isEnding());
}

}
