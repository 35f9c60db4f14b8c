#include <benchmark/benchmark.h>
#include <ctime>
#include <sstream>

#include "app/App.h"
#include "app/CommandConsole.h"
#include "benchmarks/FrameTimes.h"
#include "engine/core/DateTime.h"
#include "engine/draw/Display.h"
#include "engine/scene/World.h"

// Plays the whole game by script, from its start to the rewards after a level. Goal: no frame takes more than 16.7 ms
// on one core at 720 x 1280, with the software renderer.
namespace brisklane {
namespace {

constexpr const char* evening =
    "until TabBar/Home/Text;wait 3;popup;wait 2;tap Skip;wait 3;popup;wait 1;tap TabBar/Shop;wait 1;tap TabBar/Map;"
    "wait 1;tap TabBar/Team;wait 1;tap TabBar/Ranking;wait 1;tap TabBar/Home;wait 1;tap PlayNormal;wait 1;tap "
    "Play;wait 4;until settled;gift 20;play;until state Win;wait 4;tap Collect;"
    "wait 10;popup;wait 2";

// Measures the main thread's CPU time, because scripted games wait for replies between their frames.
class FrameClock {
public:
    FrameClock() {
        static bool listens = false;
        if (!std::exchange(listens, true))
            World::OnFrameStep(FrameStep::Notices, [] {
                if (current) current->EndFrame();
            });
        current = this;
    }
    ~FrameClock() { current = nullptr; }
    Times times;

private:
    static double Now() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    }
    void EndFrame() {
        const double now = Now();
        times.all.push_back(now - std::exchange(begun, now));
    }
    static inline FrameClock* current = nullptr;
    double begun = Now();
};

void Evening(benchmark::State& state) {
    // A player in the middle of the game, who has finished the tutorials.
    const Options options{.headless = true,
                          .script = "-",
                          .profile = {{"CurrentMatchThreeLevel", "38"},
                                      {"CurrentAreaIndex", "1"},
                                      {"FtueStagesCompleted", "5"},
                                      {"UnforcedFtueData",
                                       "OnPreBoosterIntro,OnThemeCompleted,OnMapVisit,OnTrashFill,OnQuestScreenVisit,"
                                       "OnBattlePassIntro1,OnBattlePassIntro2"}},
                          .seed = 7,
                          .now = DateTime::Read("2026-03-07T20:00:00Z").at};
    for (auto _ : state) {
        App app(options);
        double rendering = 0;
        Display::Open(std::make_unique<HiddenWindow>(rendering));
        CommandConsole console(app);
        FrameClock clock;
        std::istringstream commands(evening);
        for (std::string command; std::getline(commands, command, ';');) console.Execute(command);
        clock.times.Report(state, "frame");
    }
}
BENCHMARK(Evening)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace brisklane
