// The cost of loading the item catalogue at the start of the game, compared with reading the same files without creating records.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "game/data/ItemManager.h"

namespace game {

namespace {

void CatalogueOfItems(benchmark::State& p_state) {
    if (!ItemManager::items.all().empty()) p_state.SkipWithError("it has been read before: measure this one alone");
    for (auto _ : p_state) ItemManager::Initialise();
    p_state.counters["records"] = static_cast<double>(ItemManager::items.all().size());
}
BENCHMARK(CatalogueOfItems)->Unit(benchmark::kMillisecond)->Iterations(1);  // the catalogue is cached afterwards

void CatalogueOfItemsBare(benchmark::State& p_state) {
    for (auto _ : p_state)
        for (const auto& entry : std::filesystem::recursive_directory_iterator("assets/Records/Data"))
            if (entry.path().extension() == ".json") benchmark::DoNotOptimize(ParseJson(Files::Read(entry.path())));
}
BENCHMARK(CatalogueOfItemsBare)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace

}  // namespace game
