// Whatever comes between while the player is in the midst of something: a kill, the background, a restart, the back key.
// Each test says what the player does and what he would miss afterwards.
#pragma once

#include "loading/StartWorld.h"

#include "LayerPanZoom.h"
#include "PLAttributeWindow.h"
#include "PLGameStateHandler.h"
#include "PLGridController.h"
#include "PLPopUpManager.h"
#include "PLResourceNeedPopUpLayer.h"
#include "Settings.h"
#include "WTUserDefaults.h"
#include "engine/Box.h"
#include "engine/NotificationCentre.h"
#include "engine/TileMap.h"
#include "engine/Window.h"

#include <algorithm>
#include <functional>
#include <map>
#include <utility>
#include <vector>

class SeamsWorld : public StartWorld {
protected:
    static constexpr double LEFT = 1'800'000'000;         // when the player of this farm was there last

    explicit SeamsWorld(const std::string& farm) {
        EXPECT_TRUE(Window::open(960, 640, true));
        Clock::pin(LEFT);
        WTFileUtil::writeStringToFile(
            Files::read(source() + "/build/deployment/farms/" + farm + ".json").value_or(""), document("SampleGameState.json"));
    }
    ~SeamsWorld() override {
        end();
        Window::close();
    }

    static PLGameState* state() { return PLGameState::sharedGameState(true); }
    static PLMainController* controller() { return PLMainController::getMainController(); }
    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    static PLUIObject* viewAt(GridPoint cell) { return controller()->getGridController()->getUIObjectAtModelPoint(cell); }
    static void pass(float time, float step = 0.1f) {
        for (; time > 0; time -= step) Director::shared()->stepWithoutDrawing(step);
    }
    static Point pointOf(GridPoint cell) {
        TileLayer* tiles = controller()->getBackgroundTMXLayer();
        return tiles->convertToWorldSpace(Settings::getPositionAt(tiles, cell) + Point{0, tiles->getTileSize().height / 2});
    }
    // Without drawing, which takes most of the time.
    void start() {
        launch();
        pass(4);
        ASSERT_TRUE(controller());
    }
    static void frame() { Director::shared()->stepWithoutDrawing(FRAME); }
    void lookAt(GridPoint cell) {
        controller()->moveLayerToModelPoint(nullptr, cell, 0);
        frame();
    }
    void finger(TouchPhase phase, Point at, int id = 0) {
        at_ = at;
        Director::shared()->touches()->inject(phase, id, at.x, at.y);
        frame();
    }
    // What the player owns and would miss.
    using Books = std::map<std::string, int>;
    virtual Books books() const = 0;
    static std::string listed(const Books& books) {
        std::string line;
        for (const auto& [name, count] : books) line += name + " " + std::to_string(count) + "; ";
        return line;
    }

    // The player lifts his fingers, refuses what is asked, and puts down what he holds.
    void settle(bool agrees) {
        for (int id = 0; id < 2; ++id) Director::shared()->touches()->inject(TouchPhase::Ended, id, at_.x, at_.y);
        pass(2);
        if (auto* offer = PLControlLayer::sharedControlLayer(true)->getChildByTag<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded);
            offer && agrees) {
            offer->purchaseButtonPressed();
            pass(1);
        }
        for (int i = 0; i < 20 && popUps()->shouldRemovePopUp(); ++i) popUps()->removeCurrentPopUp();
        controller()->putDownMovingObject();
        controller()->removeAttributeWindow(true);
        pass(2);
    }

    // A kill: what was on the disk at that moment is all that is left. With its settings, what these had not written is gone too.
    void kill(bool withSettings = false) {
        const std::string path = WTUserDefaults::getPersistedPath(), settings = Files::read(path).value_or("");
        PLSaveFile::shared().flush();
        const std::string game = Files::read(document("SampleGameState.json")).value_or("");
        end();
        WTFileUtil::writeStringToFile(game, document("SampleGameState.json"));
        if (withSettings) WTFileUtil::writeStringToFile(settings, path);
        start();
    }
    void leave() {
        app->applicationDidEnterBackground();
        EXPECT_TRUE(!state()->isPostingDisabled() || PLGameState::isSavingSwitchedOff()) << state()->getPostingObstacle();
        MainThread::runPosted();
    }
    // After hours the game begins anew, and he waits for his farm.
    void comeBack() {
        const bool played = controller();
        app->applicationWillEnterForeground();
        pass(0.2f);
        for (int i = 0; played && !controller() && i < 50; ++i) pass(0.1f);
        // Letters are fetched with each return, but the last request is the one that a test answers.
        std::ranges::stable_partition(
            server.requests, [](const auto& request) { return request.url.find("/messages?") != std::string::npos; });
    }
    // The phone is turned or unfolded, as the native start does it.
    static void renewSurface(float width, float height) {
        Director::shared()->setFrameSize(width, height);
        Director::shared()->touches()->cancelAll();
        EXPECT_TRUE(!Window::shared() || Window::shared()->renewContext());
        NotificationCentre::post(NotificationCentre::COME_TO_FOREGROUND);
    }
    // It lies over everything until it is answered.
    static void openMessage() {
        MessageBox::setRecording(false);
        MessageBox::show("The raccoon was here.", "News");
        frame();
        ASSERT_TRUE(Director::shared()->getBox());
    }
    void beginRestart() {
        server.requests.clear();
        PLGameRestartManager::getSharedInstance(true)->restartGame(0);
        frame();
    }
    void endRestart() {
        for (const int round : {0, 1}) {
            for (int attempt = 0; attempt < 3; ++attempt) server.fail(3);
            pass(0.2f);
            if (round == 0) PLGameRestartManager::getSharedInstance(true)->clickButtonAtIndex(0, nullptr);
        }
        pass(2);
        ASSERT_TRUE(controller());
    }

    // What the player is in the midst of, and what comes between.
    struct Moment {
        const char* name;
        std::function<void()> begin;
        bool changes = true;                          // when nothing comes between
        std::function<void()> prepare = {};
        bool asks = false;                            // a popup, to which the player says no or yes
    };
    using Event = std::pair<const char*, std::function<void()>>;
    std::vector<Event> interruptions() {
        return {{"nothing", [] {}},
                {"a kill", [this] { kill(); }},
                {"the end of the desktop's session", [this] { app->applicationIsCutOff(); kill(); }},
                {"the background and a kill", [this] { leave(); kill(); }},
                {"the background", [this] { leave(); comeBack(); }},
                {"a day in the background",
                    [this] {
                        const double now = Clock::nowExact();
                        leave();
                        Clock::advance(86'400);
                        Clock::setWallClock(now);         // nothing ripens or runs out
                        comeBack();
                    }},
                {"a restart", [this] { beginRestart(); endRestart(); }},
                {"a restart, the background and a kill", [this] { beginRestart(); leave(); kill(); }},
                {"the back key", [] { controller()->getMainLayer()->keyBackClicked(); }}};
    }
    // Each moment with each event: all of it happened, as with the first event, or nothing; and the next start agrees.
    void playAll(const std::vector<Moment>& moments, const std::vector<Event>& events);

    Server server;
    Point at_;
};

inline void SeamsWorld::playAll(const std::vector<Moment>& moments, const std::vector<Event>& events) {
    const std::string first = Files::read(document("SampleGameState.json")).value_or("");
    for (const Moment& moment : moments)
        for (const bool agrees : {false, true}) {
            if (agrees && !moment.asks) continue;
            Books whole;
            for (const auto& [event, happen] : events) {
                SCOPED_TRACE(std::string(moment.name) + (agrees ? " and bought, " : ", ") + event);
                Clock::pin(LEFT);
                WTFileUtil::writeStringToFile(first, document("SampleGameState.json"));
                start();
                if (moment.prepare) moment.prepare();
                state()->getGameStateHandler()->saveNow();
                const Books untouched = books();
                moment.begin();
                happen();
                ASSERT_TRUE(controller());
                settle(agrees);
                const Books now = books();
                if (whole.empty()) {
                    whole = now;
                    EXPECT_EQ(whole != untouched, agrees || moment.changes);
                }
                EXPECT_TRUE(now == untouched || now == whole)
                    << "before: " << listed(untouched) << "\nwhole:  " << listed(whole) << "\nnow:    " << listed(now);
                EXPECT_FALSE(state()->isPostingDisabled());
                leave();
                kill();
                EXPECT_EQ(listed(books()), listed(now)) << "the saved game is another one";
                end();
            }
        }
}
