// The way to the farm: from the launch to the first frame of the loading scene, the load itself, and the frame that
// builds the farm. The waits between them, in which only the bar moves, are left out.
#include "engine/Window.h"
#include "loading/StartWorld.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

namespace {

double now() { return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

struct Launch : StartWorld {
    Launch() { Window::open(960, 640, true, "bench"); }
    ~Launch() override {
        end();
        Window::close();
    }
    void TestBody() override {}

    void measure(benchmark::State& state) {
        const double begun = now();
        launch();
        state.counters["first_frame_ms"] = now() - begun;
        double loading = 0, longest = 0;
        for (int frame = 0; frame < 100 && !VGGameLoader::sharedInstance()->getGameStatus(); ++frame) {
            const double start = now();
            frames(1);
            loading += now() - start;
        }
        // The finished bar stands longer than this, and threads prepare the farm meanwhile.
        state.PauseTiming();
        std::this_thread::sleep_for(std::chrono::seconds(2));
        state.ResumeTiming();
        for (int frame = 0; frame < 600 && !PLMainController::getMainController(); ++frame) {
            const double start = now();
            Director::shared()->stepWithoutDrawing(FRAME);
            longest = std::max(longest, now() - start);
        }
        state.counters["load_ms"] = loading;
        state.counters["farm_ms"] = longest;
    }
};

void startOfTheGame(benchmark::State& state) {
    for (auto _ : state) Launch().measure(state);
}
BENCHMARK(startOfTheGame)->Unit(benchmark::kMillisecond)->Iterations(1);

}
