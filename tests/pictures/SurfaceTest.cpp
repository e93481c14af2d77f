// The surface made anew, in another size and on another thread.
#include "TestPictures.h"
#include "TestWorld.h"
#include "engine/Application.h"
#include "engine/NativeStart.h"
#include "engine/Sprite.h"
#include "engine/TextureCache.h"
#include "engine/Window.h"

#include <SDL.h>

#include <functional>
#include <string>
#include <thread>
#include <tuple>
#include <utility>

// A phone that is turned has a surface of another size, with a thread of its own: the picture fills it, and a finger meets
// what it sees.
TEST_F(TestWorld, ATurnedPhoneShowsTheSamePictureInItsNewSize) {
    struct Finger : Object, TouchDelegate {
        Point at;
        bool ccTouchBegan(Touch* touch, Event*) override { return at = touch->getLocation(), true; }
        void ccTouchMoved(Touch*, Event*) override {}
        void ccTouchEnded(Touch*, Event*) override {}
        void ccTouchCancelled(Touch*, Event*) override {}
    };
    ASSERT_TRUE(Window::open(1280, 800, true, "test"));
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
        SDL_Event click{};
        click.type = SDL_MOUSEBUTTONDOWN;
        click.button.button = SDL_BUTTON_LEFT;
        click.button.x = 250;
        click.button.y = 90;
        SDL_PushEvent(&click);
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

// To read hundreds of pictures again takes a phone seconds, at each return to the game. But what is made while it is away,
// as by a server's answer, or thrown away after a memory warning, does not reach the graphics that wait.
TEST_F(TestWorld, PicturesAreReadAgainForANewSurfaceOnlyWhenSomeChangedWithoutOne) {
    ASSERT_TRUE(Window::open(960, 640, true, "test"));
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

// The activity that rested may be gone, and with it the word that the player is back.
TEST_F(TestWorld, ANewSurfaceMeansThatThePlayerIsBack) {
    static int paused;
    paused = 0;
    struct Game : Application {
        bool applicationDidFinishLaunching() override { return true; }
        void applicationDidEnterBackground() override { ++paused; }
        void applicationWillEnterForeground() override { --paused; }
        void applicationDidReceiveMemoryWarning() override {}
    };
    NativeStart::setFactory([]() -> Application* { return new Game; });
    NativeStart::setOpener([](int width, int height) { return Window::open(width, height, true, "test"); });
    ASSERT_TRUE(NativeStart::start(960, 640));
    Window::shared()->enterBackground();
    EXPECT_EQ(paused, 1);
    EXPECT_TRUE(NativeStart::start(640, 960));
    EXPECT_EQ(paused, 0);
    Window::shared()->enterForeground();
    EXPECT_EQ(paused, 0);

    // The phone may be put away while it is being turned, and never come back to the game.
    constexpr int TOO_WIDE = 20000;                      // for any window
    EXPECT_FALSE(NativeStart::start(TOO_WIDE, 640));
    EXPECT_EQ(paused, 1) << "a game without a surface is saved";
    EXPECT_TRUE(NativeStart::start(960, 640));
    EXPECT_EQ(paused, 0);
    scene = nullptr;
    NativeStart::finish();
}
