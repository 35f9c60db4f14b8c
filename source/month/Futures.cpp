/*
 * Gives a simulated player a random past of troubled visits, then counts what appears in 21 calm
 * days and reports whatever stays below its minimum. Both phases share one temporary folder and
 * one set of start options, so each new Player continues from the files and the time that the one
 * before left behind. The calm weeks must come last, because they switch the mishaps off.
 */
#include "month/Futures.h"

#include <fmt/core.h>

#include "engine/data/TemporaryFolder.h"
#include "month/Mishaps.h"
#include "month/Player.h"
#include "month/RandomPlayer.h"

namespace month {

namespace {

constexpr int calmDays = 21;
constexpr int hour = 3600, day = 24 * hour;
constexpr int sleeps[] = {hour, 9 * hour, 30 * hour, 8 * day, 33 * day};
constexpr int clocks[] = {9 * day, -9 * day, 40 * day, -40 * day, 700 * day, -700 * day};

struct StartState {
    int level, area, supplies;
};
constexpr StartState startStates[] = {{8, 0, 6}, {15, 1, 4}, {30, 1, 15}, {45, 2, 8}, {76, 3, 16}, {81, 3, 40}};

constexpr const char* connecting[] = {"popup SOCIAL_AUTHENTICATION_POPUP", "wait 1", "tap Google", "wait 8"};

// A popup or icon, and the least number of taps on it in the calm weeks, even with bad luck.
struct ExpectedEvent {
    // Must match exactly what OccasionOf in Player.cpp cuts out of a control's path, because the
    // ledger counts under that name.
    std::string_view occasion;
    int least;
};
constexpr ExpectedEvent expectedEvents[] = {{"Advert", 70},         {"DailyBonus", 19}, {"FreeCoins", 38},
                                            {"PlayButtons", 80},    {"PowerRush", 110}, {"QuestReward", 25},
                                            {"SeasonPass", 120},    {"StarBox", 7},     {"StreetSale", 24},
                                            {"StarTournament", 80}, {"TeamChest", 115}};

class SimulatedLife {
public:
    SimulatedLife(int seed, bool verbose)
        : random(static_cast<std::uint32_t>(seed)), mishaps(random.Next()), verbose(verbose) {
        const StartState first = PickAny(random, startStates);
        // This relies on Range leaving out its upper bound: month 13 or hour 24 would not make a
        // valid time.
        start = {.data = folder.path,
                 .now = fmt::format("2026-{:02}-{:02}T{:02}:50:00Z", random.Range(1, 13), random.Range(1, 29),
                                    random.Range(0, 24)),
                 .seed = seed};
        start.options = {"--age", "30"};
        for (const std::string& item :
             {fmt::format("CurrentMatchThreeLevel={}", first.level), fmt::format("CurrentAreaIndex={}", first.area),
              fmt::format("SuppliesCount={}", first.supplies)})
            start.options.insert(start.options.end(), {"--profile", item});
    }

    // Plays one visit after a long sleep, and kills the game at the end or earlier.
    void VisitWithMishaps() {
        // Decided before Begin, because the fault only takes effect if it is in start when the
        // process is launched.
        const bool dies = random.Value() < 0.4f;
        if (dies) start.fault = mishaps.NextCrash();
        Player player = Begin();
        // Player's constructor starts the game while onVisit is still empty, so the first call
        // comes from Visit. Later calls follow a restart, and must not add another sleep or new
        // mishaps.
        player.onVisit = [&, isNew = true](Game& game) mutable {
            if (!std::exchange(isNew, false)) return;  // the game has died and restarted
            game.Try("until Home");
            game.Do(fmt::format("clock +{}", PickAny(random, sleeps)));
            mishaps.Apply(game);
            if (random.Value() < 0.4f) mishaps.SetClockError(game, PickAny(random, clocks));
            game.Do(fmt::format("reply google {}", random.Value() < 0.7f ? "ann" : "bob"));
            // Begin ignores the time that Player asks for and uses start.now, so without this a
            // restart would fall back to before the sleep.
            start.now = game.Player().time;
            if (dies) return;
            if (random.Value() < 0.3f)
                for (const char* command : connecting) game.Try(command);
            RandomPlayer acting(static_cast<int>(random.Next() >> 1));
            for (int actions = random.Range(0, 40); actions > 0; --actions) acting.DoRandomAction(game);
            game.Try("resume");
            start.now = game.Player().time;
        };
        try {
            player.Visit(random.Range(0, 5));
            // If the visit throws, start.now keeps the time that the callback stored last.
            start.now = player.ledger.Last().time;
        } catch (const engine::Exception&) {  // the visit simply ends here
        }
    }

    // Returns what came too rarely.
    std::string PlayCalmWeeks() {
        std::map<std::string, int> seen;
        Player player = Begin();
        player.onVisit = [&](Game& game) {
            mishaps.Clear(game);
            game.Do("reply google ann");
        };
        // RestartGame calls this after a successful restart. Visit catches only GameEnded, so this
        // exception gets through to FindMissingRewards and becomes its result.
        player.onCrash = [](const auto&...) { throw engine::Exception("the game has crashed"); };
        for (int day = 0; day < calmDays; ++day) {
            player.PlayDay();
            for (const auto& [occasion, times] : player.ledger.Days().back().occasions) seen[occasion] += times;
        }
        std::string missing;
        // An occasion that never came counts as 0. With DailyBonus seen 18 times, the text is "
        // DailyBonus only 18 times;".
        for (const ExpectedEvent& expected : expectedEvents)
            if (const int times = seen[std::string(expected.occasion)]; times < expected.least)
                missing += fmt::format(" {} only {} times;", expected.occasion, times);
        return missing;
    }

private:
    Player Begin() {
        const auto begin = [this](const std::string&) {
            // The constructor hands the fault to the process, so it can be cleared only
            // afterwards.
            auto game = std::make_unique<Game>(start);
            start.fault.clear();  // only the first start has the fault
            return game;
        };
        Player player({.pays = true}, begin, random.Next());
        player.verbose = verbose;
        return player;
    }

    // Must stay before mishaps: members are initialized in this order, and mishaps takes its seed
    // from here.
    engine::Random random;
    Mishaps mishaps;
    const bool verbose;
    const engine::TemporaryFolder folder;
    Game::Start start;
};

}  // namespace

std::string FindMissingRewards(int seed, bool verbose) try {
    SimulatedLife life(seed, verbose);
    // Seed 30 gives 5 + 6 = 11 visits.
    for (int visits = 5 + seed % 12; visits > 0; --visits) life.VisitWithMishaps();
    const std::string missing = life.PlayCalmWeeks();
    return missing.empty() ? "" : fmt::format("Player {}:{}", seed, missing);
} catch (const engine::Exception& stuck) {
    return fmt::format("Player {}: {}", seed, stuck.what());
}

}  // namespace month
