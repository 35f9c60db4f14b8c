#include "month/Cost.h"

#include <algorithm>

namespace month {

namespace {

constexpr int starts = 7;
constexpr int tries = 15;

void KeepLeast(double& least, double found) { least = least == 0 ? found : std::min(least, found); }

}  // namespace

Cost Measure(const Game::Start& start) {
    Cost cost;
    for (int count = 0; count < starts; ++count) {
        Game game(start);
        const auto measure = [&game](std::initializer_list<const char*> commands) {
            const double before = game.Work();
            for (const char* command : commands) game.Do(command);
            return game.Work() - before;
        };
        game.Do("until Home");
        KeepLeast(cost.start, game.Work());
        game.Do("wait 5");
        KeepLeast(cost.memory, static_cast<double>(game.Memory()));
        for (int run = 0; run < tries; ++run) {
            KeepLeast(cost.minute, measure({"wait 60"}));
            KeepLeast(cost.save, measure({"pause", "resume"}));
        }
        game.Quit();
    }
    return cost;
}

}  // namespace month
