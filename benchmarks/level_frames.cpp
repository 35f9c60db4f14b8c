/*
 * Plays a generated level in a hidden window and splits the time of each frame into game and
 * renderer. The split works through one variable: the window stores the duration of its last
 * drawing there, and the loop subtracts it from the whole frame.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/FrameTimes.h"
#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Content.h"
#include "engine/core/Random.h"
#include "engine/data/DataFolder.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/draw/Display.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "tests/board/PlayMove.h"

// Measures a visible level while its board is moving, on one core at 720 x 1280. Goals: at most 2 ms per frame for the
// game and the engine, and 60 frames per second with the software renderer.
namespace brisklane {
namespace {

// The parameter is the token that fills the first block of the level text.
void FramesOfACascade(benchmark::State& state, const char* cell) {
    constexpr double frame = 1.0 / 60;
    double rendering = 0;
    World::Clear();
    Clock::UseManualTime(std::chrono::sys_days(std::chrono::year(2026) / 3 / 1));
    const TemporaryFolder folder;
    DataFolder::SetRoot(folder.path);
    Display::Open(std::make_unique<HiddenWindow>(rendering));
    Random::Rules().Seed(1);
    std::string text =
        "DIFFICULTY EASY\nTARGETS SCORE:2000000000\nSIZE 9/9\nLIMIT 0/1000000000\nCOLOR LIMIT 4\nSTARS 1/2/3\n";
    for (const char* token : {cell, "9,0 "})
        for (int row = 0; row < 9; ++row) {
            for (int col = 0; col < 9; ++col) text += token;
            text += "\n";
        }
    LevelManager::GivenText = text;
    Scenes::Load("game");
    World::RunFrame(frame);

    Times game, renderer;
    for (auto _ : state) {
        LevelManager* level = Scenes::FindFirst<LevelManager>();
        const bool playing = level && level->gameStatus() == GameState::Playing;
        // Only a settled board gets a new move, or a restart if none is left. This happens before
        // the clock starts, so the search for a move is not measured.
        if (playing && level->activity->IsSettled()) {
            if (const std::optional<PossibleMove> move = FindMove(level->Board()))
                PlayMove(*level, *move);
            else
                level->RestartLevel();
        }
        const auto begun = SteadyClock::now();
        World::RunFrame(frame);
        const double taken = Since(begun);
        // Frames from before the level could be played are left out, though they use up
        // iterations.
        if (!playing) continue;
        // A frame of 9 ms with 7 ms of drawing leaves 2 ms for the game. This relies on each frame
        // being drawn, because the variable keeps its last value otherwise.
        game.all.push_back(taken - rendering);
        renderer.all.push_back(rendering);
    }
    game.Report(state, "game");
    renderer.Report(state, "render");
    World::Clear();
    // The window refers to the local variable rendering, so it must be closed before this function
    // returns.
    Display::Close();
    LevelManager::GivenText.clear();
}
BENCHMARK_CAPTURE(FramesOfACascade, plain, "10 ")->Iterations(3000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FramesOfACascade, ice, "50 ")->Iterations(1500)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace brisklane
