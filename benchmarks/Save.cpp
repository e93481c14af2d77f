// The saved game: recording a change in a long document, and what a save of a grown farm takes from the main thread.
#include "PLDeltaManager.h"
#include "PLRecord.h"
#include "PLSaveFile.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/MainThread.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <memory>
#include <string>

namespace {

// The whole map follows from the number, so two records with the same number share their cid and
// their content. Number 100 gives cid 1001_100, meta_id 1_1_20, position 24,2 and crop_id 2_1_10.
// Positions repeat after 38 * 68 = 2584 numbers; beyond that it is the cid that keeps the records
// apart.
struct Patch : PLRecord {
    int number;
    explicit Patch(int n) : number(n) {}
    WTMap* getMapR() const override {
        Ref<WTMap> map = makeRef<WTMap>();
        map->setString("cid", "1001_" + std::to_string(number));
        map->setString("meta_id", "1_1_" + std::to_string(number % 40));
        map->setInt("pos_x", number % 38);
        map->setInt("pos_y", number / 38 % 68);
        map->setLong("start_time", 1'700'000'000 + number);
        map->setString("crop_id", "2_1_" + std::to_string(number % 30));
        map->setInt("orientation", number % 4);
        // The caller takes over this reference; without detach the map would go when the local Ref
        // does.
        return map.detach();
    }
};

// Installs a game with so many entries, spread over three sections, and gives the recorder.
PLDeltaManager* grownFarm(int entries) {
    PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    recorder->setgameStateData(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"data":{"user":{"cid":"1001"},"grid_objs":{}}})")));
    constexpr pl_kObjectType KINDS[] = {kObjectCrop, kObjectDecoration, kObjectTree};
    // The kinds take turns: 8000 entries come to 2667 crops, 2667 decorations and 2666 trees.
    for (int i = 0; i < entries; ++i) recorder->addObject(makeRef<Patch>(i), KINDS[i % 3]);
    return recorder;
}

void RecordChange(benchmark::State& state) {
    PLDeltaManager* recorder = grownFarm(0);
    for (int i = 0; i < 5000; ++i) recorder->addObject(makeRef<Patch>(i), kObjectCrop);
    int i = 0;
    // 1711 and 5000 have no common factor, so the walk (1711, 3422, 133 and on) meets all 5000
    // numbers before one comes again. Each was recorded above, so what is timed is a change to a
    // known cid, not a new one.
    for (auto _ : state) recorder->addObject(makeRef<Patch>((i += 1711) % 5000), kObjectCrop);
}
BENCHMARK(RecordChange)->Unit(benchmark::kMicrosecond);

void RecordRemoval(benchmark::State& state) {
    PLDeltaManager* recorder = grownFarm(0);
    for (int i = 0; i < 5000; ++i) recorder->addObject(makeRef<Patch>(i), kObjectTree);
    int i = 0;
    for (auto _ : state) {
        const Ref<Patch> tree = makeRef<Patch>((i += 1711) % 5000);
        recorder->removeObject(tree, kObjectTree);
        // Putting the tree back leaves the next round the same trees as this one had. The time
        // reported covers both calls.
        recorder->addObject(tree, kObjectTree);
    }
}
BENCHMARK(RecordRemoval)->Unit(benchmark::kMicrosecond);

// A change and a save, as the main thread feels them; the writer works beside it.
void SaveGrownFarm(benchmark::State& state) {
    PLDeltaManager* recorder = grownFarm(8000);
    std::string folder = (std::filesystem::temp_directory_path() / "farm-bench-XXXXXX").string();
    // mkdtemp writes the name it has chosen over the six X, so the string changes in place and the
    // paths below use the result.
    if (!mkdtemp(folder.data())) return state.SkipWithError("no folder to write to");
    auto file = std::make_unique<PLSaveFile>(folder + "/game.json");
    double longest = 0;                               // of the processor's time, for others may want it too
    const auto processor = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    };
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        const double before = processor();
        recorder->addObject(makeRef<Patch>(7), kObjectTree);
        file->write(Ref<WTMap>::adopt(recorder->getGameStateDeltaR()), [](bool) {});
        longest = std::max(longest, processor() - before);
        // The time is taken before flush and runPosted, so what they cost is not charged to the
        // save.
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        file->flush();
        MainThread::runPosted();
    }
    state.counters["longest_ms"] = longest;
    state.counters["bytes"] = static_cast<double>(std::filesystem::file_size(file->getPath()));
    // The file object goes first, while its folder is still there.
    file = nullptr;
    std::filesystem::remove_all(folder);
}
BENCHMARK(SaveGrownFarm)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(200);

}
