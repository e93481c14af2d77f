// The farm as it is after the start: configuration, catalogue, texts and a saved game are loaded from build/assets
// without the loading scene. SavedWorld stops there; FarmWorld also shows the farm, ready for a tap.
#pragma once

#include "FarmMapLayer.h"
#include "GameWorld.h"
#include "PLConfigObject.h"
#include "PLControlLayer.h"
#include "PLExtendedGridController.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLSaveFile.h"
#include "PLUIObject.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "Settings.h"
#include "Unsaved.h"
#include "VGConnectObject.h"
#include "VGGameLoader.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTLocaleManager.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "engine/Image.h"
#include "engine/TileMap.h"
#include "engine/Window.h"

#include <map>
#include <stdexcept>

struct GameStart {
    // Changes the saved game's "data" before it is loaded.
    std::function<void(WTMap& data)> change = {};
    // Opens an off-screen window, so that pictures have sizes on the graphics card and shot() works.
    bool window = false;
    int width = 960, height = 640;
    // The player has the introduction behind him; a new player's farm waits for its first lesson.
    bool introduced = true;
    // The file below build/assets that a new player starts from.
    std::string game = "SampleGameState.json";
    // Changes the copied catalogue of a store before it is read.
    std::function<void(int store)> catalogue = {};
};

class SavedWorld : public GameWorld {
protected:
    // Where things stand on the farm of a new player (content/farms/first.txt); the pen holds PEN_INSIDE too.
    static constexpr GridPoint PEN{10, 14}, PEN_INSIDE{9, 13}, BARN{18, 9}, TREE{4, 13};

    explicit SavedWorld(const GameStart& start = {}) {
        EXPECT_TRUE(!start.window || Window::open(start.width, start.height, true));
        Director::shared()->setFrameSize(start.width, start.height);
        // As the application chooses it: the design size, or the window's own where that is wider.
        if (start.width <= 960 || start.height == 600) Director::shared()->setDesignSize(960, 640);
        PLUtil::calculateScalingFactors();
        Files::setSearchPaths({"ResourcesDunmeadow", "TrainOrder"});
        Java::standIn(HELPER, "getTextureAlphaPixelSize", [](const Java::Arguments&) { return 32; });
        application = Files::read(source() + "/build/deployment/application.json").value_or(application);
        WTLocaleManager::sharedInstance()->configure(Files::fullPath("server_resources/2/4/9/2/wt_local_en"));
        load(start);
    }

    ~SavedWorld() override {
        if (PLMainController* controller = PLMainController::getMainController()) controller->flushMainController();
        PLGameState::sharedGameState(true)->flushGameState();
        frames(1);
        PLSaveFile::shared().flush();                    // its thread must not write into a folder that is being removed
        scene = nullptr;
        Director::shared()->runWithScene(Scene::create());
        frames(1);
        VGGameLoader::releaseShared();
        if (Window::shared()) Window::close();
    }

    static std::string source() { return sourceFolder(); }

    static PLGameState* state() { return PLGameState::sharedGameState(true); }
    static PLUser* player() { return state()->getUser(); }
    static PLFarm* currentFarm() { return state()->getFarmManager()->getCurrentFarm(); }

    // The folder of the saved game becomes a file: nothing can be written there.
    void breakDisk() const {
        PLSaveFile::shared().flush();
        std::filesystem::rename(folder + "document", folder + "kept");
        Files::write(folder + "document", "");
    }
    void mendDisk() const {
        std::filesystem::remove(folder + "document");
        std::filesystem::rename(folder + "kept", folder + "document");
    }

    // A picture of the next frame, kept as build/shots/NAME.png.
    Image shot(const std::string& name) {
        frames(1);
        const Size size = Director::shared()->getFrameSize();
        Image image{static_cast<int>(size.width), static_cast<int>(size.height), Window::shared()->readPixels()};
        const std::string shots = source() + "/build/shots/";
        std::filesystem::create_directories(shots);
        image.savePng((shots + name + ".png").c_str());
        return image;
    }

private:
    struct Connection : VGConnectObject {
        bool populateCustomObj(WTMap* game) override { return PLGameState::sharedGameState(true)->loadGameStateFromServer(game); }
    };

    struct Delegate : VGGameLoaderDelegate {
        bool loaded = false;
        void gameLoaderFailed(VGGameLoader*, const std::string& message, int code) override {
            ADD_FAILURE() << "loading failed: " << message << " (" << code << ")";
        }
        void gameLoaderSuccess(VGGameLoader*) override { loaded = true; }
        void gameLoaderProgress(VGGameLoader*, kVGGameLoaderState) override {}
        int startStorePopulateForStore(int store) override {
            if (catalogue) catalogue(store);
            return PLVGStores::populate(store);
        }
        std::function<void(int store)> catalogue;
    };

    void load(const GameStart& start) {
        const auto document = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(start.game).value_or("")));
        auto* data = dynamic_cast<WTMap*>(WTMap::getValueForKey(document, "data"));
        if (!data) {
            ADD_FAILURE() << "no saved game " << start.game;
            return;
        }
        if (start.introduced)
            if (auto* user = dynamic_cast<WTMap*>(data->getValueForKey("user")))
                for (const char* key : {"tutorial_completion_flag", "tutorial_completion_flag2"}) user->setInt(key, -1);
        if (start.change) start.change(*data);
        // The saver knows one file for the whole process.
        const std::string& file = PLSaveFile::shared().getPath();
        std::filesystem::create_directories(std::filesystem::path(file).parent_path());
        WTFileUtil::writeStringToFile(WTJsonUtil::getStringFromMap(document), file);
        delegate_.catalogue = start.catalogue;
        VGGameLoader* loader = VGGameLoader::sharedInstance();
        const auto stores = makeRef<WTMapI>();
        for (int store = 1; store <= 3; ++store) stores->setInt(store, store);
        loader->configure(0, stores, makeRef<PLConfigObject>(), makeRef<Connection>());
        loader->startLoading(&delegate_);
        frames(10);                                      // a step may wait for the next frame
        EXPECT_TRUE(delegate_.loaded);
    }

    Delegate delegate_;
};

class FarmWorld : public SavedWorld {
protected:
    explicit FarmWorld(const GameStart& start = {}) : SavedWorld(start) {
        controller()->loadObjects();
        frames(2);
    }

    static PLMainController* controller() { return PLMainController::sharedMainController(true); }
    static LayerPanZoom* map() { return controller()->getMainLayer(); }
    static PLUIObject* viewAt(GridPoint cell) { return controller()->getExtendedGridController()->getUIObjectAtModelPoint(cell); }
    // The middle of a cell on the screen, from the bottom left.
    static Point pointOf(GridPoint cell) {
        TileLayer* tiles = controller()->getBackgroundTMXLayer();
        return tiles->convertToWorldSpace(Settings::getPositionAt(tiles, cell) + Point{0, tiles->getTileSize().height / 2});
    }
    void lookAt(GridPoint cell) {
        controller()->moveLayerToModelPoint(nullptr, cell, 0);
        frames(1);
    }
    using TestWorld::press, TestWorld::move, TestWorld::lift;
    void press(Point at, int finger = 0) { press(at.x, at.y, finger); }
    void move(Point at, int finger = 0) { move(at.x, at.y, finger); }
    void lift(Point at, int finger = 0) { lift(at.x, at.y, finger); }
    void tapCell(GridPoint cell) { tap(pointOf(cell).x, pointOf(cell).y); }
};
