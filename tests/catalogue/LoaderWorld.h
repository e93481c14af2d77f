// A world in which the loader runs: shipped files that a test can damage, and a record of what the loader reports.
#pragma once

#include "GameWorld.h"

#include "PLConfigObject.h"
#include "VGConnectObject.h"
#include "VGGameLoader.h"
#include "WTMapI.h"

#include <fstream>

class LoaderWorld : public GameWorld, public VGGameLoaderDelegate {
protected:
    LoaderWorld() {
        std::filesystem::create_directories(shipped());
        for (const char* name : {"1.sqlite", "2.sqlite", "3.sqlite", "SampleGameState.json"}) ship(name);
        ship("gameConfig.json", configuration());
        Files::setAssetRoot(shipped());
        Java::standIn(HELPER, "quitGame", [this](const Java::Arguments&) {
            heard.push_back("quit");
            return Java::Value();
        });
    }
    ~LoaderWorld() override { VGGameLoader::releaseShared(); }

    // The file as the app ships it, or another text in its place
    void ship(const std::string& name) const {
        std::filesystem::copy_file(assets() + name, shipped() + name, std::filesystem::copy_options::overwrite_existing);
    }
    void ship(const std::string& name, const std::string& text) const { std::ofstream(shipped() + name, std::ios::binary) << text; }
    std::string shipped() const { return folder + "shipped/"; }

    // A server configuration of three stores with further members of its sections.
    static std::string configuration(const std::string& global = R"("version":1)", const std::string& custom = "",
        const std::string& storage = "https://cdn.test/",
        const std::string& stores = R"("1":{"version":1},"2":{"version":1},"3":{"version":1})") {
        return R"({"Response":{"GlobalConfig":{)" + global + R"(},"GameConfig":{"time":1700000000,"storage_path":")" + storage +
               R"(","Stores":{)" + stores + R"(}},"CustomConfig":{)" + custom + "}}}";
    }

    VGGameLoader* loader() { return VGGameLoader::sharedInstance(); }
    void configure() {
        const Ref<WTMapI> stores = makeRef<WTMapI>();
        for (int store = 1; store <= 3; ++store) stores->setInt(store, store);
        loader()->configure(kLanguageEnglish, stores, makeRef<PLConfigObject>(), connection);
    }
    void start() {
        configure();
        load();
    }
    void load() {
        loader()->startLoading(this);
        frames(10);                                      // a step may wait for the next frame
    }
    std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }

    // Takes any saved game.
    struct Connection : VGConnectObject {
        bool accepts = true;
        bool populateCustomObj(WTMap*) override { return accepts; }
    };
    Ref<Connection> connection = makeRef<Connection>();
    std::vector<std::string> heard;
    const std::vector<std::string> wholeStart{"2", "3", "4", "6", "5", "7", "success"};

    void gameLoaderFailed(VGGameLoader*, const std::string& message, int code) override {
        heard.push_back("failed " + std::to_string(code) + " " + message);
    }
    void gameLoaderSuccess(VGGameLoader*) override { heard.push_back("success"); }
    void gameLoaderProgress(VGGameLoader*, kVGGameLoaderState state) override { heard.push_back(std::to_string(state)); }
    int startStorePopulateForStore(int store) override { return PLVGStores::populate(store); }
};
