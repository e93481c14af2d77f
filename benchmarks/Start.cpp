// The way to the farm: from the launch to the first frame of the loading scene, the load itself, and the frame that
// builds the farm. The waits between them, in which only the bar moves, are left out.
#include "engine/TextureCache.h"
#include "engine/Window.h"
#include "loading/StartWorld.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

namespace {

double now() { return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

struct Launch : StartWorld {
    Launch(int width, int height) {
        Window::open(width, height, true);
        Director::shared()->setFrameSize(static_cast<float>(width), static_cast<float>(height));
    }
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
        const double loaded = now();
        TextureCache::waitForPrepared(2);
        state.counters["pictures_ms"] = now() - loaded;
        std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(2000 - (now() - loaded)));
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

// Large screens show finer pictures.
void startOfTheGame(benchmark::State& state) {
    for (auto _ : state) Launch(static_cast<int>(state.range(0)), static_cast<int>(state.range(1))).measure(state);
}
BENCHMARK(startOfTheGame)->Args({960, 640})->Args({2340, 1080})->Unit(benchmark::kMillisecond)->Iterations(1);

}
