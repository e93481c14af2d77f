// The farm with every cell in use, about 1,200 objects: building it on the map, and a frame while it is panned. What
// counts is the time outside the GL driver: the game's own work, and the engine's until the driver hears of it.
#include "engine/Director.h"
#include "engine/Renderer.h"
#include "engine/Scene.h"
#include "farm/FarmWorld.h"
#include "farm/FullFarm.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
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

    void measure(benchmark::State& state, const std::function<void(WTMap&)>& change, bool farOut) {
        PLMainController* controller = PLMainController::sharedMainController(true);
        const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read("SampleGameState.json").value_or("")));
        if (change) change(*static_cast<WTMap*>(game->getValueForKey("data")));
        SavedWorld::state()->getFarmManager()->removeAllFarmObjects();
        if (!SavedWorld::state()->loadGameStateFromServer(game)) return state.SkipWithError("the farm was not loaded");
        const double start = now();
        controller->loadObjects();
        const double built = now();
        Director* director = Director::shared();
        director->step(FRAME);
        LayerPanZoom* map = controller->getMainLayer();
        if (farOut) map->setScale(map->minScale());
        std::vector<double> outside, whole, calls;
        Point step{-7, 3};
        for (auto _ : state) {
            const double begun = now();
            const Point wanted = map->getPosition() + step, allowed = Settings::getMainLayerMovablePos(wanted);
            if (wanted.x != allowed.x) step.x = -step.x;
            if (wanted.y != allowed.y) step.y = -step.y;
            map->setPosition(allowed);
            director->stepWithoutDrawing(FRAME);
            director->renderer()->begin(director->getFrameSize(), director->getWindowSize());
            director->getRunningScene()->visit();
            const double visited = now();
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
        int objects = 0;
        for (const Ref<Node>& child : map->getChildren()) objects += dynamic_cast<PLUIObject*>(child.get()) != nullptr;
        state.counters["objects"] = objects;
    }
};

void firstFarm(benchmark::State& state) { World::shared().measure(state, nullptr, false); }
void farmWithEveryCellInUse(benchmark::State& state) { World::shared().measure(state, FullFarm::fill, true); }
BENCHMARK(firstFarm)->Unit(benchmark::kMillisecond)->Iterations(400);
BENCHMARK(farmWithEveryCellInUse)->Unit(benchmark::kMillisecond)->Iterations(400);

}
