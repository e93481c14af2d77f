// The farm with every cell in use, about 1,200 objects: building it on the map, and a frame while it is panned, also with
// 24 animals walking and every maker at work. What counts is the time outside the GL driver: the game's own work, and
// the engine's until the driver hears of it. Then what those who trade add to a frame, and how long panels take to open.
#include "Allocations.h"
#include "engine/Director.h"
#include "engine/Renderer.h"
#include "engine/Scene.h"
#include "PLGameDBManager.h"
#include "PLPopUpManager.h"
#include "PLOrdersPopup.h"
#include "PLPopUpTag.h"
#include "PLRoadSideShopLayer.h"
#include "PLWalkCharacterUI.h"
#include "farm/FarmWorld.h"
#include "farm/FullFarm.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <functional>
#include <string>
#include <vector>

namespace {

// Milliseconds with their fraction, from the steady clock, so that setting the system's time
// cannot bend a measurement.
double now() { return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// Takes a copy because nth_element reorders the values. There must be at least one. Of an even
// number it gives the upper of the middle two: for 1, 2, 3, 4 the index is 2 and the answer 3.
double median(std::vector<double> values) {
    std::nth_element(values.begin(), values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2), values.end());
    return values[values.size() / 2];
}

// One world for both farms, as the game too loads another farm into the same process.
struct World : SavedWorld {
    World() : SavedWorld({.window = true}) {
        PLGameDBManager::sharedInstance(true)->populateGameDB();   // the loading scene makes it: reminders are kept there
    }
    // The test base class leaves this pure virtual, so it needs a body before a World can be made
    // outside a test.
    void TestBody() override {}

    // Made at the first call and never deleted, so it stays for all the benchmarks and no
    // destructor of it runs when the program ends.
    static World& shared() {
        static World* world = new World();
        return *world;
    }

    static PLPopUpManager* popUps() { return SavedWorld::state()->getPopUpManager(); }

    // The change is made to the parsed data before the game sees it, so what it adds comes in the
    // way a saved farm does. The farm in place is only cleared once the new one has been parsed,
    // and false then leaves it untouched.
    static bool load(const std::string& file, const std::function<void(WTMap&)>& change) {
        const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(file).value_or("")));
        if (!game) return false;
        if (change) change(*static_cast<WTMap*>(game->getValueForKey("data")));
        SavedWorld::state()->getFarmManager()->removeAllFarmObjects();
        return SavedWorld::state()->loadGameStateFromServer(game);
    }

    // A farm of `./play --farm`, at the time at which it begins.
    static std::string farmToBeginWith(const char* name) {
        // Callers use this as an argument of load() or measure(), so the clock already stands at
        // this time when the farm is loaded.
        Clock::pin(1'800'000'000);
        return source() + "/build/deployment/farms/" + name + ".json";
    }

    // Times the opening of a panel. Each round shows it, steps one frame and visits the scene;
    // closing it happens while the timer is paused. The tag is the one under which the panel must
    // then hang on the hud.
    static void open(benchmark::State& state, const std::function<void(PLControlLayer*)>& show,
        const std::function<void(PLControlLayer*)>& close, int tag) {
        if (!load(farmToBeginWith("level14"), nullptr)) return state.SkipWithError("the farm was not loaded");
        PLMainController::sharedMainController(true)->loadObjects();
        PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
        Director* director = Director::shared();
        // Goes on 40 frames without drawing, so that what closing has set going can run on before
        // the next opening.
        const auto settle = [&] { for (int i = 0; i < 40; ++i) director->stepWithoutDrawing(FRAME); };
        for (int i = 0; i < 2; ++i) {                 // loads its pictures
            show(hud);
            director->step(FRAME);
            close(hud);
            settle();
        }
        std::vector<double> outside;
        for (auto _ : state) {
            const double begun = now();
            show(hud);
            director->stepWithoutDrawing(FRAME);
            director->renderer()->begin(director->getFrameSize(), director->getWindowSize());
            director->getRunningScene()->visit();
            // Taken before end(), where the driver gets what the visit has collected. The
            // benchmark's own time does include end(), so it is the longer of the two.
            outside.push_back(now() - begun);
            director->renderer()->end();
            // Without this check a panel that failed to open would pass for a very quick one.
            if (!hud->getChildByTag(tag)) return state.SkipWithError("nothing opened");
            state.PauseTiming();
            close(hud);
            settle();
            state.ResumeTiming();
        }
        state.counters["outside_driver_ms"] = median(outside);
        // The median hides a single slow opening, so the worst one is reported beside it.
        state.counters["longest_ms"] = *std::ranges::max_element(outside);
    }

    // The median of so many frames of a farm that stands still.
    static double frame(int count) {
        Director* director = Director::shared();
        std::vector<double> outside;
        for (int i = 0; i < count; ++i) {
            const double begun = now();
            director->stepWithoutDrawing(FRAME);
            director->renderer()->begin(director->getFrameSize(), director->getWindowSize());
            director->getRunningScene()->visit();
            outside.push_back(now() - begun);
            director->renderer()->end();
        }
        return median(outside);
    }

    // The truck, three visitors and the peddler, all in view: a farm with them and the same one without.
    static void trade(benchmark::State& state) {
        // All of them arrived at 1,799,999,400, which is 600 seconds before the time the clock is
        // pinned to. The visitors' cells lie near the one the map is moved to below.
        constexpr const char* TRADERS = R"({"list":[
            {"cid":"1","meta_id":"2_8_1","pos_x":17,"pos_y":16,"item_meta_id":"3_1_1","coins":60,"quantity":3,"status":1,"arrival_time":1799999400},
            {"cid":"2","meta_id":"2_8_2","pos_x":18,"pos_y":14,"item_meta_id":"3_1_1","coins":60,"quantity":3,"status":1,"arrival_time":1799999400},
            {"cid":"3","meta_id":"2_8_3","pos_x":18,"pos_y":16,"item_meta_id":"3_1_1","coins":60,"quantity":3,"status":1,"arrival_time":1799999400}],
            "peddler":{"cid":"1","item_meta_id":"3_1_1","coins":70,"quantity":2,"arrival_time":1799999400}})";
        const auto traders = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(TRADERS));
        PLMainController* controller = PLMainController::sharedMainController(true);
        // The saved farm's entries of the same names are set before loading, so the traders come
        // by the same path as saved ones.
        const auto enter = [&](WTMap& data) {
            data.set("npc_visitors", traders->getValueForKey("list"));
            data.set("peddler", traders->getValueForKey("peddler"));
        };
        if (!load(farmToBeginWith("level14"), enter)) return state.SkipWithError("the farm was not loaded");
        controller->loadObjects();
        // Here the result is not wanted: the frames only let the traders appear before they are
        // looked for.
        frame(60);
        LayerPanZoom* map = controller->getMainLayer();
        map->setScale(map->minScale());
        controller->moveLayerToModelPoint(nullptr, {24, 16}, 0);
        frame(2);
        // A list of its own, since taking children off the map while walking through its children
        // would upset the walk. The references also keep the nodes alive once they are off the
        // map.
        std::vector<Ref<Node>> those;
        for (const Ref<Node>& child : map->getChildren())
            if (child->getTag() == kTagMapTruckNode || dynamic_cast<PLWalkCharacterUI*>(child.get())) those.push_back(child);
        // Only one point of each is tested, its own origin. For the truck that is the origin of
        // its first child, if it has one, and not of the node that holds it.
        const Rect window{{0, 0}, Director::shared()->getWindowSize()};
        const auto isInView = [&](const Ref<Node>& one) {
            const Ref<Node> who = one->getChildrenCount() > 0 && one->getTag() == kTagMapTruckNode ? one->getChildren()[0] : one;
            return window.contains(who->convertToWorldSpace({}));
        };
        // The truck, three visitors and the peddler make five. If one were missing or out of view,
        // the difference measured below would be too small and nobody would notice.
        if (those.size() != 5 || !std::ranges::all_of(those, isInView)) return state.SkipWithError("not everybody came");
        double with = 0, without = 0;
        // This can run only once, hence the single iteration it is registered with: the traders
        // are gone after the first round, and a second would compare two farms without them.
        for (auto _ : state) {
            with = frame(1000);
            for (const Ref<Node>& one : those) one->removeFromParent();
            without = frame(1000);
        }
        // The difference of two medians of 1000 frames each. Where the traders cost next to
        // nothing, chance can push it below zero.
        state.counters["they_add_ms"] = with - without;
        state.counters["outside_driver_ms"] = with;
    }

    // The map is panned from where it is, or from a cell.
    void measure(benchmark::State& state, const std::string& file, const std::function<void(WTMap&)>& change, bool farOut,
        GridPoint from = {}) {
        PLMainController* controller = PLMainController::sharedMainController(true);
        if (!load(file, change)) return state.SkipWithError("the farm was not loaded");
        // Only loadObjects() counts as building. Reading the file, parsing it and changing it are
        // done by now.
        const double start = now();
        controller->loadObjects();
        const double built = now();
        Director* director = Director::shared();
        for (int i = 0; i < 1200; ++i) director->stepWithoutDrawing(FRAME);          // every animal has shown what it can do
        // One frame is drawn before the timing, so that work left to a first drawing does not fall
        // into the first round.
        director->step(FRAME);
        LayerPanZoom* map = controller->getMainLayer();
        if (farOut) map->setScale(map->minScale());
        // A cell with x at 0 means none was given, and the map stays where it is.
        if (from.x > 0) controller->moveLayerToModelPoint(nullptr, from, 0);
        std::vector<double> outside, whole, calls, allocations;
        Point step{-7, 3};
        for (auto _ : state) {
            const double begun = now();
            const std::size_t allocated = allocationCount();
            // The pan turns back at the edge, for each axis by itself. If -107 were wanted and
            // only -100 allowed, the map would stop at -100, step.x would become 7 and the next
            // frame would go to -93, while y went on as before.
            const Point wanted = map->getPosition() + step, allowed = Settings::getMainLayerMovablePos(wanted);
            if (wanted.x != allowed.x) step.x = -step.x;
            if (wanted.y != allowed.y) step.y = -step.y;
            map->setPosition(allowed);
            director->stepWithoutDrawing(FRAME);
            director->renderer()->begin(director->getFrameSize(), director->getWindowSize());
            director->getRunningScene()->visit();
            const double visited = now();
            // The count is read before this round's first push_back can enlarge a vector, so the
            // bookkeeping does not show up as the game's allocations.
            allocations.push_back(static_cast<double>(allocationCount() - allocated));
            director->renderer()->end();
            // GL calls may return before the work is done. Waiting here puts the drawing into this
            // frame's time and keeps it out of the next one's.
            glFinish();
            const double drawn = now();
            outside.push_back(visited - begun);
            whole.push_back(drawn - begun);
            // Read after end(), when the frame's calls have been made.
            calls.push_back(director->renderer()->drawCalls());
        }
        state.counters["build_ms"] = built - start;
        state.counters["outside_driver_ms"] = median(outside);
        state.counters["frame_ms"] = median(whole);
        state.counters["draw_calls"] = median(calls);
        state.counters["most_draw_calls"] = *std::ranges::max_element(calls);
        state.counters["allocations"] = median(allocations);
        // Counts the frames that allocated at all. The median above can be 0 even though some
        // frames did.
        state.counters["allocating_frames"] =
            static_cast<double>(std::ranges::count_if(allocations, [](double count) { return count > 0; }));
        int objects = 0;
        // Each child that is a PLUIObject adds 1. The figure tells whether the farm was as full as
        // the benchmark means it to be.
        for (const Ref<Node>& child : map->getChildren()) objects += dynamic_cast<PLUIObject*>(child.get()) != nullptr;
        state.counters["objects"] = objects;
    }
};

// The level is raised first, so fill() already finds 15 in the data.
void fillAtLevel15(WTMap& data) {
    static_cast<WTMap*>(data.getValueForKey("user"))->setInt("level", 15);
    FullFarm::fill(data);
}

// Without the lessons, for a farm lies behind their story.
void firstFarm(benchmark::State& state) { World::shared().measure(state, World::farmToBeginWith("played"), nullptr, false); }
void lockedLandFromAfar(benchmark::State& state) {
    World::shared().measure(state, World::farmToBeginWith("played"), nullptr, true, {23, 43});
}
void farmWithEveryCellInUse(benchmark::State& state) {
    World::shared().measure(state, World::farmToBeginWith("played"), FullFarm::fill, true);
}
void farmAtWork(benchmark::State& state) { World::shared().measure(state, World::farmToBeginWith("level14"), fillAtLevel15, false); }
void farmAtWorkFromAfar(benchmark::State& state) { World::shared().measure(state, World::farmToBeginWith("level14"), fillAtLevel15, true); }
// Unlike the panels below, the shop is opened and closed through the hud itself and not through
// the pop-up manager.
void openingTheShop(benchmark::State& state) {
    World::shared().open(
        state, [](PLControlLayer* hud) { hud->openShop(kShopTrees, ""); }, [](PLControlLayer* hud) { hud->closeShopIfOpen(true); },
        kPopUpBuildShop);
}
void openingTheBarn(benchmark::State& state) {
    World::shared().open(state, [](PLControlLayer* hud) { hud->openStoragePanel(kStorageBarn, false); },
                         [](PLControlLayer*) { World::popUps()->removeCurrentPopUp(); }, kPopUpStorage);
}
void openingTheOrders(benchmark::State& state) {
    World::shared().open(state, [](PLControlLayer*) { World::popUps()->open(PLOrdersPopup::sharedOrderPopup(), kPopUpOrders); },
                         [](PLControlLayer*) { World::popUps()->removeCurrentPopUp(); }, kPopUpOrders);
}
// The stall's layer is asked for at each opening, inside the lambda, so that time counts as well.
void openingTheStall(benchmark::State& state) {
    const auto show = [](PLControlLayer*) {
        World::popUps()->open(
            PLRoadSideShopLayer::getInstance(PLMainController::getMainController()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop);
    };
    World::shared().open(state, show, [](PLControlLayer*) { World::popUps()->removeCurrentPopUp(); }, kPopUpRoadsideShop);
}
void tradersOnTheFarm(benchmark::State& state) { World::shared().trade(state); }
BENCHMARK(tradersOnTheFarm)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK(openingTheOrders)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(openingTheStall)->Unit(benchmark::kMillisecond)->Iterations(20);
// With a fixed number of rounds every run pans the map along the same path: 400 steps of at most 7
// by 3. Left to choose, the library would take more rounds on a faster machine and so show other
// parts of the farm.
BENCHMARK(firstFarm)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(lockedLandFromAfar)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(farmWithEveryCellInUse)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(farmAtWork)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(farmAtWorkFromAfar)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(openingTheShop)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(openingTheBarn)->Unit(benchmark::kMillisecond)->Iterations(20);

}
