// The JSON bridge against the library under it, with a document like a saved farm; and a lookup in a large map.
#include "Allocations.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <benchmark/benchmark.h>
#include <cjson/cJSON.h>

#include <cstdint>
#include <string>

namespace {

const std::string& document() {
    static const std::string text = [] {
        std::string json = "{\"objects\":[";
        // The size is tested between objects, so the text ends a little above 1,000,000 bytes,
        // with its last object whole.
        for (int i = 0; json.size() < 1'000'000; ++i) {
            const std::string number = std::to_string(i);
            // Object 125 gets crop_35, pos_x 5, pos_y 2 and is_ready true. The text holds a letter
            // beyond ASCII and escaped quotes, so both sides have to deal with them.
            json += (i ? "," : "") + ("{\"cid\":\"" + number) + "_object\",\"meta_id\":\"crop_" + std::to_string(i % 90) +
                    "\",\"pos_x\":" + std::to_string(i % 60) + ",\"pos_y\":" + std::to_string(i / 60) +
                    ",\"start_time\":" + std::to_string(1'700'000'000 + i) +
                    ",\"rate\":0.750000,\"is_ready\":" + (i % 2 ? "true" : "false") + ",\"text\":\"Frisches Gem\xC3\xBCse \\\"" + number +
                    "\\\"\"}";
        }
        return json + "]}";
    }();
    return text;
}

void JsonLibraryAlone(benchmark::State& state) {
    for (auto _ : state) {
        cJSON* tree = cJSON_Parse(document().c_str());
        char* text = cJSON_PrintUnformatted(tree);
        benchmark::DoNotOptimize(text);
        // The printed text is a block of its own, which deleting the tree does not free.
        cJSON_free(text);
        cJSON_Delete(tree);
    }
}
BENCHMARK(JsonLibraryAlone)->Unit(benchmark::kMillisecond);

void JsonBridge(benchmark::State& state) {
    for (auto _ : state) {
        // The same way there and back as above, through the game's own map.
        const auto map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(document()));
        benchmark::DoNotOptimize(WTJsonUtil::getStringFromMap(map));
    }
}
BENCHMARK(JsonBridge)->Unit(benchmark::kMillisecond);

void MapLookup(benchmark::State& state) {
    const auto map = makeRef<WTMap>();
    // The keys differ only after 25 shared characters. That is too long for the usual std::string
    // to hold without allocating, so a lookup that built one would show in the count below.
    for (int i = 0; i < 1000; ++i) map->setInt("a rather long key number " + std::to_string(i), i);
    const std::size_t before = allocationCount();
    for (auto _ : state) benchmark::DoNotOptimize(WTMap::getIntValueForKey(map, "a rather long key number 500", 0));
    state.counters["allocations"] = static_cast<double>(allocationCount() - before);
}
BENCHMARK(MapLookup);

}
