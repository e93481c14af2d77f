// Shows the demo in place of the game. Loading this library is enough to choose it.
#include "DemoScreen.h"

#include "engine/Application.h"
#include "engine/Director.h"
#include "engine/NativeStart.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"
#include "engine/TileMap.h"

namespace {

// The anchor at the bottom centre makes `place` the point where the picture stands. As a child of
// the map it is placed in the map's coordinates and moves along with it. A picture that cannot be
// had is left out.
void plant(TileMap* map, const char* picture, Point place) {
    Sprite* sprite = Sprite::create(picture);
    if (!sprite) return;
    sprite->setAnchorPoint({0.5f, 0});
    sprite->setPosition(place);
    map->addChild(sprite, 1);
}

class DemoApplication : public Application {
public:
    bool applicationDidFinishLaunching() override {
        Director* director = Director::shared();
        director->setDesignSize(960, 640);
        Scene* scene = Scene::create();
        if (TileMap* map = TileMap::create("final_Env.tmx")) {
            // With the map unscaled and its origin here, the plant at 1195, 1900 comes to 75, 300
            // of the 960 by 640 design, and the one at 2010, 1980 to 890, 380.
            map->setPosition({-1120, -1600});   // the middle of the fields
            plant(map, "server_resources/1/5/1/2/grown.png", {1195, 1900});
            plant(map, "server_resources/1/8/1/2/body.png", {2010, 1980});
            scene->addChild(map);
        }
        // Without a map the panel still opens; without the panel the launch fails.
        DemoScreen* screen = DemoScreen::load();
        if (!screen) return false;
        scene->addChild(screen);
        director->runWithScene(scene);
        return true;
    }
    void applicationDidEnterBackground() override { Director::shared()->pause(); }
    void applicationWillEnterForeground() override { Director::shared()->resume(); }
    void applicationDidReceiveMemoryWarning() override { Director::shared()->purgeCachedData(); }
};

// The constant exists for its initialiser, which runs as the library is loaded. The comma drops
// what setFactory gives and leaves true.
const bool chosen = (NativeStart::setFactory([]() -> Application* { return new DemoApplication; }), true);

}
