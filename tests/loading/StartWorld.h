// The application as the phone starts it, with a Java side that a test answers for: downloads, server, device.
#pragma once

#include "GameWorld.h"
#include "catalogue/Server.h"

#include "AppDelegate.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLDownloadHelper.h"
#include "PLGameLoader.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLJsonManager.h"
#include "PLMainController.h"
#include "PLSaveFile.h"
#include "PLUser.h"
#include "VGGameLoader.h"
#include "engine/EngineSettings.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"

#include <memory>

class StartWorld : public GameWorld {
protected:
    static constexpr const char* DOWNLOADER = "com/orv/wintrel/network/JsonDownloader";

    StartWorld() {
        application = Files::read(source() + "/build/deployment/application.json").value_or(application);
        Java::standIn(DOWNLOADER, "downloadJsonFromServer", [this](const Java::Arguments& a) {
            downloads.push_back(std::get<std::string>(a.at(0)));
            return Java::Value();
        });
        // Read at each call, so a test may change online while the game runs.
        Java::standIn(HELPER, "getIsInetnetAvailable", [this](const Java::Arguments&) { return online; });
        Java::standIn(HELPER, "quitGame", [this](const Java::Arguments&) {
            quits = true;
            return Java::Value();
        });
        EngineSettings::setBool("isDisclamerDone1", true);
    }
    ~StartWorld() override { end(); }

    static std::string source() { return sourceFolder(); }
    static std::string document(const std::string& name) { return WTFileUtil::getDocumentDirectoryPath() + name; }

    void launch() {
        app = std::make_unique<AppDelegate>();
        app->applicationDidFinishLaunching();
        frames(1);
    }
    // To the farm. Without a game of his own the player has the first one, and its lessons behind him.
    void start() {
        // A game that is already there is kept: a test can write its own before start(), and a
        // start after end() goes on with what was saved.
        if (const std::string game = document("SampleGameState.json"); !std::filesystem::exists(game))
            WTFileUtil::writeStringToFile(Files::read(source() + "/build/deployment/farms/played.json").value_or(""), game);
        launch();
        seconds(4);
        // A failed assertion leaves only start(); the calling test runs on unless it checks for
        // that.
        ASSERT_TRUE(PLMainController::getMainController());
        ASSERT_EQ(Director::shared()->getRunningScene(), PLMainController::getMainController()->getMainScene());
    }
    // As a new process finds it: nothing in memory, everything on disk.
    void end() {
        // The destructor calls this too, so after a test's own end() the second call must find
        // nothing to do.
        if (!app) return;
        app = nullptr;
        PLGameState::setPostingDisabled(false);
        Director::shared()->resume();
        Director::shared()->runWithScene(Scene::create());
        frames(2);
    }

    static PLUser* player() { return PLGameState::sharedGameState(true)->getUser(); }
    void answerDownload(const std::string& text) {
        PLDownloadHelper::sharedPLDownloadHelper()->writeJsonToFile(text);
        frames(1);
    }

    // The visible label with this text, anywhere in the running scene.
    static Label* find(const std::string& text, Node* below = nullptr) {
        Node* node = below ? below : Director::shared()->getRunningScene();
        auto* label = dynamic_cast<Label*>(node);
        if (label && label->isShown() && label->getString() == text) return label;
        for (const Ref<Node>& child : node->getChildren())
            if (Label* found = find(text, child)) return found;
        return nullptr;
    }
    void tapText(const std::string& text) {
        const Label* label = find(text);
        ASSERT_TRUE(label) << text;
        const Size size = label->getContentSize();
        // In the label's own coordinates: one of 80 by 20 is tapped at (40, 10), wherever its
        // parents stand.
        const Point middle = label->convertToWorldSpace({size.width / 2, size.height / 2});
        tap(middle.x, middle.y);
    }

    std::unique_ptr<AppDelegate> app;
    std::vector<std::string> downloads;
    bool online = true, quits = false;
};
