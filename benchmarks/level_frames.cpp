#include <SDL.h>
#include <benchmark/benchmark.h>
#include <ctime>

#include "board/LevelManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Content.h"
#include "engine/core/Random.h"
#include "engine/data/DataFolder.h"
#include "engine/draw/Display.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SoftwareRenderer.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "tests/board/PlayMove.h"

// What a frame of a watched level costs while its board is in motion, on one core at 720 x 1280. Goals: at most 2 ms
// for the game and the engine, and 60 frames a second with the software renderer.
namespace brisklane {
namespace {

// Of this thread's work, in milliseconds: whatever else the machine does meanwhile is left out.
double Worked() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return 1e3 * static_cast<double>(now.tv_sec) + 1e-6 * static_cast<double>(now.tv_nsec);
}

// A window that only SDL knows of; keeps what the renderer took.
class HiddenWindow final : public Screen {
public:
    explicit HiddenWindow(double& rendering) : rendering(rendering) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        window = SDL_CreateWindow("benchmark", 0, 0, Width(), Height(), SDL_WINDOW_HIDDEN);
    }
    ~HiddenWindow() override { SDL_DestroyWindow(window); }
    int Width() const override { return 720; }
    int Height() const override { return 1280; }
    SDL_Window* Window() const override { return window; }
    void Show(const Frame& frame) override {
        const auto begun = Worked();
        benchmark::DoNotOptimize(renderer.Draw(frame));
        rendering = Worked() - begun;
    }

private:
    double& rendering;
    SDL_Window* window = nullptr;
    SoftwareRenderer renderer;
};

struct Times {
    std::vector<double> all;
    double Part(double part) {
        const auto place = all.begin() + static_cast<std::ptrdiff_t>(part * static_cast<double>(all.size() - 1));
        std::nth_element(all.begin(), place, all.end());
        return *place;
    }
};

void FramesOfACascade(benchmark::State& state) {
    constexpr double frame = 1.0 / 60;
    double rendering = 0;
    World::Clear();
    Clock::Drive(std::chrono::sys_days(std::chrono::year(2026) / 3 / 1));
    DataFolder::SetRoot(std::filesystem::temp_directory_path() / "brisklane-benchmark");
    Display::Open(std::make_unique<HiddenWindow>(rendering));
    Random::Rules().Seed(1);
    std::string text =
        "DIFFICULTY EASY\nTARGETS SCORE:2000000000\nSIZE 9/9\nLIMIT 0/1000000000\nCOLOR LIMIT 4\nSTARS 1/2/3\n";
    for (const char* token : {"10 ", "9,0 "})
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
        if (playing && !level->moves->dragBlocked && level->moves->IsQuiet()) {
            if (const std::optional<PossibleMove> move = FindMove(level->Board()))
                PlayMove(*level, *move);
            else
                level->RestartLevel();
        }
        const auto begun = Worked();
        World::RunFrame(frame);
        const double taken = Worked() - begun;
        if (!playing) continue;
        game.all.push_back(taken - rendering);
        renderer.all.push_back(rendering);
    }
    for (auto& [name, times] : {std::pair{"game", &game}, {"render", &renderer}}) {
        state.counters[std::string(name) + " ms"] = times->Part(0.5);
        state.counters[std::string(name) + " 99%"] = times->Part(0.99);
        state.counters[std::string(name) + " most"] = times->Part(1);
    }
    World::Clear();
    Display::Close();
    LevelManager::GivenText.clear();
}
BENCHMARK(FramesOfACascade)->Iterations(3000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace brisklane
