// The three store databases read into the catalogue: those of the sample world, and with thousands of products more.
#include "Allocations.h"
#include "PLVGStores.h"
#include "Source.h"
#include "VGCatalogueReading.h"
#include "VGLoadUtil.h"
#include "VGObject.h"
#include "WTFileUtil.h"
#include "WTSqliteDbManager.h"
#include "engine/Java.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <string>

namespace fs = std::filesystem;

namespace {

// Puts the shipped stores in place, with so many decorations more.
void prepareStores(int more) {
    static const std::string folder = (fs::temp_directory_path() / "farm-bench/").string();
    Java::standIn("com/orv/wintrel/core/WTJCoreHelper", "createDirectoryStructure",
                  [](const Java::Arguments& a) { return fs::create_directories(std::get<std::string>(a[0])); });
    WTFileUtil::setExternalWriteablePath(folder);
    // The stores are copied afresh over the old ones, so rows added for an earlier benchmark do
    // not pile up.
    for (int store = 1; store <= 3; ++store)
        fs::copy_file(sourceFolder() + "/build/assets/" + std::to_string(store) + ".sqlite", VGLoadUtil::getStorePathForId(store),
            fs::copy_options::overwrite_existing);
    WTSqliteStatus status;
    const auto database = Ref<WTSqliteDbManager>::adopt(
        WTSqliteDbManager::getNewInstance(VGLoadUtil::getStorePathForId(1), WTSqliteDbManager::READ_WRITE, status));
    // Within one transaction SQLite does not commit each of the thousands of inserts by itself,
    // which would be slow.
    database->transactionStart();
    // Holds a single row, a copy of product 1. Only its _id changes between inserts, so the other
    // columns need not be known here.
    database->executeQuery("create temp table more as select * from store1cat1prods where _id = 1");
    // The new ids run from 1000: with 5000 more, they are 1000 to 5999.
    for (int i = 0; i < more; ++i)
        database->executeQuery("update more set _id = " + std::to_string(1000 + i) + "; insert into store1cat1prods select * from more");
    database->transactionEnd();
}

bool readStores() {
    bool whole = true;
    // The call stands before the && so that the remaining stores are still read after one has
    // failed.
    for (int store = 1; store <= 3; ++store) whole = PLVGStores::populate(store) == WTSqliteStatus::SUCCESS && whole;
    return whole;
}

void CatalogueReading(benchmark::State& state) {
    prepareStores(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        // Lives for one round, so its making and its end are timed along with the reading.
        const VGCatalogueReading reading;
        if (!readStores()) state.SkipWithError("a store could not be read");
        state.counters["nodes"] = static_cast<double>(VGObject::accessMap()->count());
    }
}
BENCHMARK(CatalogueReading)->Arg(0)->Arg(5000)->Unit(benchmark::kMillisecond);

void CatalogueLookup(benchmark::State& state) {
    prepareStores(5000);
    const VGCatalogueReading reading;
    if (!readStores()) return state.SkipWithError("a store could not be read");
    const std::size_t before = allocationCount();
    for (auto _ : state) {
        // Both ask for id 3500, one of the added rows: first by a key in text, then by numbers.
        benchmark::DoNotOptimize(VGObject::getObjectForKey("1_1_3500"));
        benchmark::DoNotOptimize(VGObject::getProduct(1, 1, 3500));
    }
    // The sum over all rounds, not a figure for each lookup.
    state.counters["allocations"] = static_cast<double>(allocationCount() - before);
}
BENCHMARK(CatalogueLookup);

}
