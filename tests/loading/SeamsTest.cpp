// Whatever the player is in the midst of, and whatever comes between: afterwards either all of it happened or nothing,
// on the farm as in the saved game.
#include "SeamsWorld.h"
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
#include "PLPeddlerManager.h"
#include "PLPeddlerModel.h"
#include "PLPeddlerSpecialOrderPopUp.h"
#include "PLPllowPatch.h"
#include "PLPllowPatchOperation.h"
#include "PLPopUpManager.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLText.h"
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

// Stops the player in the middle of an act, lets something come between, and checks that nothing
// is left half done. A moment begins an act through touches or direct calls and may leave it open,
// with the finger still down; a second finger, a restart or a cancelled touch then breaks in.
// books() turns money, stores, fields, decorations and makers into one list of counts, so that
// half an act shows as a difference. The later tests put the same question to a killed process, a
// recovered game, a purchase and a restart that does not finish.
class SeamsTest : public SeamsWorld {
protected:
    static constexpr const char* WHEAT = "3_2_1";
    static constexpr GridPoint BAKERY{21, 20}, FREE{17, 24};
    SeamsTest() : SeamsWorld("level5") {}

    static std::vector<PLUIPllowPatch*> fields() {
        std::vector<PLUIPllowPatch*> views;
        // The views come in the order of the farm's own list, so fields()[0] means the same field
        // as long as that order holds. An entry is null where no field view stands at the place.
        for (const Ref<WTObject>& model : *state()->getFarmManager()->getCurrentFarm()->getPatches())
            views.push_back(dynamic_cast<PLUIPllowPatch*>(viewAt(static_cast<PLObject*>(model.get())->getLocation())));
        return views;
    }
    void tapObject(GridPoint cell) {
        lookAt(cell);
        const Point at = pointOf(cell);
        finger(TouchPhase::Began, at);
        finger(TouchPhase::Ended, at);
        pass(0.6f);
    }
    // Takes hold of the operation in the open window and leads it over the cells. The finger is
    // not lifted, so the act is still running when this returns. ASSERT and FAIL leave just this
    // method; the caller goes on after them.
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

    static void useUpSeeds() {
        for (PLUIPllowPatch* field : fields()) field->harvestCrop();
        // The harvest needs time to reach the store before the wheat is used up, or grain that
        // arrives later could still be sown.
        pass(2);
        PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
        storage->consumeItemForKey(WHEAT, storage->getCountForKey(WHEAT), {});
    }
    static void sowWithoutSeeds() { fields()[0]->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT); }

    Books books() const override {
        Books all{{"coins", player()->getCoins()}, {"gems", player()->getBucks()}, {"xp", player()->getExperience()}};
        for (const char* key : {"3_2_1", "3_2_2", "3_2_3", "3_1_1", "3_1_2"})
            all[key] = PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key);
        const PLFarm* farm = state()->getFarmManager()->getCurrentFarm();
        for (const Ref<WTObject>& model : *farm->getPatches()) {
            const auto* patch = static_cast<const PLPllowPatch*>(model.get());
            // A field is counted by crop and by place: an empty one at 13,18 adds to "field of
            // nothing" and to "field at 13,18". So a field that was lost, doubled or moved shows
            // even where the crops add up.
            ++all["field of " + (patch->getHarvestTime() > 0 ? patch->getCropKey() : "nothing")];
            ++all["field at " + std::to_string(patch->getLocation().x) + "," + std::to_string(patch->getLocation().y)];
        }
        all["decorations"] = static_cast<int>(farm->getDecorations()->count());
        // Running work and finished goods go into one sum, so a batch that gets done meanwhile
        // does not change the books. A view without such a list counts as 0.
        const Ref<WTArray> makers = Ref<WTArray>::adopt(farm->getMakersR());
        for (const Ref<WTObject>& model : *makers)
            if (auto* maker = dynamic_cast<PLUIMaker*>(viewAt(static_cast<PLObject*>(model.get())->getLocation())))
                all["made"] += static_cast<int>((maker->getMakerOperations() ? maker->getMakerOperations()->count() : 0) +
                                                (maker->getMakerOutPuts() ? maker->getMakerOutPuts()->count() : 0));
        return all;
    }
};

TEST_F(SeamsTest, AllOrNothing) {
    // Moves the new fence to FREE and leaves it in the air; drop goes one step further and ends
    // the move there.
    const auto propose = [this] {
        lookAt(FREE);
        controller()->createAndProposeUIObject(VGObject::getObjectForKey("1_1_1"), kObjectDecoration, makeRef<Touch>(0, pointOf(FREE)));
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(FREE);
    };
    const auto drop = [=] {
        propose();
        controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(FREE, false);
    };
    const std::vector<Moment> moments{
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
            // The finger rests on the field before it moves, so that the field is taken up. Twelve
            // equal steps follow: at i = 3 it has gone a quarter of the way. Without the cast to
            // float, 3 / 12 would be 0.
            pass(0.7f);
            for (int i = 1; i <= 12; ++i) finger(TouchPhase::Moved, from + (to - from) * (static_cast<float>(i) / 12));
        }},
        {"a new fence is carried", propose, false},
        {"a new fence was put down", drop},
        {"money is missing", drop, false, [] { player()->updateCoins(kOperationSubtract, player()->getCoins()); }, true},
        {"seeds are missing", sowWithoutSeeds, false, useUpSeeds, true},
    };
    // Touch id 1 stands beside id 0 of the first finger, which may still be down.
    const auto secondFinger = [this](TouchPhase phase, Point at) {
        Director::shared()->touches()->inject(phase, 1, at.x, at.y);
        frame();
    };
    // The new events join those that interruptions() gives. Their lambdas refer to secondFinger,
    // which has to live until playAll() returns.
    std::vector<Event> events = interruptions();
    events.insert(events.end(),
        {{"a second finger and a restart",
             [&] {
                 secondFinger(TouchPhase::Began, {700, 200});
                 // The game is left and entered again between the two halves of the restart, while
                 // the second finger has not been lifted.
                 beginRestart();
                 leave();
                 comeBack();
                 endRestart();
             }},
            {"a second finger",
                [&] {
                    for (const float x : {700.0f, 650.0f, 600.0f}) secondFinger(x == 700 ? TouchPhase::Began : TouchPhase::Moved, {x, 200});
                }},
            {"cancelled fingers", [this] { Director::shared()->touches()->inject(TouchPhase::Cancelled, 0, at_.x, at_.y); }}});
    playAll(moments, events);
}

// The phone may end a process that is not on the screen, also when the game sent the player to a film or the store once. What
// the screen had shown is there again, and where the process lives on he goes on where he was.
TEST_F(SeamsTest, WhatTheScreenHadShownOutlivesTheProcess) {
    constexpr const char* CAKE = "3_1_3";
    constexpr int CAME_MEANWHILE = 7;
    const std::string first = Files::read(document("SampleGameState.json")).value_or("");
    const auto peddler = [] { return state()->getPeddlerManager(); };
    const auto sown = [] { return fields()[0]->getCropKey(); };
    // left is what result() has to give as soon as the game is left, ended what it gives once he
    // has come back and finished. With missing seeds that is an empty field first and wheat after
    // the purchase; the cake is on order in both cases.
    const struct {
        const char* name;
        std::function<void()> prepare, begin;
        std::function<void()> goOn;                   // when he is back
        std::function<std::string()> result;
        std::string left, ended;
    } moments[] = {
        {"the peddler thanks for an order",
            [=] {
                player()->setLevel(8);
                peddler()->loadPeddler();
                peddler()->getPeddlerModel()->setArrivalTime(Clock::now() - 60);
                peddler()->getPeddlerModel()->setSpecialOrderConsumedCount(1);
                peddler()->loadPeddler();
            },
            [] {
                auto* page = PLPeddlerSpecialOrderPopUp::getInstance();
                popUps()->open(page, kPopUpNoTag);
                page->setSelectedItemIcon(PLUtil::getThumnailImagePath(CAKE), CAKE);
                page->purchaseButtonPressed();
            },
            [=, this] {
                // Gems and arrival time are noted before the thanks are closed, so a second
                // payment or a new order would show.
                const auto order = [&] { return std::pair(player()->getBucks(), peddler()->getPeddlerModel()->getArrivalTime()); };
                const auto placed = order();
                pass(0.5f);                           // no tap is meant for what has just opened
                ASSERT_TRUE(find(text("PEDLER_BACK_TEXT")));
                tap(900, 60);
                EXPECT_FALSE(popUps()->isAnyOpen());
                EXPECT_EQ(order(), placed) << "once is enough";
            },
            [=] { return peddler()->getPeddlerModel()->getIsSpecialOrder() ? peddler()->getPeddlerModel()->getItemId() : ""; }, CAKE, CAKE},
        {"seeds are missing", useUpSeeds, sowWithoutSeeds,
            [] {
                auto* offer = PLControlLayer::sharedControlLayer(true)->getChildByTag<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded);
                ASSERT_TRUE(offer);
                offer->purchaseButtonPressed();
            },
            sown, "", WHEAT},
        {"the sickle cuts", [] {},
            [this] {
                tapObject({9, 18});
                drag("0_0_0", {{9, 18}});
            },
            [this] { Director::shared()->touches()->inject(TouchPhase::Ended, 0, at_.x, at_.y); }, sown, "", ""},
    };
    for (const auto& moment : moments)
        for (const bool sentAway : {false, true})
            for (const bool killed : {false, true}) {
                SCOPED_TRACE(std::string(moment.name) + (sentAway ? ", he saw a film before" : "") + (killed ? ", a kill" : ""));
                // Three moments, each with and without a film and a kill, make twelve runs. Clock
                // and saved game are set back so that a run takes nothing over from the one
                // before.
                Clock::pin(LEFT);
                WTFileUtil::writeStringToFile(first, document("SampleGameState.json"));
                start();
                if (sentAway) {
                    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
                    leave();
                    comeBack();
                }
                EXPECT_EQ(PLGameRestartManager::getSharedInstance(true)->getIsGameRestartable() < 0, sentAway);
                moment.prepare();
                // What was prepared is on disk from here on, so a difference after the kill comes
                // from the act itself or from the coins added during it.
                state()->getGameStateHandler()->saveNow();
                moment.begin();
                player()->updateCoins(kOperationAdd, CAME_MEANWHILE);
                EXPECT_TRUE(state()->isPostingDisabled()) << "nothing is half done";
                const auto held = [this] {
                    Books all = books();
                    // Leaving may still settle experience and fields, as the cut field ends up
                    // empty, so they are not compared here. Coins, gems, stores, decorations and
                    // makers must be the same on both sides of leave().
                    std::erase_if(all, [](const auto& each) { return each.first == "xp" || each.first.starts_with("field"); });
                    return listed(all);
                };
                const std::string shown = held();
                leave();
                EXPECT_EQ(held(), shown);
                EXPECT_EQ(moment.result(), moment.left);
                if (!killed) {
                    comeBack();
                    moment.goOn();
                    pass(2);
                    EXPECT_EQ(moment.result(), moment.ended);
                    EXPECT_FALSE(state()->isPostingDisabled());
                    leave();
                }
                const std::string last = listed(books());
                kill();
                EXPECT_EQ(listed(books()), last);
                // A killed run has not gone through goOn(), so it finds what stood when the game
                // was left: for the missing seeds a field that is still empty. The books must
                // match the last leave() either way, the 7 coins included.
                EXPECT_EQ(moment.result(), killed ? moment.left : moment.ended);
                end();
            }
}

// Whatever follows a recovery, the next start finds the recovered game.
TEST_F(SeamsTest, ARecoveredGameOutlivesWhatTheOldOneStillDoes) {
    start();
    const std::string file = Files::read(source() + "/build/deployment/recovery/SAMPLE01.json").value_or("");
    // A harvest is under way when the recovered game arrives, so the old game still has something
    // to finish.
    for (PLUIPllowPatch* field : fields()) field->harvestCrop();
    ASSERT_TRUE(WTFileUtil::writeStringToFile(file, PLDownloadHelper::getRecoveryPath()));
    PLJsonManager::sharedPLJsonManager()->gameStateJsonDownloadSuccess();
    const std::string recovered = Files::read(document("SampleGameState.json")).value_or("");
    // The recovery file holds the game in base64, and the saved game must be its decoded text.
    // What follows gives the old game chances to write: time, leaving, a restart, new coins, the
    // back key and the end of the app. The file has to come through them unchanged.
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
    // Setting the delegate again must not hand over the purchase while the restart runs. After
    // endRestart() it is heard exactly once.
    store->setDelegate(&shop);
    pass(0.2f);
    EXPECT_TRUE(shop.heard.empty());
    endRestart();
    EXPECT_EQ(shop.heard.size(), 1u);
}

// The activity may end while the process lives on: the next start finds nothing of a restart whose answer comes then.
TEST_F(SeamsTest, ARestartEndsWithTheApp) {
    start();
    const auto fieldsOfFarm = [] { return state()->getFarmManager()->getCurrentFarm()->getPatchesCount(); };
    const int before = fieldsOfFarm();
    beginRestart();
    const std::string answer = R"({"Required":{"status":true,"statusCode":200,"time":1800000004},"Response":{}})";
    // No frame is played between this answer and the kill, so it meets an app that is about to
    // end. Its empty Response must not reach the next start, which has to show as many fields as
    // before.
    WTNetworkHandler::postFetchSuccess(server.requests.back().id, answer, WTServerDigest::getDigest(answer));
    kill();
    EXPECT_EQ(fieldsOfFarm(), before);
}

}
