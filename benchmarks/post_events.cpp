#include <benchmark/benchmark.h>

#include "analytics/events/GameEvents.h"
#include "engine/core/Singleton.h"
#include "engine/data/DataFolder.h"
#include "engine/data/TemporaryFolder.h"

namespace brisklane {
namespace {

// Measures how long one event takes on the main thread. Another thread writes it to the disk. Goal: at most 20 µs.
void PostLevelEnd(benchmark::State& state) {
    const engine::TemporaryFolder folder;
    DataFolder::SetRoot(folder.path);
    AnalyticsManager::Init();
    for (int count = 0; count < 12; ++count)
        AnalyticsManager::SetCommonProperty("property_" + std::to_string(count), "a value of the player");
    for (auto _ : state) {
        LevelEndParameters parameters;
        parameters.Location = "Garden";
        parameters.Difficulty = "hard";
        parameters.Level = 12;
        parameters.Score = 7200;
        parameters.Moves = 20;
        parameters.MovesLeft = 3;
        parameters.Result = "win";
        parameters.Goals = {{"item1", 20}, {"solid_block", 10}};
        parameters.ItmUse = {{"coins", 900}, {"golden_cans", 0}, {"infinite_rainbow", 1}, {"lives", 0}};
        parameters.ItmAcquired = {{"coins", 50}, {"golden_cans", 3}, {"lives", 0}};
        AnalyticsPostEventHelper::PostLevelEndEvent(parameters);
    }
    engine::ResetSingletons();
}
// A level ends only once in several minutes, so hundreds in a row are already a hard test.
BENCHMARK(PostLevelEnd)->Iterations(500)->Repetitions(5)->ReportAggregatesOnly();

}  // namespace
}  // namespace brisklane
