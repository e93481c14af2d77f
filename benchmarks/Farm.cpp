// The farm with every cell in use, about 1,200 objects: building it on the map, and a frame while it is panned, also with
// 24 animals walking and every maker at work. What counts is the time outside the GL driver: the game's own work, and
// the engine's until the driver hears of it. Then how long the big panels take to open.
#include "Allocations.h"
#include "engine/Director.h"
#include "engine/Renderer.h"
#include "engine/Scene.h"
#include "PLPopUpManager.h"
#include "PLPopUpTag.h"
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

double now() { return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

double median(std::vector<double> values) {
    std::nth_element(values.begin(), values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2), values.end());
    return values[values.size() / 2];
}

// One world for both farms, as the game too loads another farm into the same process.
struct World : SavedWorld {
    World() : SavedWorld({.window = true}) {}
    void TestBody() override {}

    static World& shared() {
        static World* world = new World();
        return *world;
    }

    static PLPopUpManager* popUps() { return SavedWorld::state()->getPopUpManager(); }

    static bool load(const std::string& file, const std::function<void(WTMap&)>& change) {
        const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(file).value_or("")));
        if (!game) return false;
        if (change) change(*static_cast<WTMap*>(game->getValueForKey("data")));
        SavedWorld::state()->getFarmManager()->removeAllFarmObjects();
        return SavedWorld::state()->loadGameStateFromServer(game);
    }

    // A farm of `./play --farm`, at the time at which it begins.
    static std::string farmToBeginWith(const char* name) {
        Clock::pin(1'800'000'000);
        return source() + "/build/deployment/farms/" + name + ".json";
    }

    static void open(benchmark::State& state, const std::function<void(PLControlLayer*)>& show, const std::function<void(PLControlLayer*)>& close, int tag) {
        if (!load(farmToBeginWith("level14"), nullptr)) return state.SkipWithError("the farm was not loaded");
        PLMainController::sharedMainController(true)->loadObjects();
        PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
        Director* director = Director::shared();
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
            outside.push_back(now() - begun);
            director->renderer()->end();
            if (!hud->getChildByTag(tag)) return state.SkipWithError("nothing opened");
            state.PauseTiming();
            close(hud);
            settle();
            state.ResumeTiming();
        }
        state.counters["outside_driver_ms"] = median(outside);
        state.counters["longest_ms"] = *std::ranges::max_element(outside);
    }

    void measure(benchmark::State& state, const std::string& file, const std::function<void(WTMap&)>& change, bool farOut) {
        PLMainController* controller = PLMainController::sharedMainController(true);
        if (!load(file, change)) return state.SkipWithError("the farm was not loaded");
        const double start = now();
        controller->loadObjects();
        const double built = now();
        Director* director = Director::shared();
        for (int i = 0; i < 1200; ++i) director->stepWithoutDrawing(FRAME);          // every animal has shown what it can do
        director->step(FRAME);
        LayerPanZoom* map = controller->getMainLayer();
        if (farOut) map->setScale(map->minScale());
        std::vector<double> outside, whole, calls, allocations;
        Point step{-7, 3};
        for (auto _ : state) {
            const double begun = now();
            const std::size_t allocated = allocationCount();
            const Point wanted = map->getPosition() + step, allowed = Settings::getMainLayerMovablePos(wanted);
            if (wanted.x != allowed.x) step.x = -step.x;
            if (wanted.y != allowed.y) step.y = -step.y;
            map->setPosition(allowed);
            director->stepWithoutDrawing(FRAME);
            director->renderer()->begin(director->getFrameSize(), director->getWindowSize());
            director->getRunningScene()->visit();
            const double visited = now();
            allocations.push_back(static_cast<double>(allocationCount() - allocated));
            director->renderer()->end();
            glFinish();
            const double drawn = now();
            outside.push_back(visited - begun);
            whole.push_back(drawn - begun);
            calls.push_back(director->renderer()->drawCalls());
        }
        state.counters["build_ms"] = built - start;
        state.counters["outside_driver_ms"] = median(outside);
        state.counters["frame_ms"] = median(whole);
        state.counters["draw_calls"] = median(calls);
        state.counters["allocations"] = median(allocations);
        state.counters["allocating_frames"] = static_cast<double>(std::ranges::count_if(allocations, [](double count) { return count > 0; }));
        int objects = 0;
        for (const Ref<Node>& child : map->getChildren()) objects += dynamic_cast<PLUIObject*>(child.get()) != nullptr;
        state.counters["objects"] = objects;
    }
};

constexpr const char* FIRST = "SampleGameState.json";

void fillAtLevel15(WTMap& data) {
    static_cast<WTMap*>(data.getValueForKey("user"))->setInt("level", 15);
    FullFarm::fill(data);
}

void firstFarm(benchmark::State& state) { World::shared().measure(state, FIRST, nullptr, false); }
void farmWithEveryCellInUse(benchmark::State& state) { World::shared().measure(state, FIRST, FullFarm::fill, true); }
void farmAtWork(benchmark::State& state) { World::shared().measure(state, World::farmToBeginWith("level14"), fillAtLevel15, false); }
void farmAtWorkFromAfar(benchmark::State& state) { World::shared().measure(state, World::farmToBeginWith("level14"), fillAtLevel15, true); }
void openingTheShop(benchmark::State& state) {
    World::shared().open(state, [](PLControlLayer* hud) { hud->openShop(kShopTrees, ""); }, [](PLControlLayer* hud) { hud->closeShopIfOpen(true); }, kPopUpBuildShop);
}
void openingTheBarn(benchmark::State& state) {
    World::shared().open(state, [](PLControlLayer* hud) { hud->openStoragePanel(kStorageBarn, false); },
                         [](PLControlLayer*) { World::popUps()->removeCurrentPopUp(); }, kPopUpStorage);
}
BENCHMARK(firstFarm)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(farmWithEveryCellInUse)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(farmAtWork)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(farmAtWorkFromAfar)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(openingTheShop)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(openingTheBarn)->Unit(benchmark::kMillisecond)->Iterations(20);

}
