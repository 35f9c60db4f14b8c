/*
 * Runs simulated players against the game, and either prints a page about its economy or makes one
 * of five checks. Read turns the arguments into Options, from which `main` picks a single task.
 * The economy, the faults and the cost rest on Play, which takes one player through a month in a
 * data folder of its own. The other checks hand many independent games to PlayAll, which spreads
 * them over threads and counts the faults. The exit code is 0 if the chosen check holds, and 1 if
 * it fails or an error is thrown.
 */
#include <atomic>
#include <fmt/ranges.h>
#include <functional>
#include <future>
#include <limits>
#include <mutex>
#include <thread>
#include <unistd.h>

#include "engine/data/TemporaryFolder.h"
#include "engine/scene/ReadText.h"
#include "month/Cost.h"
#include "month/Futures.h"
#include "month/Haste.h"
#include "month/Mishaps.h"
#include "month/Player.h"
#include "month/RandomPlayer.h"
#include "month/Tables.h"

namespace {

using namespace month;

// Also the text of the error for an unknown argument, so a new option belongs here as well as in
// Read.
constexpr const char* help =
    "month [--days N] [--seed N] [--tell] [--faults|--futures PLAYERS|--cost|--random SESSIONS|--hasty GAMES]\n"
    "Plays the game for its first N days (30) as two simulated players, and prints a page about the economy.\n"
    "  --faults  instead checks that nothing is lost when the game dies, the game server fails or the clock jumps\n"
    "  --futures instead checks that PLAYERS players get all regular rewards again after many mishaps\n"
    "  --random  instead checks that nobody gets stuck in SESSIONS sessions of random taps and mishaps\n"
    "  --hasty   instead checks that fast taps don't change any reward, in GAMES games for each situation\n"
    "  --cost    instead checks that the game doesn't need more memory and time from day to day\n"
    "  --tell    also prints to the standard error what the players tap\n";

constexpr const char* explanation =
    "`month` generates this page. [Balancing](balancing.md#check-the-economy) explains it, and how to write it "
    "again.\n"
    "\n"
    "Two simulated players of average skill visit the game every morning and evening. Each time, they try three\n"
    "levels, and collect everything that is free. They use coins or a film to rescue a lost level that was nearly\n"
    "won. One of them pays a little: for the season pass, and for the smallest pack of coins when there is nothing\n"
    "left to rescue a level. A life comes back after half an hour.\n";

// A count of 0 means that this check wasn't asked for. The command line can't set it, because Read
// accepts numbers from 1.
struct Options {
    int days = 30;
    int seed = 1;
    bool verbose = false;
    bool faults = false;
    bool cost = false;
    int sessions = 0;  // of random play
    int hastyGames = 0;
    int futures = 0;  // players
};

// The options may come in any order; if one is repeated, its last value counts.
Options Read(int count, char** arguments) {
    Options options;
    for (int index = 1; index < count; ++index) {
        const std::string_view name = arguments[index];
        // Moves the loop's own `index` on to the value, so that the loop doesn't read it as an
        // option.
        const auto number = [&] {
            if (++index >= count) throw engine::FormatException(fmt::format("{} needs a number\n{}", name, help));
            return static_cast<int>(engine::ReadWholeNumber(arguments[index], 1, std::numeric_limits<int>::max()));
        };
        if (name == "--tell")
            options.verbose = true;
        else if (name == "--faults")
            options.faults = true;
        else if (name == "--cost")
            options.cost = true;
        else if (name == "--random")
            options.sessions = number();
        else if (name == "--hasty")
            options.hastyGames = number();
        else if (name == "--futures")
            options.futures = number();
        else if (name == "--days")
            options.days = number();
        else if (name == "--seed")
            options.seed = number();
        else
            throw engine::FormatException(help);
    }
    return options;
}

// What remains of a month: Play copies it out, because the player and the mishaps end with the
// call.
struct Month {
    Ledger ledger;
    int crashes = 0;
    std::vector<std::string> problems;
};

using AfterDay = std::function<void(Player& player, const std::filesystem::path& data)>;

// The order of the local variables matters. The player is destroyed first, and its game with it,
// while the folder and the mishaps that its callbacks refer to still exist.
Month Play(const PlayerTraits& traits, const Options& options, bool hasMishaps, const AfterDay& afterDay = {}) {
    const engine::TemporaryFolder folder;
    Mishaps mishaps(static_cast<std::uint32_t>(options.seed));
    // The player calls this again after a crash. The new game gets the same folder, and so finds
    // what the old one had saved, and with mishaps also its own next crash.
    const auto start = [&](const std::string& now) {
        return std::make_unique<Game>(
            Game::Start{folder.path, now, options.seed, hasMishaps ? mishaps.NextCrash() : ""});
    };
    Player player(traits, start, static_cast<std::uint32_t>(options.seed));
    player.verbose = options.verbose;
    player.onCrash = std::bind_front(&Mishaps::Compare, &mishaps);
    player.onVisit = [&](Game& game) {
        // With mishaps, Apply alone prepares the visit, and the fixed replies below are left out.
        if (hasMishaps) return mishaps.Apply(game);
        game.Do("reply store bought");
        game.Do("reply ads empty");  // the released game has no ad network, but its own films
    };
    for (int day = 0; day < options.days; ++day) {
        player.PlayDay();
        // The game is still running here, and its folder is in use only until Play returns. A
        // caller that needs the data later must copy it now.
        if (afterDay) afterDay(player, folder.path);
    }
    return {player.ledger, mishaps.crashes, mishaps.problems};
}

void PrintEconomy(const Options& options) {
    const auto play = [&](bool pays) {
        // Copy `pays` and the options into the task: `pays` is gone as soon as `play` returns,
        // while the task may still be starting.
        return std::async(std::launch::async, [=] { return Play({pays}, options, false); });
    };
    // Both months run at once with the same seed, and differ only in whether the player pays.
    auto freePlay = play(false), paidPlay = play(true);
    const Ledger free = freePlay.get().ledger, paying = paidPlay.get().ledger;
    fmt::print("# A month of play\n\n{}\n## Without paying\n\n{}\n## Paying a little\n\n{}\n", explanation,
               DailyTable(free), DailyTable(paying));
    fmt::print("## Coins\n\n{}", CoinsTable({{"without paying", &free}, {"paying a little", &paying}}));
}

// Plays the same month with and without mishaps. Returns true if the player has lost nothing.
bool CheckFaults(const Options& options) {
    // This task may use `options` by reference, because a future from std::async waits for its
    // task before it is destroyed, even if the other month throws.
    auto calmPlay = std::async(std::launch::async, [&] { return Play({true}, options, false); });
    const Month troubled = Play({true}, options, true), calm = calmPlay.get();
    fmt::print("{}\n{}\n", DailyTable(troubled.ledger),
               CoinsTable({{"without faults", &calm.ledger}, {"with faults", &troubled.ledger}}));
    for (const std::string& problem : troubled.problems) fmt::print("{}\n", problem);
    fmt::print("The game died {} times; {} problems\n", troubled.crashes, troubled.problems.size());
    // Only the problems noted during the troubled month decide. The calm month is printed for
    // comparison.
    return troubled.problems.empty();
}

// Measures the game once all its features are open, and again after all days, both in a running process and after a new
// start. Returns false if the cost has grown.
bool CheckCost(const Options& options) {
    // A value may grow by a tenth: from 100 to 109 is accepted, to 111 is not.
    constexpr double tolerance = 1.1;
    // In a shorter run, both measurements use the last day: with 10 days, the copies `young` and
    // `old` are both made after day 10.
    const int daysUntilAllFeatures = std::min(17, options.days);  // by then, the last feature has opened: the league
    const engine::TemporaryFolder young, old;
    std::vector<double> memory;
    std::string youngTime, oldTime;
    Play({true}, options, false, [&](Player& player, const std::filesystem::path& data) {
        memory.push_back(static_cast<double>(player.CurrentGame().Memory()));
        // Save first, because the copy takes only what is on the disk. The time is kept too, so
        // that Measure can start the copy at the moment when the player stopped.
        const auto keep = [&](const engine::TemporaryFolder& folder, std::string& time) {
            player.Save();
            std::filesystem::copy(data, folder.path, std::filesystem::copy_options::recursive);
            time = player.ledger.Last().time;
        };
        // One value is added per day, so the size is the number of the day that has just ended,
        // counted from 1.
        const int day = static_cast<int>(memory.size());
        // Both conditions can hold on the same day, so the second must not be an `else`.
        if (day == daysUntilAllFeatures) keep(young, youngTime);
        if (day == options.days) keep(old, oldTime);
    });
    // Measure one after the other, as two games at once would disturb each other's times.
    const Cost first = Measure({young.path, youngTime, options.seed, {}});
    const Cost last = Measure({old.path, oldTime, options.seed, {}});

    bool isFine = true;
    // The unit matters only for printing: 0.25 seconds divided by 1e-3 are shown as 250.0. The
    // comparison uses the plain values.
    const auto compare = [&](const char* what, double before, double after, double unit) {
        const bool holds = after <= before * tolerance;
        fmt::print("| {} | {:.1f} | {:.1f} |{}\n", what, before / unit, after / unit, holds ? "" : " grows");
        // Collect the result instead of returning at once, so that the table always shows every
        // row.
        isFine &= holds;
    };
    fmt::print("| | after {} days | after {} |\n| --- | ---: | ---: |\n", daysUntilAllFeatures, options.days);
    compare("start, ms", first.start, last.start, 1e-3);
    compare("a minute at home, ms", first.minute, last.minute, 1e-3);
    compare("leaving and coming back, ms", first.save, last.save, 1e-3);
    compare("memory after a start, MB", first.memory, last.memory, 1e6);
    // Day 17 is at index 16, as the list starts with day 1.
    compare("memory in one process, MB", memory.at(static_cast<std::size_t>(daysUntilAllFeatures - 1)), memory.back(),
            1e6);
    return isFine;
}

// Plays `count` games, one per core at a time. Prints the problems that `play` returns, and returns their number.
int PlayAll(int count, const std::function<std::string(int game)>& play) {
    // Shared by all threads. `play` is called from several of them at once, so it must not change
    // shared data without protection.
    std::atomic<int> next = 0, faults = 0;
    std::mutex printing;
    const auto playSome = [&] {
        // Each thread takes the next free number when it has finished a game, so a long game
        // doesn't hold up the others. No number is given out twice, and a thread stops at the
        // first one that isn't below `count`.
        for (int game; (game = next++) < count;) {
            const std::string fault = play(game);
            if (fault.empty()) continue;
            ++faults;
            // Only the printing is locked, while the games run side by side. The problems
            // therefore appear in the order in which the games end.
            const std::lock_guard alone(printing);
            fmt::print("{}\n", fault);
            std::fflush(stdout);
        }
    };
    {
        // The threads are joined at the end of this block, so `faults` is final when it is
        // returned.
        std::vector<std::jthread> players;
        for (unsigned core = 0; core < std::thread::hardware_concurrency(); ++core) players.emplace_back(playSome);
    }
    return faults;
}

// Returns true if no session got stuck.
bool CheckDeadEnds(const Options& options) {
    // The return type must be written out, because it can't be deduced from `return {}`.
    const int deadEnds = PlayAll(options.sessions, [&options](int game) -> std::string {
        // The sessions use consecutive seeds, and the report names the seed: to repeat session 7
        // alone, use --random 1 --seed 7.
        const int seed = options.seed + game;
        RandomPlayer player(seed);
        player.verbose = options.verbose;
        const std::optional<DeadEnd> found = player.Play();
        if (!found) return {};
        return fmt::format("Session {}: {}\n  brisklane --headless --script FILE {}\n    {}", seed, found->problem,
                           found->options, fmt::join(found->script, "\n    "));
    });
    fmt::print("{} sessions, {} dead ends\n", options.sessions, deadEnds);
    return deadEnds == 0;
}

// Returns true if no player's past had a lasting effect.
bool CheckRecovery(const Options& options) {
    // FindMissingRewards returns a text for a player who lacks something, which PlayAll prints and
    // counts.
    const int faults = PlayAll(
        options.futures, [&options](int game) { return FindMissingRewards(options.seed + game, options.verbose); });
    fmt::print("{} players, {} lack something\n", options.futures, faults);
    return faults == 0;
}

bool CheckHaste(const Options& options) {
    const std::vector<RewardSituation>& situations = RewardSituations();
    // The number on the command line counts for each situation: 2 games in 3 situations make 6.
    const int games = options.hastyGames * static_cast<int>(situations.size());
    const int faults = PlayAll(games, [&](int game) {
        // The remainder picks the situation and the quotient the seed, so each seed meets every
        // situation once. With 3 situations, game 4 plays situation 1 with the second seed.
        const RewardSituation& situation = situations[static_cast<std::size_t>(game) % situations.size()];
        return CompareHaste(situation, options.seed + game / static_cast<int>(situations.size()), options.verbose);
    });
    fmt::print("{} games, {} differences\n", games, faults);
    return faults == 0;
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const Options options = Read(count, arguments);
        // If several checks are asked for, only the first in this order runs.
        if (options.cost) return CheckCost(options) ? 0 : 1;
        if (options.sessions > 0) return CheckDeadEnds(options) ? 0 : 1;
        if (options.hastyGames > 0) return CheckHaste(options) ? 0 : 1;
        if (options.futures > 0) return CheckRecovery(options) ? 0 : 1;
        if (options.faults) return CheckFaults(options) ? 0 : 1;
        PrintEconomy(options);
        return 0;
    } catch (const std::exception& error) {
        // Errors go to the standard error, which keeps them out of a page or report that is
        // written to a file.
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
