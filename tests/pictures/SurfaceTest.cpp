// The surface made anew, in another size and on another thread.
#include "TestPictures.h"
#include "TestWorld.h"
#include "engine/Application.h"
#include "engine/NativeStart.h"
#include "engine/Sprite.h"
#include "engine/TextureCache.h"
#include "engine/Window.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <array>
#include <atomic>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <thread>
#include <tuple>
#include <utility>

// Stands before SDL's own. That of a phone lets go of the surface when it is asked for events twice after the player has left.
static int asked = 2;
extern "C" void SDL_PumpEvents() { if (++asked == 2) SDL_GL_MakeCurrent(nullptr, nullptr); }

// The screen's own pixels for each point in which the desktop counts.
static int density = 1;
extern "C" void SDL_GL_GetDrawableSize(SDL_Window* window, int* width, int* height) {
    SDL_GetWindowSize(window, width, height);
    *width *= density;
    *height *= density;
}

// What the screen shows of a window 800 high: behind that the next picture begins.
static std::array<std::uint8_t, 800 * 4> column;
extern "C" void SDL_GL_SwapWindow(SDL_Window*) { glReadPixels(639, 0, 1, 800, GL_RGBA, GL_UNSIGNED_BYTE, column.data()); }

namespace {

struct Finger : Object, TouchDelegate {
    Point at;
    bool down = false;
    bool ccTouchBegan(Touch* touch, Event*) override { return at = touch->getLocation(), down = true; }
    void ccTouchMoved(Touch*, Event*) override {}
    void ccTouchEnded(Touch*, Event*) override {}
    void ccTouchCancelled(Touch*, Event*) override { down = false; }
};

void click(int x, int y) {
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = y;
    SDL_PushEvent(&event);
}

}

// A phone that is turned has a surface of another size, with a thread of its own: the picture fills it, and a finger meets
// what it sees.
TEST_F(TestWorld, ATurnedPhoneShowsTheSamePictureInItsNewSize) {
    ASSERT_TRUE(Window::open(1280, 800, true));
    Director::shared()->setFrameSize(1280, 800);
    Director::shared()->setDesignSize(960, 640);
    const auto finger = makeRef<Finger>();
    Director::shared()->touches()->add(finger, 0, true);
    ASSERT_TRUE(TestPictures::plain(96, 64, {200, 0, 0, 255}).savePng((folder + "corner.png").c_str()));
    Sprite* corner = Sprite::create(TextureCache::add(folder + "corner.png"));
    corner->setPosition({912, 608});                     // the upper right tenth
    scene->addChild(corner);
    frames(1);
    Window::shared()->letGo();
    std::thread([&] {
        MainThread::adopt();
        Director::shared()->setFrameSize(500, 900);
        ASSERT_TRUE(Window::shared()->renewSurface());
        frames(1);
        const Image image{500, 900, Window::shared()->readPixels()};
        for (const auto& [x, y, red] : {std::tuple(455, 85, 200), {495, 5, 200}, {445, 85, 0}, {455, 95, 0}, {5, 895, 0}})
            EXPECT_EQ(image.at(x, y)[0], red) << x << "," << y;

        SDL_Event touch{};
        touch.type = SDL_FINGERDOWN;
        touch.tfinger.x = 0.95f;
        touch.tfinger.y = 0.05f;
        SDL_PushEvent(&touch);
        frames(2);
        EXPECT_NEAR(finger->at.x, 912, 0.1);
        EXPECT_NEAR(finger->at.y, 608, 0.1);
        click(250, 90);
        frames(2);
        EXPECT_NEAR(finger->at.x, 480, 0.1);
        EXPECT_NEAR(finger->at.y, 576, 0.1);
        Window::shared()->letGo();
    }).join();
    MainThread::adopt();
    EXPECT_TRUE(Window::shared()->renewContext());
    Director::shared()->touches()->remove(finger);
    scene->removeAllChildren();
    TextureCache::clear();
    Window::close();
}

// The picture keeps its shape in a window that the desktop made upright, and lies in its middle.
TEST_F(TestWorld, ADesktopsWindowShowsAllOfThePictureInAnyShape) {
    Director::shared()->setFrameSize(1280, 800);
    ASSERT_TRUE(Window::open(1280, 800, false));
    Director::shared()->setDesignSize(960, 640);
    const auto finger = makeRef<Finger>();
    Director::shared()->touches()->add(finger, 0, true);
    ASSERT_TRUE(TestPictures::plain(960, 640, {200, 0, 0, 255}).savePng((folder + "all.png").c_str()));
    Sprite* all = Sprite::create(TextureCache::add(folder + "all.png"));
    all->setPosition({480, 320});
    scene->addChild(all);
    click(640, 400);
    frames(1);
    EXPECT_TRUE(finger->down);

    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 640, 800);
    frames(1);
    EXPECT_FALSE(finger->down) << "what it was on is elsewhere";
    EXPECT_EQ(Director::shared()->getFrameSize(), (Size{640, 400}));
    for (const auto& [y, red] : {std::pair(199, 0), {200, 200}, {599, 200}, {600, 0}}) EXPECT_EQ(column[y * 4], red) << y;
    click(320, 199);
    frames(1);
    EXPECT_FALSE(finger->down) << "beside the picture";
    for (const int pixels : {1, 2}) {
        density = pixels;
        frames(1);
        EXPECT_EQ(Director::shared()->getFrameSize(), (Size{640.0f * static_cast<float>(pixels), 400.0f * static_cast<float>(pixels)}));
        EXPECT_FALSE(finger->down);
        click(320, 240);
        frames(1);
        EXPECT_TRUE(finger->down);
        EXPECT_NEAR(finger->at.x, 480, 0.1);
        EXPECT_NEAR(finger->at.y, 576, 0.1);
    }
    density = 1;
    Director::shared()->touches()->remove(finger);
    scene->removeAllChildren();
    TextureCache::clear();
    Window::close();
}

// As when the system's own bar is pulled out from over a button.
TEST_F(TestWorld, ATouchThatTheSystemTakesBackPressesNothing) {
    struct Button : Object, TouchDelegate {
        std::string heard;
        bool ccTouchBegan(Touch*, Event*) override { return heard += 'b', true; }
        void ccTouchMoved(Touch*, Event*) override { heard += 'm'; }
        void ccTouchEnded(Touch*, Event*) override { heard += 'e'; }
        void ccTouchCancelled(Touch*, Event*) override { heard += 'c'; }
    };
    ASSERT_TRUE(Window::open(960, 640, true));
    const auto button = makeRef<Button>();
    Director::shared()->touches()->add(button, 0, true);
    for (const float pressure : {1.0f, -1.0f, 0.0f}) {
        for (const Uint32 type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
            SDL_Event touch{};
            touch.type = type;
            touch.tfinger.pressure = type == SDL_FINGERUP ? pressure : 1;
            SDL_PushEvent(&touch);
        }
        frames(1);
    }
    EXPECT_EQ(button->heard, "bebcbe");
    Director::shared()->touches()->remove(button);
    Window::close();
}

// To read hundreds of pictures again takes a phone seconds, at each return to the game. But what is made while it is away,
// as by a server's answer, or thrown away after a memory warning, does not reach the graphics that wait.
TEST_F(TestWorld, PicturesAreReadAgainForANewSurfaceOnlyWhenSomeChangedWithoutOne) {
    ASSERT_TRUE(Window::open(960, 640, true));
    Director::shared()->setFrameSize(960, 640);
    Director::shared()->setDesignSize(960, 640);
    const std::string left = folder + "left.png", right = folder + "right.png";
    const auto write = [](const std::string& file, std::uint8_t red) {
        ASSERT_TRUE(TestPictures::plain(480, 640, {red, 0, 0, 255}).savePng(file.c_str()));
    };
    const auto show = [&](const std::string& file, float x) {
        Sprite* sprite = Sprite::create(TextureCache::add(file));
        sprite->setPosition({x, 320});
        scene->addChild(sprite);
    };
    const auto colours = [&](const std::function<void()>& away) {
        Window::shared()->letGo();
        away();
        EXPECT_TRUE(Window::shared()->renewSurface());
        frames(1);
        const Image seen{960, 640, Window::shared()->readPixels()};
        return std::pair<int, int>(seen.at(100, 100)[0], seen.at(800, 100)[0]);
    };
    write(left, 200);
    write(right, 150);
    show(left, 240);
    write(left, 100);
    EXPECT_EQ(colours([] {}), std::pair(200, 0));
    EXPECT_EQ(colours([&] { show(right, 720); }), std::pair(100, 150));
    write(left, 50);
    EXPECT_EQ(colours([] {}), std::pair(100, 150));
    const auto warned = [&] {
        scene->removeChild(scene->getChildren().back());
        TextureCache::removeUnused();
    };
    EXPECT_EQ(colours(warned), std::pair(50, 0));
    scene->removeAllChildren();
    TextureCache::clear();
    Window::close();
}

namespace {

void hear(Uint32 type) {
    SDL_Event event{};
    event.type = type;
    SDL_PushEvent(&event);
}

// Leaving and coming back, as a phone tells of them.
class RestTest : public TestWorld {
protected:
    RestTest() {
        resting = 0;
        NativeStart::setFactory([]() -> Application* { return new Game; });
        NativeStart::setOpener([](int width, int height) { return Window::open(width, height, true); });
        EXPECT_TRUE(NativeStart::start(960, 640));
    }
    ~RestTest() override {
        scene = nullptr;
        NativeStart::finish();
    }
    int after(std::initializer_list<Uint32> words) {
        for (const Uint32 word : words) hear(word);
        frames(1);
        return resting;
    }
    // As when the phone has none: so much red has no surface anywhere.
    static bool startWithoutSurface() {
        SDL_GL_SetAttribute(SDL_GL_RED_SIZE, 64);
        const bool started = NativeStart::start(960, 640);
        SDL_GL_SetAttribute(SDL_GL_RED_SIZE, 8);
        return started;
    }
    static int resting;

private:
    struct Game : Application {
        bool applicationDidFinishLaunching() override { return true; }
        void applicationDidEnterBackground() override { ++resting; Director::shared()->pause(); }
        void applicationWillEnterForeground() override { --resting; Director::shared()->resume(); }
        void applicationDidReceiveMemoryWarning() override {}
    };
};

int RestTest::resting;

}

// Something else may be in front of the game when its surface comes, and the player may leave again without another word.
TEST_F(RestTest, OnlyThePlayersReturnEndsARestThatBeganAsHeLeft) {
    EXPECT_EQ(after({SDL_APP_DIDENTERBACKGROUND}), 1);
    EXPECT_TRUE(NativeStart::start(640, 960));
    EXPECT_FALSE(SDL_GL_GetCurrentContext()) << "SDL would destroy the surface in use";
    EXPECT_EQ(after({}), 1);
    EXPECT_EQ(after({SDL_APP_DIDENTERFOREGROUND}), 0);
    EXPECT_EQ(after({SDL_APP_DIDENTERFOREGROUND}), 0);
}

// The phone may be put away while it is being turned, and never come back to the game.
TEST_F(RestTest, AGameWithoutASurfaceIsSavedAndRestsUntilThereIsOne) {
    EXPECT_FALSE(startWithoutSurface());
    EXPECT_EQ(resting, 1);
    EXPECT_TRUE(NativeStart::start(960, 640));
    EXPECT_EQ(resting, 0);

    EXPECT_FALSE(startWithoutSurface());
    Window::shared()->enterBackground();
    EXPECT_TRUE(NativeStart::start(960, 640));
    EXPECT_EQ(resting, 1) << "the player is elsewhere too";
    EXPECT_EQ(after({SDL_APP_DIDENTERFOREGROUND}), 0);

    EXPECT_FALSE(startWithoutSurface());
    hear(SDL_QUIT);                                      // the phone gave up the activity, but not the process
    EXPECT_TRUE(NativeStart::start(960, 640));
    EXPECT_EQ(after({}), 0) << "it ends as the player opens it again";
}

// The phone's activity waits for that, and a game that rests has only ten turns a second.
TEST_F(RestTest, TheSurfaceIsFreeInTheTurnInWhichTheGameGoesToRest) {
    ASSERT_TRUE(SDL_GL_GetCurrentContext());
    asked = 0;
    EXPECT_EQ(after({SDL_APP_DIDENTERBACKGROUND}), 1);
    EXPECT_FALSE(SDL_GL_GetCurrentContext());
}

// Its reminders are set by then.
TEST_F(RestTest, AGameThatEndsNeverComesBack) { EXPECT_EQ(after({SDL_QUIT, SDL_APP_DIDENTERFOREGROUND}), 1); }

// SDL makes current what its window held as the player left. That may be nothing, or a context of its own. Ours may be lost: here
// another thread keeps it.
TEST_F(RestTest, ThePictureIsBackWithThePlayer) {
    const std::string file = folder + "all.png";
    const auto write = [&](std::uint8_t red) { ASSERT_TRUE(TestPictures::plain(960, 640, {red, 0, 0, 255}).savePng(file.c_str())); };
    write(200);
    Sprite* all = Sprite::create(TextureCache::add(file));
    all->setPosition({480, 320});
    scene->addChild(all);
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    const SDL_GLContext ours = SDL_GL_GetCurrentContext();
    const auto seenAfter = [&](const std::function<void()>& away) {
        EXPECT_EQ(after({SDL_APP_DIDENTERBACKGROUND}), 1);
        SDL_GL_MakeCurrent(nullptr, nullptr);
        away();
        EXPECT_EQ(after({SDL_APP_DIDENTERFOREGROUND}), 0);
        return Image{960, 640, Window::shared()->readPixels()}.at(100, 100)[0];
    };
    write(100);
    EXPECT_EQ(seenAfter([] {}), 200);
    SDL_GLContext other = nullptr;
    EXPECT_EQ(seenAfter([&] { other = SDL_GL_CreateContext(window); }), 200);
    SDL_GL_DeleteContext(other);
    std::atomic<bool> kept = false, back = false;
    std::thread keeper;
    const auto lose = [&] {
        keeper = std::thread([&] {
            EXPECT_EQ(SDL_GL_MakeCurrent(window, ours), 0);
            kept = true;
            while (!back) std::this_thread::yield();
            SDL_TLSCleanup();
        });
        while (!kept) std::this_thread::yield();
    };
    EXPECT_EQ(seenAfter(lose), 100) << "read again";
    back = true;
    keeper.join();
    scene->removeAllChildren();
    TextureCache::clear();
}
