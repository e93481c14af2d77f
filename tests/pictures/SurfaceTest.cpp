// The surface made anew, in another size and on another thread.
#include "TestPictures.h"
#include "TestWorld.h"
#include "engine/Application.h"
#include "engine/NativeStart.h"
#include "engine/Sprite.h"
#include "engine/TextureCache.h"
#include "engine/Window.h"

#include <SDL.h>

#include <thread>
#include <tuple>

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
        ASSERT_TRUE(Window::shared()->renewContext());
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
    ASSERT_TRUE(NativeStart::start(960, 640, [] { return Window::open(960, 640, true, "test"); }));
    Window::shared()->enterBackground();
    EXPECT_EQ(paused, 1);
    EXPECT_TRUE(NativeStart::start(640, 960));
    EXPECT_EQ(paused, 0);
    Window::shared()->enterForeground();
    EXPECT_EQ(paused, 0);

    // The phone may be put away while it is being turned, and never come back to the game.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 99);
    EXPECT_FALSE(NativeStart::start(960, 640));
    EXPECT_EQ(paused, 1) << "a game without a surface is saved";
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    EXPECT_TRUE(NativeStart::start(960, 640));
    EXPECT_EQ(paused, 0);
    scene = nullptr;
    NativeStart::finish();
}
