// Whatever the player is in the midst of, and whatever comes between: afterwards either all of it happened or nothing,
// on the farm as in the saved game.
#include "StartWorld.h"
#include "support/Shop.h"

#include "LayerPanZoom.h"
#include "PLAttributeWindow.h"
#include "PLCentralStorageWrapper.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameStateHandler.h"
#include "PLGridController.h"
#include "PLMakerOperationManager.h"
#include "PLOperation.h"
#include "PLPllowPatch.h"
#include "PLPllowPatchOperation.h"
#include "PLPopUpManager.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLUIMaker.h"
#include "PLUIPllowPatch.h"
#include "PLUtil.h"
#include "Settings.h"
#include "VGObject.h"
#include "WTArray.h"
#include "WTInAppCWrapper.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/TileMap.h"
#include "engine/Touch.h"
#include "engine/Window.h"

#include <functional>
#include <map>

namespace {

class SeamsTest : public StartWorld {
protected:
    static constexpr const char* WHEAT = "3_2_1";
    static constexpr double LEFT = 1'800'000'000;         // when the player of this farm was there last
    static constexpr GridPoint BAKERY{21, 20}, FREE{17, 24};

    SeamsTest() {
        EXPECT_TRUE(Window::open(960, 640, true, "test"));
        Clock::pin(LEFT);
        WTFileUtil::writeStringToFile(Files::read(source() + "/build/deployment/farms/level5.json").value_or(""), document("SampleGameState.json"));
    }
    ~SeamsTest() override {
        end();
        Window::close();
    }

    static PLGameState* state() { return PLGameState::sharedGameState(true); }
    static PLMainController* controller() { return PLMainController::getMainController(); }
    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    static PLUIObject* viewAt(GridPoint cell) { return controller()->getGridController()->getUIObjectAtModelPoint(cell); }
    static std::vector<PLUIPllowPatch*> fields() {
        std::vector<PLUIPllowPatch*> views;
        for (const Ref<WTObject>& model : *state()->getFarmManager()->getCurrentFarm()->getPatches())
            views.push_back(dynamic_cast<PLUIPllowPatch*>(viewAt(static_cast<PLObject*>(model.get())->getLocation())));
        return views;
    }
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
    void drag(const std::string& key, const std::vector<GridPoint>& over) {
        ASSERT_TRUE(controller()->getAttributeWindow());
        for (const Ref<Node>& child : controller()->getAttributeWindow()->getChildren())
            if (auto* operation = dynamic_cast<PLOperation*>(child.get()); operation && operation->getKey() == key) {
                finger(TouchPhase::Began, operation->getParent()->convertToWorldSpace(operation->getPosition()));
                for (const GridPoint cell : over) finger(TouchPhase::Moved, pointOf({cell.x - 1, cell.y - 1}) + Point{0, -20});
                return;
            }
        FAIL() << "the window offers no " << key;
    }

    // What the player owns and would miss.
    using Books = std::map<std::string, int>;
    static Books books() {
        Books all{{"coins", player()->getCoins()}, {"gems", player()->getBucks()}, {"xp", player()->getExperience()}};
        for (const char* key : {"3_2_1", "3_2_2", "3_2_3", "3_1_1", "3_1_2"}) all[key] = PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key);
        const PLFarm* farm = state()->getFarmManager()->getCurrentFarm();
        for (const Ref<WTObject>& model : *farm->getPatches()) {
            const auto* patch = static_cast<const PLPllowPatch*>(model.get());
            ++all["field of " + (patch->getHarvestTime() > 0 ? patch->getCropKey() : "nothing")];
            ++all["field at " + std::to_string(patch->getLocation().x) + "," + std::to_string(patch->getLocation().y)];
        }
        all["decorations"] = static_cast<int>(farm->getDecorations()->count());
        const Ref<WTArray> makers = Ref<WTArray>::adopt(farm->getMakersR());
        for (const Ref<WTObject>& model : *makers)
            if (auto* maker = dynamic_cast<PLUIMaker*>(viewAt(static_cast<PLObject*>(model.get())->getLocation())))
                all["made"] += static_cast<int>((maker->getMakerOperations() ? maker->getMakerOperations()->count() : 0) + (maker->getMakerOutPuts() ? maker->getMakerOutPuts()->count() : 0));
        return all;
    }
    static std::string listed(const Books& books) {
        std::string line;
        for (const auto& [name, count] : books) line += name + " " + std::to_string(count) + "; ";
        return line;
    }

    // The player lifts his fingers, refuses what is asked, and puts down what he holds.
    void settle(bool agrees) {
        for (int id = 0; id < 2; ++id) Director::shared()->touches()->inject(TouchPhase::Ended, id, at_.x, at_.y);
        pass(2);
        if (auto* offer = PLControlLayer::sharedControlLayer(true)->getChildByTag<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded); offer && agrees) {
            offer->purchaseButtonPressed();
            pass(1);
        }
        for (int i = 0; i < 20 && popUps()->shouldRemovePopUp(); ++i) popUps()->removeCurrentPopUp();
        controller()->putDownMovingObject();
        controller()->removeAttributeWindow(true);
        pass(2);
    }

    // A kill: what was on the disk at that moment is all that is left.
    void kill() {
        PLSaveFile::shared().flush();
        const std::string game = Files::read(document("SampleGameState.json")).value_or("");
        end();
        WTFileUtil::writeStringToFile(game, document("SampleGameState.json"));
        start();
    }
    void leave() {
        app->applicationDidEnterBackground();
        MainThread::runPosted();
    }
    void comeBack() {
        app->applicationWillEnterForeground();
        pass(0.2f);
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
    Server server;
    Point at_;
};

struct Moment {
    const char* name;
    std::function<void()> begin;
    bool changes = true;                              // when nothing comes between
    std::function<void()> prepare = {};
    bool asks = false;                                // a popup, to which the player says no or yes
};

TEST_F(SeamsTest, AllOrNothing) {
    const auto propose = [this] {
        lookAt(FREE);
        controller()->createAndProposeUIObject(VGObject::getObjectForKey("1_1_1"), kObjectDecoration, makeRef<Touch>(0, pointOf(FREE)));
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(FREE);
    };
    const auto drop = [=] {
        propose();
        controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(FREE, false);
    };
    const auto tapObject = [this](GridPoint cell) {
        lookAt(cell);
        const Point at = pointOf(cell);
        finger(TouchPhase::Began, at);
        finger(TouchPhase::Ended, at);
        pass(0.6f);
    };
    const Moment moments[] = {
        {"a harvest runs", [] { for (PLUIPllowPatch* field : fields()) field->harvestCrop(); }},
        {"the sickle cuts", [&] {
            tapObject({11, 18});
            drag("0_0_0", {{9, 18}, {11, 18}});
        }},
        {"a recipe is over its maker", [&] {
            for (int i = 0; i < 2; ++i) tapObject({BAKERY.x - 1, BAKERY.y - 1});      // the first one takes the bread out
            drag("3_1_1", {BAKERY});
        }},
        {"a field is carried", [&] {
            lookAt({13, 20});
            const Point from = pointOf({13, 18}) - Point{0, 5}, to = pointOf(FREE);
            finger(TouchPhase::Began, from);
            pass(0.7f);
            for (int i = 1; i <= 12; ++i) finger(TouchPhase::Moved, from + (to - from) * (static_cast<float>(i) / 12));
        }},
        {"a new fence is carried", propose, false},
        {"a new fence was put down", drop},
        {"money is missing", drop, false, [] { player()->updateCoins(kOperationSubtract, player()->getCoins()); }, true},
        {"seeds are missing", [] { fields()[0]->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT); }, false, [] {
            for (PLUIPllowPatch* field : fields()) field->harvestCrop();
            pass(2);
            PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
            storage->consumeItemForKey(WHEAT, storage->getCountForKey(WHEAT), {});
        }, true},
    };
    const auto secondFinger = [this](TouchPhase phase, Point at) {
        Director::shared()->touches()->inject(phase, 1, at.x, at.y);
        frame();
    };
    const std::pair<const char*, std::function<void()>> events[] = {
        {"nothing", [] {}},
        {"a kill", [this] { kill(); }},
        {"the background and a kill", [this] { leave(); kill(); }},
        {"the background", [this] { leave(); comeBack(); }},
        {"a restart", [this] { beginRestart(); endRestart(); }},
        {"a restart, the background and a kill", [this] { beginRestart(); leave(); kill(); }},
        {"a second finger and a restart", [&] { secondFinger(TouchPhase::Began, {700, 200}); beginRestart(); leave(); comeBack(); endRestart(); }},
        {"a second finger", [&] { for (const float x : {700.0f, 650.0f, 600.0f}) secondFinger(x == 700 ? TouchPhase::Began : TouchPhase::Moved, {x, 200}); }},
        {"the back key", [] { controller()->getMainLayer()->keyBackClicked(); }},
        {"cancelled fingers", [this] { Director::shared()->touches()->inject(TouchPhase::Cancelled, 0, at_.x, at_.y); }},
    };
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
                EXPECT_TRUE(now == untouched || now == whole) << "before: " << listed(untouched) << "\nwhole:  " << listed(whole) << "\nnow:    " << listed(now);
                EXPECT_FALSE(state()->isPostingDisabled());
                leave();
                kill();
                EXPECT_EQ(listed(books()), listed(now)) << "the saved game is another one";
                end();
            }
        }
}

// Whatever follows a recovery, the next start finds the recovered game.
TEST_F(SeamsTest, ARecoveredGameOutlivesWhatTheOldOneStillDoes) {
    start();
    const std::string file = Files::read(source() + "/build/deployment/recovery/SAMPLE01.json").value_or("");
    for (PLUIPllowPatch* field : fields()) field->harvestCrop();
    ASSERT_TRUE(WTFileUtil::writeStringToFile(file, PLDownloadHelper::getRecoveryPath()));
    PLJsonManager::sharedPLJsonManager()->gameStateJsonDownloadSuccess();
    const std::string recovered = Files::read(document("SampleGameState.json")).value_or("");
    ASSERT_EQ(recovered, PLUtil::base64_decode(file));
    pass(6);
    leave();
    comeBack();
    beginRestart();
    leave();
    comeBack();
    endRestart();
    player()->updateCoins(kOperationAdd, 5);
    controller()->getMainLayer()->keyBackClicked();
    pass(6);
    leave();
    app = nullptr;                                    // the last chance to write
    EXPECT_EQ(Files::read(document("SampleGameState.json")).value_or(""), recovered);
}

// What was paid for while the game restarts belongs to the player who is loaded next.
TEST_F(SeamsTest, APurchaseWaitsForTheRestart) {
    start();
    Shop shop;
    WTInAppCWrapper* store = WTInAppCWrapper::sharedInstance();
    store->setDelegate(&shop);
    beginRestart();
    store->didConsumeProductSuccessfully(WTInAppCTransaction::fromJson(purchaseJson("A1", "T1")));
    store->setDelegate(&shop);
    pass(0.2f);
    EXPECT_TRUE(shop.heard.empty());
    endRestart();
    EXPECT_EQ(shop.heard.size(), 1u);
}

}
