/*
 * Measures the processor time and memory that the game takes. It starts several fresh games,
 * repeats the short measurements in each and keeps the smallest values, as other work on the
 * machine mostly adds to them.
 */
#include "month/Cost.h"

#include <algorithm>

namespace month {

namespace {

constexpr int starts = 7;
constexpr int tries = 15;

// Zero means that nothing has been measured yet, so the first value is taken as it is.
void KeepMinimum(double& least, double found) { least = least == 0 ? found : std::min(least, found); }

}  // namespace

Cost Measure(const Game::Start& start) {
    Cost cost;
    for (int count = 0; count < starts; ++count) {
        Game game(start);
        const auto measure = [&game](std::initializer_list<const char*> commands) {
            const double before = game.CpuTime();
            for (const char* command : commands) game.Do(command);
            return game.CpuTime() - before;
        };
        game.Do("until Home");
        KeepMinimum(cost.start, game.CpuTime());
        game.Do("wait 5");
        KeepMinimum(cost.memory, static_cast<double>(game.Memory()));
        for (int run = 0; run < tries; ++run) {
            KeepMinimum(cost.minute, measure({"wait 60"}));
            KeepMinimum(cost.save, measure({"pause", "resume"}));
        }
        game.Quit();
    }
    return cost;
}

}  // namespace month
