// The game on SDL's own Android code: what a phone does to it, and what the player sees then.
#include "loading/StartWorld.h"

#include "Activity.h"
#include "Phone.h"

#include "PLPopUpManager.h"
#include "PLRecoverGamePopUp.h"
#include "PLSettingLayer.h"
#include "engine/EditBox.h"

#include <SDL.h>

#include <atomic>
#include <chrono>
#include <functional>
#include <thread>

namespace {

class ActivityTest : public StartWorld {
protected:
    static constexpr int PATIENCE = 60;                    // seconds, for the machine may have other work
    static constexpr int WIDTH = 800, HEIGHT = 450;
    static constexpr int SAME = 5;                         // a picture of the farm, on which trees and butterflies move

    ActivityTest() {
        Clock::unpin();
        WTFileUtil::writeStringToFile(
            Files::read(source() + "/build/deployment/farms/played.json").value_or(""), document("SampleGameState.json"));
        scene = nullptr;
    }

    template <class Condition> static bool comesTrue(Condition condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(PATIENCE);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return true;
    }
    // Asked on the game's thread, in the midst of a turn of its loop.
    template <class Condition> static bool isTrue(Condition condition) {
        bool holds = false;
        return MainThread::postAndWait([&] { holds = condition(); }, PATIENCE) && holds;
    }
    template <class Condition> static bool soon(Condition condition) {
        return comesTrue([&] { return isTrue(condition); });
    }
    static void turns(int count) {
        for (int i = 0; i < count; ++i) isTrue([] { return true; });
    }
    static bool rests() { return Director::shared()->isPaused(); }
    static bool isOnFarm() {
        const PLMainController* controller = PLMainController::getMainController();
        return controller && Director::shared()->getRunningScene() == controller->getMainScene() && onHud("settingsButton");
    }

    void open() {
        activity.start();
        activity.showSurface(WIDTH, HEIGHT);
        activity.focus(true);
        ASSERT_TRUE(comesTrue([] { return !MainThread::isCurrent(); })) << "the game has not begun";
    }
    void openFarm() {
        open();
        expectSomeFarm();
    }
    void expectSomeFarm() {
        ASSERT_TRUE(soon(isOnFarm));
        const auto picture = activity.look(PATIENCE);
        ASSERT_TRUE(picture) << "nothing reaches the screen";
        farm = *picture;
        ASSERT_GT(farm.differenceTo({}), 50) << "it is black";
    }
    void leave() {
        activity.focus(false);
        activity.stop();
        activity.loseSurface();
    }
    void comeBack() {
        activity.start();
        activity.showSurface(WIDTH, HEIGHT);
        activity.focus(true);
    }
    void expectPlay(const char* when) {
        ASSERT_TRUE(soon([] { return !rests(); })) << when << ": the game doesn't know that the player is back";
        expectFarm(when);
    }
    void expectFarm(const char* when, int width = WIDTH, int height = HEIGHT) {
        const auto picture = activity.look(PATIENCE);
        ASSERT_TRUE(picture) << when << ": nothing reaches the screen";
        EXPECT_EQ(picture->width, width) << when;
        EXPECT_EQ(picture->height, height) << when;
        EXPECT_LE(picture->differenceTo(farm), SAME) << when << ": it is another picture";
    }

    // Where the finger meets the node, in parts of the surface.
    static Point placeOf(const std::function<Node*()>& find) {
        Point place;
        isTrue([&] {
            const Node* node = find();
            const Size size = node->getContentSize(), frame = Director::shared()->getFrameSize();
            const Point pixel = Director::shared()->windowToFrame(node->convertToWorldSpace({size.width / 2, size.height / 2}));
            place = {pixel.x / frame.width, pixel.y / frame.height};
            return true;
        });
        return place;
    }
    void tap(Point place, float pressure = 1) {
        turns(60);                                         // what has just opened takes no touch yet
        activity.press(place.x, place.y);
        turns(5);
        activity.lift(place.x, place.y, pressure);
    }

    // Looks at the surface in each turn, until the game rests.
    void awaitRest() {
        MainThread::postThroughPause([this] {
            if (!rests()) return awaitRest();
            wasFree = !SDL_GL_GetCurrentContext();
            hasRested = true;
        });
    }

    std::atomic<bool> hasRested = false, wasFree = false;
    Phone reminders;
    Activity::Picture farm;
    Activity activity;                                     // ends before all that the game may still use
};

TEST_F(ActivityTest, WhoComesBackSeesTheFarm) {
    openFarm();
    leave();
    EXPECT_TRUE(soon(rests));
    comeBack();
    expectPlay("once");
    leave();
    EXPECT_TRUE(soon(rests));
    activity.start();
    activity.focus(true);                                  // some phones say so before there is a surface
    activity.showSurface(WIDTH, HEIGHT);
    expectPlay("in front before it has a surface");
    leave();
    comeBack();
    expectPlay("at once");
}

TEST_F(ActivityTest, WhoLeavesWhileTheFarmLoadsFindsIt) {
    open();
    turns(1);
    leave();
    EXPECT_TRUE(soon(rests));
    comeBack();
    expectSomeFarm();
}

TEST_F(ActivityTest, WhoLeavesBeforeThereIsAPictureFindsTheFarm) {
    open();
    leave();
    comeBack();
    expectSomeFarm();
}

// After half a second SDL takes the surface away all the same, and the graphics driver with it.
TEST_F(ActivityTest, TheSurfaceIsFreeInTheTurnInWhichTheGameGoesToRest) {
    openFarm();
    awaitRest();
    leave();
    ASSERT_TRUE(comesTrue([this] { return hasRested.load(); }));
    EXPECT_TRUE(wasFree);
}

// As when he pulled out the system's own bar.
TEST_F(ActivityTest, ATouchThatTheSystemTakesBackPressesNothing) {
    openFarm();
    const Point settings = placeOf([] { return onHud("settingsButton"); });
    const auto areOpen = [] { return PLControlLayer::sharedControlLayer(true)->getChildByTag(kPopUpSettings) != nullptr; };
    tap(settings, -1);
    turns(60);
    EXPECT_FALSE(isTrue(areOpen));
    tap(settings);
    EXPECT_TRUE(soon(areOpen));
}

TEST_F(ActivityTest, AFieldOpensTheKeyboardAgainThatTheBackKeyClosed) {
    openFarm();
    const Point field = placeOf([] {
        PLRecoverGamePopUp* popUp = PLRecoverGamePopUp::getInstance(false);
        PLGameState::sharedGameState(true)->getPopUpManager()->addAndShowPopUp(popUp);
        for (const Ref<Node>& child : memberOf(popUp, "bgSprite_")->getChildren())
            if (dynamic_cast<EditBox*>(child.get())) return child.get();
        return static_cast<Node*>(nullptr);
    });
    for (const char* time : {"first", "second"}) {
        tap(field);
        EXPECT_TRUE(comesTrue(Activity::isKeyboardOpen)) << time;
        activity.back();
        EXPECT_TRUE(comesTrue([] { return !Activity::isKeyboardOpen(); })) << time;
    }
}

// SDL lets the game rest until nothing is in front of it any more, and says nothing when the player leaves it like that.
TEST_F(ActivityTest, BehindSomethingElseTheGameIsSeenButRests) {
    openFarm();
    leave();
    EXPECT_TRUE(soon(rests));
    Activity::watch();
    activity.start();
    activity.showSurface(WIDTH, HEIGHT);
    expectFarm("behind something else");
    EXPECT_TRUE(isTrue(rests));
    EXPECT_TRUE(isTrue([] { return !SDL_GL_GetCurrentContext(); })) << "SDL would destroy the surface in use";
    activity.runShortOfMemory();
    leave();
    turns(10);
    EXPECT_TRUE(isTrue(rests));
    comeBack();
    expectPlay("in front at last");
}

TEST_F(ActivityTest, APhoneThatRanShortOfMemoryShowsTheFarmAgain) {
    openFarm();
    leave();
    EXPECT_TRUE(soon(rests));
    activity.runShortOfMemory();
    EXPECT_TRUE(comesTrue([this] { return getLog().find("Memory warning") != std::string::npos; }));
    comeBack();
    expectPlay("back");
}

TEST_F(ActivityTest, AnUnfoldedPhoneShowsTheFarmInItsNewSize) {
    openFarm();
    activity.showSurface(800, 600);
    EXPECT_TRUE(soon([] { return Director::shared()->getFrameSize().height == 600; }));
    expectFarm("unfolded", 800, 600);
}

// SDL makes no window for a player who has left, and would wait for his return.
TEST_F(ActivityTest, TheGameHearsOfWhoLeavesWhileHisPhoneUnfolds) {
    openFarm();
    std::atomic<bool> busy = false, left = false;
    MainThread::post([&] {
        busy = true;
        while (!left) std::this_thread::yield();
        std::this_thread::sleep_for(std::chrono::milliseconds(100));       // the new surface's thread waits by then
    });
    ASSERT_TRUE(comesTrue([&] { return busy.load(); }));
    activity.showSurface(800, 600);
    activity.focus(false);
    activity.stop();
    left = true;
    activity.loseSurface();
    EXPECT_TRUE(comesTrue([this] { return getLog().find("the game leaves the screen") != std::string::npos; }));
    comeBack();
    expectPlay("back");
}

// SDL says that the game comes back as it ends, and who comes back needs no reminders.
TEST_F(ActivityTest, AGameThatEndsKeepsItsReminders) {
    openFarm();
    leave();
    EXPECT_TRUE(soon(rests));
    activity.quit();
    ASSERT_TRUE(comesTrue([this] { return activity.hasEnded(); }));
    EXPECT_FALSE(reminders.told.empty());
}

}
