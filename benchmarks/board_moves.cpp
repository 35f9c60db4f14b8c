/*
 * Loads a generated level text into a LevelManager and plays it without a window. Each iteration
 * asks FindMove for a move, hands it to PlayMove and runs frames until the board is settled again.
 */
#include <benchmark/benchmark.h>

#include "board/BoardActivity.h"
#include "board/goals/Score.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/data/DataFolder.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/World.h"
#include "tests/board/PlayMove.h"

// Measures how fast the real game plays if its board is not shown. This matters for balancing levels, and for tests
// with many moves.
namespace brisklane {
namespace {

// A level without power-ups, so that a move is only a match and the cascade after it.
std::string EndlessLevel() {
    std::string text =
        "DIFFICULTY EASY\nTARGETS SCORE:2000000000\nSIZE 9/9\nLIMIT 0/1000000000\nCOLOR LIMIT 5\nSTARS 1/2/3\n"
        "Disabled Powerups PROPELLER-NONE,EXPLOSIVE-NONE,TNT-NONE,RAINBOW-NONE,VERTICAL_STRIPPED-NONE,"
        "HORIZONTAL_STRIPPED-NONE\nItem Prob Data ";
    // Writes 60 numbers that alternate, starting with 10,0,10,0.
    for (int value = 0; value < 60; ++value) text += fmt::format("{}{}", value ? "," : "", value % 2 ? 0 : 10);
    text += "\n";
    // Writes two blocks of nine rows with nine tokens each, to agree with SIZE 9/9 above.
    for (const char* token : {"10 ", "9,0 "})
        for (int row = 0; row < 9; ++row) {
            for (int col = 0; col < 9; ++col) text += token;
            text += "\n";
        }
    return text;
}

void SettledMoves(benchmark::State& state) {
    constexpr double frame = 0.25;
    World::Clear();
    Clock::UseManualTime(std::chrono::sys_days(std::chrono::year(2026) / 3 / 1));
    const TemporaryFolder folder;
    DataFolder::SetRoot(folder.path);
    // The fixed seed and the manual clock keep runs comparable.
    Random::Rules().Seed(1);
    LevelManager::GivenText = EndlessLevel();
    LevelManager& level = SceneObject::Create("LevelManager").Add<LevelManager>();
    long frames = 0;
    const auto settle = [&] {
        // Runs at least one frame before it checks, because right after PlayMove the board might
        // still count as settled.
        do {
            World::RunFrame(frame);
            ++frames;
        } while (level.gameStatus() != GameState::Playing || !level.activity->IsSettled());
    };
    settle();

    // The frames that started the level must not count towards frames/move.
    frames = 0;
    long made = 0;
    for (auto _ : state) {
        const std::optional<PossibleMove> move = FindMove(level.Board());
        // A board without a move is replaced. Such an iteration adds frames and time, but no move.
        if (!move) {
            level.RestartLevel();
            settle();
            continue;
        }
        // Counts by the level's own moveID, so a move that the level did not count adds nothing to
        // the result.
        const int before = level.turn.moveID;
        PlayMove(level, *move);
        settle();
        made += level.turn.moveID - before;
    }
    state.counters["moves/s"] = benchmark::Counter(static_cast<double>(made), benchmark::Counter::kIsRate);
    state.counters["frames/move"] = static_cast<double>(frames) / static_cast<double>(made);
    state.counters["score/move"] = static_cast<double>(level.score->points) / static_cast<double>(made);
    World::Clear();
    // The text is static and would otherwise outlast this benchmark.
    LevelManager::GivenText.clear();
}
BENCHMARK(SettledMoves)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace brisklane
